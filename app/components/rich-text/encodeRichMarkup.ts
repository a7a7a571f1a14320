import {richMarker} from '#/components/rich-text/decodeRichMarkup'
import {
  isPlain,
  normalizeRichAttrs,
  plainAttrs,
  propagateClusterAttrs,
  type RichAttrs,
  replaceLoneSurrogates,
} from '#/components/rich-text/RichMarkup'

/** The body to send; undefined when there is nothing but white space. A text without styles stays as it is. */
export function encodeRichMarkup(text: string, list: readonly RichAttrs[]): string | undefined {
  const isStyled = list.length === text.length
  const all = [...text.split('').entries()].map(([place, sign]) => ({
    sign,
    attrs: isStyled ? normalizeRichAttrs(list[place]!) : plainAttrs,
  }))
  const letters = withoutSpaceAround(all.filter(({sign}) => sign !== richMarker))
  const trimmed = letters.map(({sign}) => sign).join('')
  if (!trimmed) return undefined
  if (letters.every(({sign, attrs}) => isLineEnd(sign) || isPlain(attrs))) return trimmed

  const lines = letters.filter(({sign}, place) => sign !== '\n' || letters[place - 1]?.sign !== '\r')
  const clean = replaceLoneSurrogates(lines.map(({sign}) => (sign === '\r' ? '\n' : sign)).join(''))
  const styles = lines.map(({sign, attrs}) => (isLineEnd(sign) ? plainAttrs : attrs))
  propagateClusterAttrs(clean, styles)
  let previous = plainAttrs
  const written = clean.split('').map((sign, place) => {
    const change = writeAttrsTransition(previous, styles[place]!)
    previous = styles[place]!
    return change + sign.replace(/[*\\_{}~]/, '\\$&')
  })
  return richMarker + written.join('') + writeAttrsTransition(previous, plainAttrs)
}

const isLineEnd = (sign: string) => sign === '\n' || sign === '\r'

function withoutSpaceAround<Letter extends {readonly sign: string}>(letters: readonly Letter[]) {
  const isInk = ({sign}: Letter) => !/[\s\u0085]/.test(sign)
  const first = letters.findIndex(isInk)
  return first < 0 ? [] : letters.slice(first, letters.findLastIndex(isInk) + 1)
}

/** How each style is opened and closed, from the outermost to the innermost. */
const tokens: readonly [keyof RichAttrs, open: (value: unknown) => string, close: string][] = [
  ['link', address => `{a:${address}}`, '{/a}'],
  ['highlight', name => `{h:${name}}`, '{/h}'],
  ['color', name => `{c:${name}}`, '{/c}'],
  ['underline', () => '{u}', '{/u}'],
  ['bold', () => '*', '*'],
  ['italic', () => '_', '_'],
  ['strike', () => '~', '~'],
]

/** A style that goes on inside one that changes is closed and opened again, so that all of them nest. */
function writeAttrsTransition(from: RichAttrs, to: RichAttrs): string {
  const outermost = tokens.findIndex(([name]) => from[name] !== to[name])
  if (outermost < 0) return ''
  const changed = tokens.slice(outermost)
  const closed = changed.flatMap(([name, , close]) => (from[name] ? close : [])).reverse()
  const opened = changed.flatMap(([name, open]) => (to[name] ? open(to[name]) : []))
  return [...closed, ...opened].join('')
}
