import type {CustomFieldDefinition} from '#/features/custom-fields/StudentCustomFieldsCubit'
import {customTarget, type ImportTarget, importFields} from '#/features/student-import/importMapping'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'

export interface OfferedTarget {
  readonly target: ImportTarget
  readonly label: string
}

/** The fields that columns can have in this school. */
export function useImportTargets(customFields: readonly CustomFieldDefinition[]): readonly OfferedTarget[] {
  const {word} = useTexts()
  const {studentNumberAuto} = useSession()
  const own = customFields.map(({id, name}) => ({target: customTarget(id), label: name}))
  const usual = importFields
    .filter(field => field !== 'STUDENT_NUMBER' || !studentNumberAuto)
    .map(target => ({target, label: word(`import.field.${target}`)}))
  return [...usual, ...own]
}
