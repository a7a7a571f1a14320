/*
 * Holds the rules for matching a file's columns to student fields, as pure functions over a
 * read-only `ImportMapping`. `restoredMapping` starts one from the saved choices, `withTarget` and
 * `withChoice` return changed copies, `mappingProblem` tells what still stands in the way, and
 * `mappingInput` turns the result into the server's form. `mappingInput` does no checking itself,
 * so `mappingProblem` has to come first. The server's form has one text per column, `note_title`,
 * which serves as a note's title or as a phone's relationship.
 */
import type {StudentImportMappingFields} from '#/features/student-import/fragments.generated'
import type {StudentImportMappingSetInput} from '#/features/student-import/operations.generated'
import {
  type ParentRelationship,
  relationshipChoiceOf,
  relationshipErrorText,
  resolveRelationshipText,
} from '#/school/students/parentRelationship'
import type {TextKey} from '#/shell/texts/Texts'

/** The fields for a column, beside the school's own. */
export const importFields = [
  'FULL_NAME',
  'FIRST_NAME',
  'LAST_NAME',
  'FATHER_NAME',
  'MOTHER_FULL_NAME',
  'MOTHER_FIRST_NAME',
  'MOTHER_LAST_NAME',
  'STUDENT_NUMBER',
  'DATE_OF_BIRTH',
  'ENROLLMENT_DATE',
  'GENDER',
  'NATIONALITY',
  'BLOOD_TYPE',
  'MEDICAL_NOTES',
  'ADDRESS',
  'BUILDING',
  'GRADE_NAME',
  'SECTION_NAME',
  'FIRST_PAYMENT',
  'DISCOUNT',
  'BUS_NAME',
  'TRIP_NAME',
  'PARENT_PHONE',
  'MAIN_CONTACT_PHONE',
  'NOTE',
] as const

type ImportField = (typeof importFields)[number]
export type ImportTarget = ImportField | `CUSTOM_FIELD:${string}`

/** The user's choice for one column. */
export interface ColumnChoice {
  readonly target: ImportTarget
  /** The title of a note. */
  readonly noteTitle: string
  /** Whose phone number the column holds; `otherText` names another relationship. */
  readonly relationship: ParentRelationship | undefined
  readonly otherText: string
}

export interface ImportMapping {
  readonly skipsHeader: boolean
  /** By the column's place; columns without a field are left out. */
  readonly columns: {readonly [index: number]: ColumnChoice}
}

const customPrefix = 'CUSTOM_FIELD:'
/**
 * Puts the field's id into the target, so that each custom field counts as a target of its own:
 * `kept` becomes `CUSTOM_FIELD:kept`, and `customFieldIdOf` gets `kept` back.
 */
export const customTarget = (fieldId: string): ImportTarget => `${customPrefix}${fieldId}`
const customFieldIdOf = (target: ImportTarget): string | undefined =>
  target.startsWith(customPrefix) ? target.slice(customPrefix.length) : undefined

/** The fields that several columns may have. */
const mayRepeat = (target: ImportTarget) => target === 'NOTE' || target === 'PARENT_PHONE'

const choiceOf = (target: ImportTarget, more: Partial<ColumnChoice> = {}): ColumnChoice => ({
  target,
  noteTitle: '',
  relationship: undefined,
  otherText: '',
  ...more,
})

/** Whether the headings are missing, or not in the first row: then that fills half of the columns at most. */
export function hasRowsAboveHeadings(preview: readonly (readonly string[])[]): boolean {
  // Counts the cells that are not blank. A lone title above rows of 3 gives 2 <= 3, so true; 2
  // headings above them give 4 <= 3, so false. The 0 in `Math.max` matters when there are no other
  // rows, where the result would be -Infinity.
  const [first = 0, ...others] = preview.map(row => row.filter(cell => cell.trim()).length)
  return first * 2 <= Math.max(0, ...others)
}

/** The mapping of the last file, as far as it fits this one. */
export function restoredMapping(
  saved: Pick<StudentImportMappingFields, 'skip_header_row' | 'columns'> | null,
  columnCount: number,
  offered: readonly ImportTarget[],
): ImportMapping {
  const columns = (saved?.columns ?? []).flatMap(
    ({column_index, target_field, custom_field_id, note_title}) => {
      // The cast checks nothing: a saved field that `ImportTarget` does not know passes here and
      // is dropped by the test against `offered` that follows.
      const target = custom_field_id ? customTarget(custom_field_id) : (target_field as ImportTarget)
      if (column_index >= columnCount || !offered.includes(target)) return []
      const more =
        target === 'PARENT_PHONE' ? relationshipChoiceOf(note_title) : {noteTitle: note_title ?? ''}
      return [[column_index, choiceOf(target, more)] as const]
    },
  )
  return {skipsHeader: saved?.skip_header_row ?? true, columns: Object.fromEntries(columns)}
}

