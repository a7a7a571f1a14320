/**
 * What each page is opened with, by its location. Every `routes.ts` adds its own pages, and `undefined` for
 * those that open with nothing, so that no page is opened with what it cannot read:
 *
 *     declare module '#/shell/router/Pages' {
 *       interface Pages {
 *         '/supervisor/subjects': {gradeId?: string} | undefined
 *       }
 *     }
 */
// biome-ignore lint/suspicious/noEmptyInterface: it grows where the pages are
export interface Pages {}

/** What a page answers to the page that opened it. Most answer nothing, and do not stand here. */
// biome-ignore lint/suspicious/noEmptyInterface: as above
export interface PageAnswers {}

export type Location = keyof Pages

/** The locations that open with nothing, or can. */
export type PlainLocation = {[To in Location]: undefined extends Pages[To] ? To : never}[Location]

/** The rest of a call that opens a page: left out where the page needs nothing. */
export type Given<To extends Location> = undefined extends Pages[To]
  ? [extra?: Pages[To]]
  : [extra: Pages[To]]

export type AnswerOf<To extends Location> = To extends keyof PageAnswers ? PageAnswers[To] : unknown
