import {DeletedText} from '#/components/rich-text/DeletedText'
import {decodeRichMarkup} from '#/components/rich-text/decodeRichMarkup'
import {encodeRichMarkup} from '#/components/rich-text/encodeRichMarkup'
import {normalizeRichLink} from '#/components/rich-text/normalizeRichLink'
import {
  attachesToPrevious,
  charAttrsOf,
  plainAttrs,
  propagateClusterAttrs,
  type RichAttrs,
  type RichColor,
  type RichHighlight,
} from '#/components/rich-text/RichMarkup'
import {StateHolder} from '#/state/StateHolder'

interface TextSelection {
  readonly start: number
  readonly end: number
}

export type RichStyleFlag = 'bold' | 'italic' | 'underline' | 'strike'

interface RichTextValue {
  readonly text: string
  /** Undefined until the user has been in the text. */
  readonly selection: TextSelection | undefined
}

export interface RichTextState extends RichTextValue {
  /** One for each place in the text. */
  readonly attrs: readonly RichAttrs[]
  /** The style that was chosen for the text that is typed next, at this place and nowhere else. */
  readonly pending: {readonly offset: number; readonly attrs: RichAttrs} | undefined
}

interface LinkRange extends TextSelection {
  readonly address: string
}

const plainFor = (text: string): readonly RichAttrs[] => Array<RichAttrs>(text.length).fill(plainAttrs)

const isCollapsed = ({start, end}: TextSelection) => start === end

/** A text that is being written, with its styles, which follow the text through all that a keyboard does to it. */
export class RichTextController extends StateHolder<RichTextState> {
  readonly #deleted = new DeletedText()
  #forcedStyle: RichAttrs | undefined

  constructor() {
    super({text: '', selection: undefined, attrs: [], pending: undefined})
  }

  loadMarkup(body: string | null | undefined): void {
    const markup = decodeRichMarkup(body ?? '')
    this.#replaceAll(markup.text, charAttrsOf(markup))
  }

  /** The body to send; undefined for a blank text. */
  toMarkup(): string | undefined {
    return encodeRichMarkup(this.state.text, this.state.attrs)
  }

  setText(text: string): void {
    this.#replaceAll(text, plainFor(text))
  }

  clear(): void {
    this.setText('')
  }

  /** Puts back an earlier state: see `RichTextHistory`. */
  restore(state: RichTextState): void {
    this.emit({...state, pending: undefined})
  }

  /** Takes the text field's state after an edit, or after the caret was moved. */
  setValue({text, selection}: RichTextValue): void {
    const {pending} = this.state
    const attrs = text === this.state.text ? this.state.attrs : this.#trackEdit(text, selection)
    const isStillThere = selection && isCollapsed(selection) && selection.start === pending?.offset
    this.emit({text, selection, attrs, pending: isStillThere ? pending : undefined})
  }

  /** The given or the present selection; the end of the text while there is none. */
  effectiveSelection(selection = this.state.selection): TextSelection | undefined {
    const {length} = this.state.text
    if (!selection || selection.start < 0 || selection.end < 0) return {start: length, end: length}
    return selection.start > length || selection.end > length ? undefined : selection
  }

  /**
   * The style that text takes when it is typed here: that of the letter before it, or at the beginning of a line that
   * of the line. A link only grows from within.
   */
  attrsAt(offset: number, fallback?: number): RichAttrs {
    const {text, attrs, pending} = this.state
    if (pending?.offset === offset && fallback === undefined) return pending.attrs
    const next = fallback ?? offset
    const isLineStart = offset < 1 || offset > text.length || text[offset - 1] === '\n'
    const isLineEnd = next >= text.length || text[next] === '\n'
    const found = (isLineStart ? !isLineEnd && attrs[next] : attrs[offset - 1]) || plainAttrs
    const {link} = found
    const isInLink = attrs[offset - 1]?.link === link && attrs[next]?.link === link
    return link === undefined || isInLink ? found : {...found, link: undefined}
  }

