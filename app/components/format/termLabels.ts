import type {Semester} from '#/api/types.generated'
import type {Texts} from '#/shell/texts/Texts'

const names = {FIRST: 'First Term', SECOND: 'Second Term', THIRD: 'Third Term'} as const
const ordinals = {
  FIRST: 'subjectTerms.ordinal.first',
  SECOND: 'subjectTerms.ordinal.second',
  THIRD: 'subjectTerms.ordinal.third',
} as const

const isKnown = (kind: Semester | undefined): kind is keyof typeof names => !!kind && kind in names

/** "First term", or only "Term" for one of a kind that this version does not know. */
export const termKindLabel = (kind: Semester | undefined, texts: Texts): string =>
  texts.t(isKnown(kind) ? names[kind] : 'Term')

/** The terms in which a subject is taught, in their own order. */
export function subjectTermsLabel(
  subject: {readonly is_whole_year: boolean; readonly terms: readonly {readonly semester: Semester}[]},
  texts: Texts,
): string {
  if (subject.is_whole_year) return texts.t('subjectTerms.wholeYear')
  const kinds = subject.terms.map(term => term.semester)
  if (kinds.length < 2) return kinds.map(kind => termKindLabel(kind, texts)).join()
  const numbers = kinds.map(kind => (isKnown(kind) ? texts.t(ordinals[kind]) : ''))
  const [first = '', second = ''] = numbers
  return kinds.length === 2
    ? texts.t('subjectTerms.two', {first, second})
    : texts.t('subjectTerms.many', {terms: numbers.join(texts.t('subjectTerms.joiner'))})
}