/** Gives a column a field, or none; most fields are then taken from the column that had them. */
export function withTarget(
  mapping: ImportMapping,
  index: number,
  target: ImportTarget | undefined,
): ImportMapping {
  // Picking the same field again must not reset the column, as a new choice starts with an empty
  // title and no relationship.
  if (mapping.columns[index]?.target === target) return mapping
  // Drops the column itself and, for a target that may not repeat, the column that had it. With an
  // undefined target only the column itself goes, since the other choices all have a target.
  const others = Object.entries(mapping.columns).filter(
    ([place, choice]) => Number(place) !== index && (choice.target !== target || mayRepeat(choice.target)),
  )
  const columns = Object.fromEntries(others)
  return {...mapping, columns: target ? {...columns, [index]: choiceOf(target)} : columns}
}

/**
 * Changes details of a choice and keeps the rest. The column must have a field already, set
 * through `withTarget`; the `!` does not check this at run time.
 */
export const withChoice = (
  mapping: ImportMapping,
  index: number,
  more: Partial<ColumnChoice>,
): ImportMapping => ({
  ...mapping,
  columns: {...mapping.columns, [index]: {...mapping.columns[index]!, ...more}},
})

interface MappingProblem {
  readonly text: TextKey
  /** The column, when the problem is one column's alone. */
  readonly column?: number
}

/** The problem that keeps the mapping from being used; undefined without one. */
export function mappingProblem(mapping: ImportMapping): MappingProblem | undefined {
  const problemOfColumn = (text: TextKey, isMet: (choice: ColumnChoice) => boolean) => {
    // Integer keys come in ascending order, so the lowest column with the problem is the one
    // reported.
    const met = Object.entries(mapping.columns).find(([, choice]) => isMet(choice))
    return met && {text, column: Number(met[0])}
  }
  const choices = Object.values(mapping.columns)
  const has = (...targets: readonly ImportTarget[]) => choices.some(({target}) => targets.includes(target))
  // The first check that fails wins, so the order decides what the user is told: a mapping with
  // nothing but `SECTION_NAME` gets the problem of the name, not that of the grade.
  if (!has('FULL_NAME', 'FIRST_NAME')) return {text: 'import.check.name'}
  if (has('SECTION_NAME') && !has('GRADE_NAME')) return {text: 'import.check.sectionNeedsGrade'}
  const untitled = problemOfColumn(
    'import.check.noteTitle',
    ({target, noteTitle}) => target === 'NOTE' && !noteTitle.trim(),
  )
  if (untitled) return untitled
  if (has('MOTHER_FULL_NAME') && has('MOTHER_FIRST_NAME', 'MOTHER_LAST_NAME'))
    return {text: 'import.check.motherNameConflict'}
  if (has('MOTHER_LAST_NAME') && !has('MOTHER_FIRST_NAME')) return {text: 'import.check.motherLastNeedsFirst'}
  const phones = choices.filter(({target}) => target === 'PARENT_PHONE')
  const unnamed = problemOfColumn(
    'parentRel.otherRequired',
    choice => choice.target === 'PARENT_PHONE' && relationshipErrorText(choice) === 'parentRel.otherRequired',
  )
  if (unnamed) return unnamed
  // Only father and mother have to be unique; phones without a relationship or with another one
  // may repeat.
  const isTwice = (one: ParentRelationship) =>
    phones.filter(({relationship}) => relationship === one).length > 1
  return isTwice('Father') || isTwice('Mother') ? {text: 'import.check.relationshipDuplicate'} : undefined
}

/**
 * The counterpart of `restoredMapping`. An empty or undefined `custom_field_id` or `note_title`
 * leaves no key in the input, since spreading it adds nothing.
 */
export const mappingInput = ({skipsHeader, columns}: ImportMapping): StudentImportMappingSetInput => ({
  skip_header_row: skipsHeader,
  columns: Object.entries(columns).map(([index, {target, noteTitle, relationship, otherText}]) => {
    const custom_field_id = customFieldIdOf(target)
    const note_title =
      target === 'PARENT_PHONE'
        ? resolveRelationshipText(relationship, otherText)
        : target === 'NOTE'
          ? noteTitle.trim()
          : undefined
    return {
      column_index: Number(index),
      target_field: custom_field_id ? 'CUSTOM_FIELD' : (target as ImportField),
      ...(custom_field_id && {custom_field_id}),
      ...(note_title && {note_title}),
    }
  }),
})
