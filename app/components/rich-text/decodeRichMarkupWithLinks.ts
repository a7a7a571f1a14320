import {decodeRichMarkup} from '#/components/rich-text/decodeRichMarkup'
import {normalizeRichLink} from '#/components/rich-text/normalizeRichLink'
import {charAttrsOf, type RichMarkup, richMarkupFromCharAttrs} from '#/components/rich-text/RichMarkup'

interface DetectedLink {
  readonly start: number
  /** The first place after it. */
  readonly end: number
  readonly link: string
}

/** Up to white space, quotes, Arabic letters and signs that nobody sees. */
const address =
  /(?:https?:\/\/|www\.)[^\s<>"'\u0600-\u06ff\u0750-\u077f\ufb50-\ufdff\ufe70-\ufeff\u200b-\u200f\u2063\u2066-\u2069]+/gi
/** Signs that end a sentence or a remark rather than an address. */
const closing = /[.,:;!?)\]}'"»،؛*~]$/

/** The web addresses in a text, without the signs that follow them. */
export function findLinksInText(text: string): readonly DetectedLink[] {
  return [...text.matchAll(address)].flatMap(({0: found, index}) => {
    // A longer address is of no use, and looking for its end would take minutes.
    if (found.length > 4096) return []
    let trimmed = found
    while (closing.test(trimmed) && !(trimmed.endsWith(')') && isBalanced(trimmed))) {
      trimmed = trimmed.slice(0, -1)
    }
    const link = normalizeRichLink(trimmed)
    return link === undefined ? [] : {start: index, end: index + trimmed.length, link}
  })
}

const isBalanced = (text: string) => text.split('(').length >= text.split(')').length

/** A link from the markup keeps its own address. */
function applyDetectedLinks(markup: RichMarkup): RichMarkup {
  const links = findLinksInText(markup.text)
  if (links.length === 0) return markup
  const list = charAttrsOf(markup)
  for (const {start, end, link} of links) {
    for (let place = start; place < end; place++)
      list[place] = {...list[place]!, link: list[place]!.link ?? link}
  }
  return richMarkupFromCharAttrs(markup.text, list)
}

const mostKept = 64
/** The bodies that were shown last, the latest at the end. */
const kept = new Map<string, RichMarkup>()

/** A body as it is shown. Lists draw theirs again and again: so the last ones are kept. */
export function decodeRichMarkupWithLinks(body: string): RichMarkup {
  const markup = kept.get(body) ?? applyDetectedLinks(decodeRichMarkup(body))
  kept.delete(body)
  kept.set(body, markup)
  if (kept.size > mostKept) kept.delete(kept.keys().next().value!)
  return markup
}
