import {StudentCustomFieldRepository} from '#/features/custom-fields/StudentCustomFieldRepository'
import type {CustomFieldDefinition} from '#/features/custom-fields/StudentCustomFieldsCubit'
import {feesForYear, type TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {ownField, ownFieldsOf, type UserFormState} from '#/features/user-form/UserFormState'
import {TuitionRepository} from '#/school/finance/TuitionRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface StudentFormData {
  readonly customFields: readonly CustomFieldDefinition[]
  readonly feeTypes: readonly TuitionTemplateInfo[]
}

/** The school's own fields and fees for the form of a student, which can do without them. */
export class StudentFormCubit extends LoadingHolder<StudentFormData> {
  constructor(
    private readonly fields = service(StudentCustomFieldRepository),
    private readonly finance = service(TuitionRepository),
  ) {
    super({customFields: [], feeTypes: []})
  }

  loadCustomFields() {
    return this.load('customFields', () => this.fields.loadStudentCustomFields())
  }

  /** The form without the values of own fields that the school no longer has. */
  withoutGone(form: UserFormState): UserFormState {
    if (!this.has('customFields')) return form
    const there = new Set(this.state.customFields.map(({id}) => id))
    const gone = ownFieldsOf(form).filter(([id]) => !there.has(id))
    return {...form, ...Object.fromEntries(gone.map(([id]) => [ownField(id), undefined]))}
  }

  loadFeeTypes() {
    return this.load('feeTypes', async () =>
      feesForYear(await this.finance.listTuitionTemplates({is_active: true})),
    )
  }
}