  isFlagActive(flag: RichStyleFlag, selection?: TextSelection): boolean {
    const range = this.effectiveSelection(selection)
    if (!range) return false
    return isCollapsed(range)
      ? this.attrsAt(range.start)[flag]
      : this.#allUnitsMatch(range, attrs => attrs[flag])
  }

  /** The colour that all of the selection has. */
  commonValue<Field extends 'color' | 'highlight'>(
    field: Field,
    selection?: TextSelection,
  ): RichAttrs[Field] | undefined {
    const range = this.effectiveSelection(selection)
    if (!range) return undefined
    if (isCollapsed(range)) return this.attrsAt(range.start)[field]
    const [first] = this.#unitsIn(range)
    const value = first === undefined ? undefined : this.state.attrs[first]![field]
    return this.#allUnitsMatch(range, attrs => attrs[field] === value) ? value : undefined
  }

  /** The link that the caret stands in or at, or that the selection is a part of. */
  linkRangeAt(selection?: TextSelection): LinkRange | undefined {
    const range = this.effectiveSelection(selection)
    if (!range) return undefined
    const linkAt = (place: number) => this.state.attrs[place]?.link
    let {start} = range
    if (isCollapsed(range) && !linkAt(start)) start -= 1
    const address = linkAt(start)
    if (!address) return undefined
    let end = start + 1
    while (linkAt(start - 1) === address) start -= 1
    while (linkAt(end) === address) end += 1
    const holdsAll = isCollapsed(range) || (range.start >= start && range.end <= end)
    return holdsAll ? {start, end, address} : undefined
  }

  toggleFlag(flag: RichStyleFlag): void {
    const isOn = this.isFlagActive(flag)
    this.#change(undefined, attrs => ({...attrs, [flag]: !isOn}))
  }

  setColor(color: RichColor | undefined, selection?: TextSelection): void {
    this.#change(selection, attrs => ({...attrs, color}))
  }

  setHighlight(highlight: RichHighlight | undefined, selection?: TextSelection): void {
    this.#change(selection, attrs => ({...attrs, highlight}))
  }

  clearFormatting(): void {
    this.#change(undefined, () => plainAttrs)
  }

  /** Links the selection, or inserts a linked text at the caret. False for an address that leads nowhere. */
  applyLink(address: string, selection?: TextSelection, label = ''): boolean {
    const isEmail = /^[^\s:/@]+@[^\s:/@]+\.[^\s:/@]+$/.test(address.trim())
    const link = normalizeRichLink(isEmail ? `mailto:${address.trim()}` : address)
    const range = this.effectiveSelection(selection)
    if (!link || !range) return false
    if (!isCollapsed(range)) {
      this.#applyToRange(range, attrs => ({...attrs, link}))
      return true
    }
    const {text} = this.state
    const shown = label.trim() || address.trim()
    const caret = range.start + shown.length
    this.#forcedStyle = {...this.attrsAt(range.start), link}
    try {
      this.setValue({
        text: text.slice(0, range.start) + shown + text.slice(range.start),
        selection: {start: caret, end: caret},
      })
    } finally {
      this.#forcedStyle = undefined
    }
    return true
  }

  removeLink(selection?: TextSelection): void {
    const range = this.effectiveSelection(selection)
    const linked = range && isCollapsed(range) ? this.linkRangeAt(range) : range
    if (linked) this.#applyToRange(linked, attrs => ({...attrs, link: undefined}))
  }

