import {normalizeRichLink} from '#/components/rich-text/normalizeRichLink'
import {
  charAttrsOf,
  hasOnlyPlainRuns,
  knownColor,
  knownHighlight,
  plainAttrs,
  plainRichMarkup,
  propagateClusterAttrs,
  type RichAttrs,
  type RichMarkup,
  replaceLoneSurrogates,
  richMarkupFromCharAttrs,
} from '#/components/rich-text/RichMarkup'

/** A body that begins with this invisible character holds markup; any other is plain text. */
export const richMarker = '\u2063'

/** Escaped signs, switches (`*bold*`, `_italic_`, `~struck~`), the ends of lines, and tags such as `{c:red}`. */
const token = /\\[*\\_{}~]|[*_~\n]|\{(?:\/?[a-z]{1,8}|[a-z]{1,8}:[^}\s\u0085]{1,2048})\}/g

/** The same in a text that was cut short: also the beginning of a token at its very end, which shows nothing. */
const tokenOrRest = new RegExp(`${token.source}|\\\\$|\\{[^}\\s\\u0085]{0,2058}$`, 'g')

/** Reads any body: signs that are no markup are text. */
export function decodeRichMarkup(body: string): RichMarkup {
  if (!body.startsWith(richMarker)) return plainRichMarkup(replaceLoneSurrogates(body))
  const markup = parseRichMarkup(body.slice(1), token)
  if (hasOnlyPlainRuns(markup)) return markup
  const list = charAttrsOf(markup)
  propagateClusterAttrs(markup.text, list)
  return richMarkupFromCharAttrs(markup.text, list)
}

/** The text alone, for previews and notifications. The body may be cut short, and have a name before it. */
export function richMarkupToPlainText(body: string | null | undefined): string {
  if (!body) return ''
  const start = body.indexOf(richMarker)
  if (start < 0) return replaceLoneSurrogates(body)
  const {text} = parseRichMarkup(body.slice(start + 1), tokenOrRest)
  return (replaceLoneSurrogates(body.slice(0, start)) + text).replaceAll(richMarker, '')
}

function parseRichMarkup(source: string, tokens: RegExp): RichMarkup {
  const pieces: string[] = []
  const list: RichAttrs[] = []
  let attrs = plainAttrs
  let place = 0
  const produce = (piece: string) => {
    pieces.push(piece)
    for (let count = piece.length; count > 0; count--) list.push(attrs)
  }
  for (const {0: found, index} of source.matchAll(tokens)) {
    produce(source.slice(place, index))
    place = index + found.length
    if (found === '\n') {
      attrs = plainAttrs
      produce(found)
    } else if (found.startsWith('\\')) produce(found.slice(1))
    else attrs = switched(attrs, found)
  }
  produce(source.slice(place))
  return richMarkupFromCharAttrs(replaceLoneSurrogates(pieces.join('')), list)
}

/** The style after a switch or a tag. Unknown tags change nothing. */
function switched(attrs: RichAttrs, found: string): RichAttrs {
  if (found === '*') return {...attrs, bold: !attrs.bold}
  if (found === '_') return {...attrs, italic: !attrs.italic}
  if (found === '~') return {...attrs, strike: !attrs.strike}
  const [, name, value] = /^\{(\/?[a-z]+):?(.*)\}$/.exec(found) ?? []
  if (name === '/u' || (name === 'u' && !value)) return {...attrs, underline: name === 'u'}
  if (name === '/c' || (name === 'c' && value)) return {...attrs, color: knownColor(value)}
  if (name === '/h' || (name === 'h' && value)) return {...attrs, highlight: knownHighlight(value)}
  if (name === '/a' || (name === 'a' && value)) return {...attrs, link: normalizeRichLink(value ?? '')}
  return attrs
}
