import {sealedText} from '#/platform/sealed-text'
import type {Kept, Shelf} from '#/session/unsentShelf'

/** Keeps items in memory and, encrypted, on the device, where the next start of the program finds them. */
export class SealedShelf implements Shelf {
  readonly #items = new Map<string, Kept>()
  #loading: Promise<void> | undefined
  #isLoaded = false
  #isStored = true
  #isStoring = false

  /** Call it at the start. Never rejects: a phone that is still locked is asked again the next time. */
  load(): Promise<void> {
    this.#loading ??= this.#read().then(
      () => {
        this.#isLoaded = true
      },
      () => {
        this.#loading = undefined
      },
    )
    return this.#loading
  }

  keys = () => this.#items.keys()
  get = (key: string) => this.#items.get(key)

  set(key: string, item: Kept): void {
    this.#items.set(key, item)
    void this.#store()
  }

  delete(key: string): void {
    if (this.#items.delete(key)) void this.#store()
  }

  async #read(): Promise<void> {
    const text = await sealedText.read()
    if (text === undefined) return
    try {
      for (const [key, item] of readItems(text)) if (!this.#items.has(key)) this.#items.set(key, item)
    } catch {
      await sealedText.remove()
    }
  }

  /** Changes made while the shelf is being written are written right afterwards. */
  async #store(): Promise<void> {
    this.#isStored = false
    if (this.#isStoring) return
    this.#isStoring = true
    if (!this.#isLoaded) await this.load()
    while (!this.#isStored) {
      this.#isStored = true
      // A device that is full keeps nothing; the page has it all the same.
      await this.#write().catch(() => {})
    }
    this.#isStoring = false
  }

  async #write(): Promise<void> {
    if (this.#items.size > 0) await sealedText.write(writeItems(this.#items))
    else await sealedText.remove()
  }
}

/** Stands for undefined, which JSON lacks. */
const nothing = '\0'

const writeItems = (items: ReadonlyMap<string, Kept>): string =>
  JSON.stringify([...items], (name, value) => {
    // Passwords are never written to a device.
    if (name === 'password') return ''
    return value === undefined ? nothing : value
  })

const readItems = (text: string) => revive(JSON.parse(text)) as readonly (readonly [string, Kept])[]

function revive(value: unknown): unknown {
  if (value === nothing) return undefined
  if (Array.isArray(value)) return value.map(revive)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, revive(part)]))
}
