interface SectionOfGrade {
  readonly name: string
  readonly grade?: {readonly name: string} | null | undefined
}

/** A section by its name and, where that is known, its grade's. */
export const sectionLabel = ({name, grade}: SectionOfGrade): string =>
  grade?.name ? `${name}\u00A0—\u00A0${grade.name}` : name

/** The same with the grade first, as a class is called. */
export const gradeSectionLabel = ({name, grade}: SectionOfGrade): string =>
  grade?.name ? `${grade.name}\u00A0-\u00A0${name}` : name
