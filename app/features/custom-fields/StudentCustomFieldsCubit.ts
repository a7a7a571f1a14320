import type {StudentCustomFieldFields} from '#/features/custom-fields/fragments.generated'
import type {StudentCustomFieldCreateInput} from '#/features/custom-fields/operations.generated'
import {StudentCustomFieldRepository} from '#/features/custom-fields/StudentCustomFieldRepository'
import {service} from '#/shell/service'
import {inOrder} from '#/state/inOrder'
import {LoadingHolder} from '#/state/LoadingHolder'
import {moved} from '#/state/moved'

export type CustomFieldDefinition = StudentCustomFieldFields

/** The school's own fields of its students' records, also those that are switched off. */
export class StudentCustomFieldsCubit extends LoadingHolder<{
  readonly fields: readonly CustomFieldDefinition[]
}> {
  constructor(private readonly repository = service(StudentCustomFieldRepository)) {
    super({fields: []})
  }

  loadFields(): Promise<void> {
    return this.load('fields', () => this.repository.loadStudentCustomFields(true))
  }

  createField(input: StudentCustomFieldCreateInput) {
    return this.change(() => this.repository.createField(input), 'fields')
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
