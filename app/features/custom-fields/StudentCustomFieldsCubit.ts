import {CustomFieldsRepository} from '#/features/custom-fields/CustomFieldsRepository'
import type {StudentCustomFieldFields} from '#/features/custom-fields/fragments.generated'
import type {StudentCustomFieldCreateInput} from '#/features/custom-fields/operations.generated'
import {makeOrFind} from '#/session/changeOrLook'
import {service} from '#/shell/service'
import {inOrder} from '#/state/inOrder'
import {LoadingHolder} from '#/state/LoadingHolder'
import {moved} from '#/state/moved'

export type CustomFieldDefinition = StudentCustomFieldFields

/** The school's own fields of its students' records, also those that are switched off. */
export class StudentCustomFieldsCubit extends LoadingHolder<{
  readonly fields: readonly CustomFieldDefinition[]
}> {
  constructor(private readonly repository = service(CustomFieldsRepository)) {
    super({fields: []})
  }

  loadFields(): Promise<void> {
    return this.load('fields', () => this.repository.loadStudentCustomFields(true))
  }

  createField(input: StudentCustomFieldCreateInput) {
    const known = new Set(this.state.fields.map(({id}) => id))
    const find = async () =>
      (await this.repository.loadStudentCustomFields(true)).find(
        ({id, name}) => name === input.name && !known.has(id),
      )
    return this.change(() => makeOrFind(() => this.repository.createField(input), find, [0, 2]), 'fields')
  }

  renameField(id: string, name: string) {
    return this.change(() => this.repository.updateField({id, name}), 'fields')
  }

  setFieldActive(id: string, is_active: boolean): Promise<void> {
    const withChange = (fields: readonly CustomFieldDefinition[]) =>
      fields.map(field => (field.id === id ? {...field, is_active} : field))
    return this.showAndSave('fields', withChange, () => this.repository.updateField({id, is_active}), id)
  }

  deleteField(id: string) {
    return this.remove(() => this.repository.deleteField(id), 'fields')
  }

  reorderFields(from: number, to: number): Promise<void> {
    const ids = moved(this.state.fields, from, to).map(({id}) => id)
    return this.showAndSave(
      'fields',
      fields => inOrder(fields, ids, ({id}) => id),
      () => this.repository.reorderFields(ids),
    )
  }
}
