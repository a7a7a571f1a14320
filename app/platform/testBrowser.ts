/** For tests, which run without a browser: the few parts of one that the platform files use. */
const page = new EventTarget()

function createStorage() {
  const kept = new Map<string, string>()
  const methods = {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, text: string) => kept.set(key, text),
    removeItem: (key: string) => kept.delete(key),
    clear: () => kept.clear(),
  }
  return new Proxy(methods, {
    get: (_, key) => methods[key as keyof typeof methods] ?? kept.get(String(key)),
    ownKeys: () => [...kept.keys()],
    getOwnPropertyDescriptor: (_, key) => ({
      value: kept.get(String(key)),
      enumerable: true,
      configurable: true,
    }),
  })
}

Object.assign(globalThis, {
  navigator: {userAgent: 'Chrome', languages: ['ar'], onLine: true},
  location: {pathname: '/', search: ''},
  history: {state: null, pushState() {}, replaceState() {}, go() {}},
  addEventListener: page.addEventListener.bind(page),
  removeEventListener: page.removeEventListener.bind(page),
  dispatchEvent: page.dispatchEvent.bind(page),
  localStorage: createStorage(),
  sessionStorage: createStorage(),
})
