import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'

interface TaughtSubject {
  readonly subject: {readonly name: string}
  readonly terms: readonly {readonly term: {readonly id: string}; readonly is_taught: boolean}[]
}

/** Names that several subjects share, one in each term: then a year has more than one row of that name. */
export function sameNameCopies(subjects: readonly TaughtSubject[]): readonly string[] {
  const groups = new Map<string, TaughtSubject[]>()
  for (const row of subjects) {
    const name = normalizeArabicSearchText(row.subject.name)
    groups.set(name, [...(groups.get(name) ?? []), row])
  }
  return [...groups.values()]
    .filter(copies => copies.length > 1 && !teachTogether(copies))
    .map(([first]) => first!.subject.name)
}

function teachTogether(subjects: readonly TaughtSubject[]): boolean {
  const terms = subjects.flatMap(row => row.terms.filter(term => term.is_taught).map(({term}) => term.id))
  return new Set(terms).size < terms.length
}