  #change(selection: TextSelection | undefined, change: (attrs: RichAttrs) => RichAttrs): void {
    const range = this.effectiveSelection(selection)
    if (!range) return
    if (isCollapsed(range)) {
      this.emit({pending: {offset: range.start, attrs: change(this.attrsAt(range.start))}})
    } else this.#applyToRange(range, change)
  }

  #applyToRange(range: TextSelection, change: (attrs: RichAttrs) => RichAttrs): void {
    const attrs = [...this.state.attrs]
    for (const place of this.#unitsIn(range)) attrs[place] = change(attrs[place]!)
    propagateClusterAttrs(this.state.text, attrs)
    this.emit({attrs})
  }

  #replaceAll(text: string, attrs: readonly RichAttrs[]): void {
    this.#deleted.clear()
    this.emit({text, attrs, selection: undefined, pending: undefined})
  }

  /** The places of a range on which a style can be seen: the ends of lines have none. */
  #unitsIn({start, end}: TextSelection): number[] {
    const {text} = this.state
    const places = Array.from({length: Math.min(end, text.length) - start}, (_, index) => start + index)
    return places.filter(place => text[place] !== '\n')
  }

  #allUnitsMatch(range: TextSelection, test: (attrs: RichAttrs) => boolean): boolean {
    const places = this.#unitsIn(range)
    return places.length > 0 && places.every(place => test(this.state.attrs[place]!))
  }

  /** The styles of the new text: the letters from before keep their own. */
  #trackEdit(text: string, selection: TextSelection | undefined): readonly RichAttrs[] {
    const {text: before, attrs} = this.state
    const {start, oldEnd, newEnd} = changedRange(this.state, {text, selection})
    const [removed, inserted] = [before.slice(start, oldEnd), text.slice(start, newEnd)]
    const removedAttrs = attrs.slice(start, oldEnd)

    // A style that was chosen since then counts for more than the one that the text had.
    const isStyleChosen = this.#forcedStyle || this.state.pending?.offset === start
    const restored =
      !isStyleChosen && !removed && inserted ? this.#deleted.restore(start, inserted) : undefined
    const style = this.#insertionAttrs(start, oldEnd)
    if (removed) {
      this.#deleted.remember({position: start, text: removed, attrs: removedAttrs}, inserted === '')
    }
    const insertedAttrs = restored ?? Array<RichAttrs>(inserted.length).fill(style)
    const next = [...attrs.slice(0, start), ...insertedAttrs, ...attrs.slice(oldEnd)]
    for (let place = Math.max(start, 1); place < Math.min(newEnd + 2, text.length); place++) {
      if (attachesToPrevious(text, place)) next[place] = next[place - 1]!
    }
    return next
  }

  #insertionAttrs(start: number, end: number): RichAttrs {
    const {attrs, pending} = this.state
    if (this.#forcedStyle) return this.#forcedStyle
    if (pending?.offset === start) return pending.attrs
    return (start < end && attrs[start]) || this.attrsAt(start, end)
  }
}

const isSecondHalf = (text: string, place: number) => /^[\udc00-\udfff]/.test(text.slice(place, place + 1))

/** The part that an edit has replaced. Where a letter was typed beside its like, the carets tell which is new. */
function changedRange(before: RichTextValue, after: RichTextValue) {
  const [old, now] = [before.text, after.text]
  const caret = Math.min(before.selection?.start ?? Infinity, after.selection?.start ?? Infinity)
  const knowsCaret = before.selection && after.selection
  const mostBefore = Math.min(old.length, now.length, knowsCaret ? caret : Infinity)
  let start = 0
  while (start < mostBefore && old[start] === now[start]) start += 1

  const afterCaret = after.selection ? Math.max(now.length - after.selection.end, 0) : Infinity
  const mostAfter = Math.min(old.length - start, now.length - start, afterCaret)
  let kept = 0
  while (kept < mostAfter && old.at(-1 - kept) === now.at(-1 - kept)) kept += 1

  // Both halves of a character change together.
  if (start > 0 && (isSecondHalf(now, start) || isSecondHalf(old, start))) start -= 1
  while (kept > 0 && isSecondHalf(old, old.length - kept)) kept -= 1
  while (kept > 0 && isSecondHalf(now, now.length - kept)) kept -= 1
  return {start, oldEnd: old.length - kept, newEnd: now.length - kept}
}
