/** The device's own store for small texts. */
interface TextStore {
  readAll(): Promise<readonly (readonly [string, string])[]>
  write(key: string, text: string): Promise<void>
  remove(key: string): Promise<void>
  /** Where several windows share the store: tells what another one has changed. */
  listen?(onChange: (key: string, text: string | undefined) => void): void
}

interface Preferences {
  /** Call once at start, before the first read. */
  load(): Promise<void>
  get(key: string): string | undefined
  /** `get` has the new text at once; resolves when the device has stored it. */
  set(key: string, text: string): Promise<void>
  remove(key: string): Promise<void>
  keys(): string[]
  /** Calls `listener` when another window of the program has changed something; returns how to stop. */
  listen(listener: (key: string) => void): () => void
}

export function createPreferences(store: TextStore): Preferences {
  const texts = new Map<string, string>()
  const listeners = new Set<(key: string) => void>()
  store.listen?.((key, text) => {
    if (text === undefined) texts.delete(key)
    else texts.set(key, text)
    for (const listener of [...listeners]) listener(key)
  })
  return {
    async load() {
      for (const [key, text] of await store.readAll()) if (!texts.has(key)) texts.set(key, text)
    },
    get: key => texts.get(key),
    set(key, text) {
      texts.set(key, text)
      return store.write(key, text)
    },
    remove(key) {
      texts.delete(key)
      return store.remove(key)
    },
    keys: () => [...texts.keys()],
    listen(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
}
