import {normalizeRichLink} from '#/components/rich-text/normalizeRichLink'
import {equalValues} from '#/state/equalValues'

const richColors = [
  'red',
  'orange',
  'green',
  'blue',
  'purple',
  'gray',
  'lightred',
  'lightorange',
  'lightgreen',
  'lightblue',
  'lightpurple',
  'lightgray',
] as const
export const richHighlights = ['yellow', 'green', 'blue', 'pink'] as const

export type RichColor = (typeof richColors)[number]
export type RichHighlight = (typeof richHighlights)[number]

/** The style of a stretch of text, and its link. */
export interface RichAttrs {
  readonly bold: boolean
  readonly italic: boolean
  readonly underline: boolean
  readonly strike: boolean
  readonly color: RichColor | undefined
  readonly highlight: RichHighlight | undefined
  /** As `normalizeRichLink` gives it. */
  readonly link: string | undefined
}

interface RichRun {
  readonly start: number
  /** The first place after it. */
  readonly end: number
  readonly attrs: RichAttrs
}

/**
 * A text with its styles. The runs cover all of it, in order, and neighbours differ. Places are counted as
 * JavaScript counts a string's.
 */
export interface RichMarkup {
  readonly text: string
  readonly runs: readonly RichRun[]
}

export const plainAttrs: RichAttrs = {
  bold: false,
  italic: false,
  underline: false,
  strike: false,
  color: undefined,
  highlight: undefined,
  link: undefined,
}

export const isPlain = (attrs: RichAttrs): boolean => equalValues(attrs, plainAttrs)

export const hasOnlyPlainRuns = ({runs}: RichMarkup): boolean => runs.every(({attrs}) => isPlain(attrs))

export const plainRichMarkup = (text: string): RichMarkup => ({
  text,
  runs: text ? [{start: 0, end: text.length, attrs: plainAttrs}] : [],
})

const known = <Name extends string>(names: readonly Name[], name: string | undefined): Name | undefined =>
  names.find(other => other === name)

export const knownColor = (name: string | undefined) => known(richColors, name)
export const knownHighlight = (name: string | undefined) => known(richHighlights, name)

/** The style without unknown colours, and without links that lead nowhere. */
export const normalizeRichAttrs = ({color, highlight, link, ...flags}: RichAttrs): RichAttrs => ({
  ...flags,
  color: knownColor(color),
  highlight: knownHighlight(highlight),
  link: link === undefined ? undefined : normalizeRichLink(link),
})

/** The style of each place in the text. */
export const charAttrsOf = ({runs}: RichMarkup): RichAttrs[] =>
  runs.flatMap(({start, end, attrs}) => Array<RichAttrs>(end - start).fill(attrs))

export function richMarkupFromCharAttrs(text: string, list: readonly RichAttrs[]): RichMarkup {
  if (list.length !== text.length) return plainRichMarkup(text)
  const runs: RichRun[] = []
  let start = 0
  for (const [index, attrs] of list.entries()) {
    const next = list[index + 1]
    if (next && (next === attrs || equalValues(next, attrs))) continue
    runs.push({start, end: index + 1, attrs})
    start = index + 1
  }
  return {text, runs}
}

/** Vowel signs and other marks, joiners, and the signs that choose an emoji's look. */
const mark =
  /[\u0300-\u036f\u0610-\u061a\u064b-\u065f\u0670\u06d6-\u06dc\u06df-\u06e4\u06e7\u06e8\u06ea-\u06ed\u200c]|\u200d|\u20e3|[\ufe00-\ufe0f]/
const joiner = '\u200d'

/** Whether this place shows one character together with the one before it. */
export function attachesToPrevious(text: string, place: number): boolean {
  const [before, here] = [text[place - 1], text[place]]
  if (before === undefined || here === undefined || before === '\n' || here === '\n') return false
  if (before === joiner || mark.test(here)) return true
  if (/[\udc00-\udfff]/.test(here)) return /[\ud800-\udbff]/.test(before)
  const point = text.codePointAt(place)!
  const isSkinTone = point >= 0x1f3fb && point <= 0x1f3ff
  const isTag = point >= 0xe0020 && point <= 0xe007f
  return isSkinTone || isTag
}

/** Gives all parts of a visible character its first part's style. */
export function propagateClusterAttrs(text: string, list: RichAttrs[]): void {
  for (let place = 1; place < Math.min(text.length, list.length); place++) {
    if (attachesToPrevious(text, place)) list[place] = list[place - 1]!
  }
}

/** Halves of characters, as a cut leaves them, cannot be shown. The length stays. */
export const replaceLoneSurrogates = (text: string): string =>
  text.replace(/[\ud800-\udbff][\udc00-\udfff]|[\ud800-\udfff]/g, found =>
    found.length === 2 ? found : '\ufffd',
  )
