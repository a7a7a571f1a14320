// biome-ignore lint/suspicious/noExplicitAny: the program decides what it takes them for
export type Members = {[name: string]: any}

export const constants = (values: Members): Members => idle({getConstants: () => values})

/** An object with these members, whose every other member is a function that does nothing. */
export const idle = (known: Members): Members =>
  new Proxy(known, {
    get(_, name: string) {
      if (name in known) return known[name]
      // An object with a `then` would be taken for a promise, and constants are written in capitals.
      return /^(?!then$)[a-z]/.test(String(name)) ? async () => null : undefined
    },
  })
