import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {chosenFees} from '#/features/user-form/fees'
import {parentNameOf, sharesPhone} from '#/features/user-form/parentDrafts'
import type {ParentLinkDraft, UserFormState} from '#/features/user-form/UserFormState'
import {phoneIsValid} from '#/session/phone'
import type {TextKey} from '#/shell/texts/Texts'
import {translate} from '#/shell/texts/translate'

/** A problem that keeps a form from being sent, and its field. */
interface FormProblem {
  readonly field: string
  readonly text: string
}

export interface CheckedAs {
  readonly isNew: boolean
  /** For an existing account, the changes: a phone number that it never had is not required now. */
  readonly changes?: Partial<UserFormState> | undefined
  /** Undefined when they could not be loaded: the form is then sent without fees. */
  readonly feeTypes?: readonly TuitionTemplateInfo[] | undefined
}

const isValidEmail = (text: string): boolean => /^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(text.trim())

export const shortestPassword = 8

/** The first missing or wrong field, in the form's order; undefined without any. */
export function checkUserForm(
  form: UserFormState,
  {isNew, changes, feeTypes}: CheckedAs,
): FormProblem | undefined {
  if (!form.userType) return {field: 'userType', text: translate('Select user type')}
  for (const [field, label] of [
    ['first_name', 'First name'],
    ['last_name', 'Last name'],
  ] as const) {
    if (!form[field].trim()) return missing(field, label)
  }
  if (form.userType !== 'STUDENT')
    return isNew || changes?.phone !== undefined ? checkContact(form, isNew) : undefined
  if (!isNew) return undefined
  for (const [index, draft] of form.parentDrafts.entries()) {
    const problem = checkParent(form, draft)
    if (problem) return {...problem, field: `parents.${index}.${problem.field}`}
  }
  const unpayable = chosenFees(form, feeTypes ?? []).find(({amounts}) => amounts.problem)
  return unpayable && problemAt(`fees.${unpayable.fee.id}`, unpayable.amounts.problem!)
}

const problemAt = (field: string, text: TextKey): FormProblem => ({field, text: translate(text)})

const missing = (field: string, label: TextKey): FormProblem => ({
  field,
  text: translate('Please enter {field}', {field: translate(label)}),
})

function checkContact({phone, email}: Pick<UserFormState, 'phone' | 'email'>, isNew: boolean) {
  if (!phoneIsValid(phone)) return problemAt('phone', 'Phone must start with 09 and be 10 digits')
  if (isNew && email.trim() && !isValidEmail(email)) return problemAt('email', 'Invalid email address')
  return undefined
}

const nameOfParent = {Father: 'student.fatherName', Mother: 'student.motherName'} as const

function checkParent(form: UserFormState, draft: ParentLinkDraft): FormProblem | undefined {
  const {relationship, password} = draft
  if (!relationship) return problemAt('relationship', 'parentRel.required')
  if (relationship === 'Other' && !draft.otherRelationship.trim()) {
    return problemAt('relationship', 'parentRel.otherRequired')
  }
  if (draft.linksExisting) {
    return draft.chosenParent ? undefined : problemAt('parent_user_id', 'Search parents...')
  }
  if (!parentNameOf(form, draft).first_name.trim()) {
    const label =
      relationship === 'Father' || relationship === 'Mother' ? nameOfParent[relationship] : undefined
    return missing('first_name', label ?? 'Parent Name')
  }
  const problem = checkContact(draft, true)
  if (problem) return problem
  if (sharesPhone(form, draft)) return problemAt('phone', 'parentRel.samePhone')
  const isShort = password.trim() !== '' && password.trim().length < shortestPassword
  return isShort ? problemAt('password', 'Password must be at least 8 characters long') : undefined
}
