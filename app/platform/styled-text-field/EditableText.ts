import {draw, readSelection, readText, select} from '#/platform/styled-text-field/editableElement'
import type {StyledSpan, StyledTextFieldProps} from '#/platform/styled-text-field/StyledTextFieldProps'

const textIn = (spans: readonly StyledSpan[]) => spans.map(({text}) => text).join('')

type Wish = Pick<StyledTextFieldProps, 'spans' | 'selection' | 'onChange' | 'onUndo' | 'onRedo' | 'shortcuts'>

/** Keeps an editable element equal to the text and styles that it shall show. */
export class EditableText {
  /** A word that a keyboard is still working on must not be touched. */
  #isComposing = false
  /** The element's text when it was last read. */
  #seen = ''

  constructor(
    private readonly root: HTMLElement,
    private wish: Wish,
  ) {
    // Older browsers do not know an element for text alone.
    if (!root.isContentEditable) root.contentEditable = 'true'
    this.show(wish)
  }

  /** Starts to listen; returns how to stop. */
  listen(): () => void {
    const ending = new AbortController()
    const {signal} = ending
    const {root} = this
    const tell = () => this.#tell()
    root.addEventListener('input', tell, {signal})
    root.addEventListener('compositionstart', () => (this.#isComposing = true), {signal})
    root.addEventListener(
      'compositionend',
      () => {
        this.#isComposing = false
        this.#tell()
        this.show(this.wish)
      },
      {signal},
    )
    root.addEventListener('beforeinput', event => this.#refine(event), {signal})
    root.addEventListener('keydown', event => this.#followKey(event), {signal})
    root.addEventListener(
      'paste',
      event => {
        event.preventDefault()
        this.#insert(event.clipboardData?.getData('text/plain').replace(/\r\n?/g, '\n') ?? '')
      },
      {signal},
    )
    document.addEventListener(
      'selectionchange',
      () => {
        if (document.activeElement === root && !this.#isComposing) this.#tell()
      },
      {signal},
    )
    return () => ending.abort()
  }

  show(wish: Wish): void {
    this.wish = wish
    if (this.#isComposing) return
    // A letter that came while this change was on its way is newer.
    if (readText(this.root) !== this.#seen) {
      this.#tell()
      return
    }
    const isChanged = draw(this.root, wish.spans)
    this.#seen = textIn(wish.spans)
    if (document.activeElement !== this.root || !wish.selection) return
    const now = readSelection(this.root)
    const isMoved = now?.start !== wish.selection.start || now.end !== wish.selection.end
    if (isChanged || isMoved) select(this.root, wish.selection)
  }

  focus(): void {
    const {selection} = this.wish
    this.root.focus()
    if (selection) select(this.root, selection)
  }

  #tell(): void {
    const [text, selection] = [readText(this.root), readSelection(this.root)]
    this.#seen = text
    const {selection: known} = this.wish
    if (
      text === textIn(this.wish.spans) &&
      selection?.start === known?.start &&
      selection?.end === known?.end
    )
      return
    this.wish.onChange({text, selection})
  }

  #insert(inserted: string): void {
    const text = readText(this.root)
    const {start, end} = readSelection(this.root) ?? {start: text.length, end: text.length}
    const caret = start + inserted.length
    this.wish.onChange({
      text: text.slice(0, start) + inserted + text.slice(end),
      selection: {start: caret, end: caret},
    })
  }

  /** Handles the edits that each browser makes in its own way. */
  #refine(event: InputEvent): void {
    const {inputType} = event
    const isBreak = inputType === 'insertParagraph' || inputType === 'insertLineBreak'
    // A browser would put in several lines one by one, and lose the breaks between them.
    const hasBreaks = inputType === 'insertText' && event.data?.includes('\n')
    if (inputType.startsWith('format')) event.preventDefault()
    else if (isBreak || hasBreaks) {
      event.preventDefault()
      this.#insert(isBreak ? '\n' : event.data!)
    } else if (inputType === 'historyUndo' || inputType === 'historyRedo') {
      event.preventDefault()
      if (inputType === 'historyUndo') this.wish.onUndo()
      else this.wish.onRedo()
    }
  }

  #followKey(event: KeyboardEvent): void {
    if (!(event.ctrlKey || event.metaKey) || event.altKey) return
    const {onUndo, onRedo, shortcuts} = this.wish
    // The place of the key: with an Arabic layout it types another letter.
    const letter = event.code.replace('Key', '').toLowerCase()
    const run = {z: event.shiftKey ? onRedo : onUndo, y: onRedo, ...shortcuts}[letter]
    if (!run) return
    event.preventDefault()
    run()
  }
}
