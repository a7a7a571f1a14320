const longest = 2048

/** Beside JavaScript's own white space also U+0085. */
const space = /[\s\u0085]/
const spaceAround = /^[\s\u0085]+|[\s\u0085]+$/g

/** The address as it may be opened: a page, a letter or a call; undefined for anything else. */
export function normalizeRichLink(address: string): string | undefined {
  const typed = address.replace(spaceAround, '')
  if (!typed || typed.length > longest || space.test(typed)) return undefined
  const scheme = /^([a-z][a-z0-9+.-]*):/i.exec(typed)?.[1]?.toLowerCase()
  const isWhole = scheme !== undefined && (isOpened(scheme) || typed.includes('/'))
  // An address with a colon may be a host with its port.
  if (!isWhole && (!typed.includes('.') || typed.startsWith('.'))) return undefined
  const link = (isWhole ? typed : `https://${typed}`).replaceAll('}', '%7D')
  return link.length <= longest && leadsSomewhere(link) ? link : undefined
}

const isOpened = (scheme: string) => /^(https?|mailto|tel)$/.test(scheme)

function leadsSomewhere(link: string): boolean {
  const [, scheme = '', authority = '', path] = /^([^:/?#]+):(?:\/\/([^/?#]*))?([^?#]*)/.exec(link) ?? []
  if (!isOpened(scheme.toLowerCase())) return false
  if (!/^http/i.test(scheme)) return Boolean(path)
  const host = /^(?:.*@)?([^:]*)(?::\d*)?$/.exec(authority)?.[1]
  return host?.includes('.') ?? false
}
