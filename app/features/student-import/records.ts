import type {StudentImportFields, StudentImportRowFields} from '#/features/student-import/fragments.generated'
import {fullNameOf} from '#/session/fullNameOf'
import {normalizePhoneNumber} from '#/session/phone'
import type {Texts} from '#/shell/texts/Texts'

/** One file with new students. */
export type StudentImportRecord = StudentImportFields
/** One row of the file as the server has read it, with its problems and hints. */
export type StudentImportRowModel = StudentImportRowFields
export type ImportRowIssue = StudentImportRowModel['issues'][number]

/** Empty without a name. */
export const importRowDisplayName = (row: StudentImportRowModel): string => fullNameOf(row)

/** `الصف الأول — أ`; empty without a place. */
export const importRowPlacement = ({grade_name, section_name}: StudentImportRowModel): string =>
  [grade_name, section_name].filter(name => name?.trim()).join('\u00A0—\u00A0')

/** The text of a problem. An unknown one keeps the server's message. */
export function importIssueMessage({code, message}: ImportRowIssue, {word}: Texts): string {
  const key = `import.issue.${code}`
  const known = word(key)
  return known === key ? message || code : known
}

interface ImportRowParent {
  readonly phone: string
  readonly name: string
  readonly relationship: string | null
  readonly isPrimary: boolean
}

/** The parents of a row, the one in the row itself first. Father and mother have the names of the student's record. */
export function importRowParents(row: StudentImportRowModel): readonly ImportRowParent[] {
  const own = {
    phone: row.parent_phone ?? '',
    name: row.parent_name,
    relationship: row.parent_relationship,
    is_primary: row.parent_is_primary,
  }
  const names: {readonly [relationship: string]: string} = {
    Father: row.father_first_name
      ? fullNameOf({first_name: row.father_first_name, last_name: row.last_name})
      : '',
    Mother: fullNameOf({first_name: row.mother_first_name, last_name: row.mother_last_name}),
  }
  return [own, ...(row.extra_parents ?? [])]
    .filter(({phone}) => phone)
    .map(({phone, name, relationship, is_primary}) => ({
      phone: normalizePhoneNumber(phone),
      name: name?.trim() || (names[relationship ?? ''] ?? ''),
      relationship: relationship?.trim() || null,
      isPrimary: is_primary ?? false,
    }))
}
