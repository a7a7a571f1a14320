/** What a device offers to keep small texts in. */
export interface TextStore {
  readAll(): Promise<readonly (readonly [string, string])[]>
  write(key: string, text: string): Promise<void>
  remove(key: string): Promise<void>
}

export interface Preferences {
  /** Call once at start, before the first read. */
  load(): Promise<void>
  get(key: string): string | undefined
  /** Holds at once; resolves when the device has stored it. */
  set(key: string, text: string): Promise<void>
  remove(key: string): Promise<void>
  keys(): string[]
}

export function createPreferences(store: TextStore): Preferences {
  const texts = new Map<string, string>()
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
  }
}
