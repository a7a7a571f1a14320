import type {GradeChoice} from '#/school/academic/records'

export interface GradeGroup<Section> extends GradeChoice {
  readonly sections: readonly Section[]
}

/** The sections under their grades, in the grades' order. Grades that are not among them come last. */
export function groupSectionsByGrade<Section extends {readonly grade: GradeChoice}>(
  sections: readonly Section[],
  grades: readonly GradeChoice[],
): GradeGroup<Section>[] {
  const groups = new Map(grades.map(({id, name}) => [id, {id, name, sections: [] as Section[]}]))
  for (const section of sections) {
    const {id, name} = section.grade
    if (!groups.has(id)) groups.set(id, {id, name, sections: []})
    groups.get(id)!.sections.push(section)
  }
  return [...groups.values()]
}
