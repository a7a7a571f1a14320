/** A stream is read once, so the browser keeps no copy of it. */
export const streamingFetch: typeof fetch = (address, options) =>
  fetch(address, {...options, cache: 'no-store'})
