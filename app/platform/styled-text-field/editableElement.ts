import type {StyledSpan, TextPart} from '#/platform/styled-text-field/StyledTextFieldProps'

/*
 * The text of an editable element. A browser types into it by itself, so that nothing stands between a keyboard and its
 * letters. Afterwards its elements are compared with the spans that it shall show, and seldom have to be changed.
 */

/** A last empty line, or none at all, is only as high as a line with this in it. */
const isFiller = (node: Node | null): boolean => node?.nodeName === 'BR'

export function readText(root: Node): string {
  const text = textOf(root)
  return isFiller(root.lastChild) ? text.slice(0, -1) : text
}

function textOf(node: Node): string {
  if (node.nodeType === Node.TEXT_NODE) return (node as Text).data
  return isFiller(node) ? '\n' : [...node.childNodes].map(textOf).join('')
}

/** The marked part of the element's text; undefined when another element has the selection. */
export function readSelection(root: Node): TextPart | undefined {
  const {rangeCount} = getSelection()!
  if (rangeCount === 0) return undefined
  const range = getSelection()!.getRangeAt(0)
  if (!root.contains(range.startContainer) || !root.contains(range.endContainer)) return undefined
  const {length} = readText(root)
  const offsetOf = (node: Node, offset: number) => Math.min(textBefore(root, node, offset), length)
  return {
    start: offsetOf(range.startContainer, range.startOffset),
    end: offsetOf(range.endContainer, range.endOffset),
  }
}

function textBefore(root: Node, node: Node, offset: number): number {
  const inside = node.nodeType === Node.TEXT_NODE ? offset : lengthOf([...node.childNodes].slice(0, offset))
  if (node === root) return inside
  const parent = node.parentNode!
  return inside + textBefore(root, parent, [...parent.childNodes].indexOf(node as ChildNode))
}

const lengthOf = (nodes: readonly Node[]) => nodes.map(textOf).join('').length

export function select(root: HTMLElement, {start, end}: TextPart): void {
  const [first, last] = [placeAt(root, start), placeAt(root, end)]
  getSelection()!.setBaseAndExtent(...first, ...last)
}

function placeAt(root: Node, offset: number): [node: Node, offset: number] {
  let left = offset
  for (const child of root.childNodes) {
    const {length} = textOf(child)
    if (left <= length && !isFiller(child))
      return child.nodeType === Node.TEXT_NODE ? [child, left] : placeAt(child, left)
    left -= length
  }
  return [root, root.childNodes.length - (isFiller(root.lastChild) ? 1 : 0)]
}

/** Shows the spans. Answers whether anything had to be changed. */
export function draw(root: HTMLElement, spans: readonly StyledSpan[]): boolean {
  const wanted = spans.map(elementOf)
  if (!spans.length || spans.at(-1)!.text.endsWith('\n')) wanted.push(document.createElement('br'))
  const shown = [...root.childNodes]
  let start = 0
  while (start < shown.length && start < wanted.length && shown[start]!.isEqualNode(wanted[start]!)) start++
  if (start === shown.length && start === wanted.length) return false
  let kept = 0
  while (
    kept < Math.min(shown.length, wanted.length) - start &&
    shown.at(-1 - kept)!.isEqualNode(wanted.at(-1 - kept)!)
  ) {
    kept++
  }
  const after = shown[shown.length - kept] ?? null
  for (const node of shown.slice(start, shown.length - kept)) node.remove()
  for (const node of wanted.slice(start, wanted.length - kept)) root.insertBefore(node, after)
  return true
}

function elementOf({text, style}: StyledSpan): Node {
  if (Object.keys(style).length === 0) return document.createTextNode(text)
  const element = document.createElement('span')
  Object.assign(element.style, style)
  element.textContent = text
  return element
}
