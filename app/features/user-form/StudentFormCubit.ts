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

/** What a school asks of its students. A form does without what cannot be had. */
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

  /** What was entered, without the school's own fields that it no longer has. */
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
