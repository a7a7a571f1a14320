import type {ParentLinkDraft, UserFormState} from '#/features/user-form/UserFormState'
import {type ParentRelationship, resolveRelationshipText} from '#/school/students/parentRelationship'
import type {EnrollParentDraft} from '#/school/students/records'
import {localPhone, normalizePhoneDigits, phoneIsValid} from '#/session/phone'

type Change = Partial<UserFormState>
type Form = Readonly<UserFormState>

const emptyDraft = {
  relationship: undefined,
  otherRelationship: '',
  linksExisting: false,
  chosenParent: undefined,
  first_name: '',
  last_name: '',
  phone: '',
  email: '',
  password: '',
  is_primary: false,
  isNameFromRecord: false,
} as const

export function addParentDraft({parentDrafts}: Form): Change {
  const key = Math.max(0, ...parentDrafts.map(draft => draft.key)) + 1
  return {parentDrafts: [...parentDrafts, {...emptyDraft, key}]}
}

export const removeParentDraft = ({parentDrafts}: Form, {key}: ParentLinkDraft): Change => ({
  parentDrafts: parentDrafts.filter(draft => draft.key !== key),
})

/** The school calls one parent first: a new choice replaces the one before. */
export const changeParentDraft = (
  {parentDrafts}: Form,
  {key}: ParentLinkDraft,
  change: Partial<ParentLinkDraft>,
): Change => ({
  parentDrafts: parentDrafts.map(draft => {
    if (draft.key === key) return {...draft, ...change}
    return change.is_primary ? {...draft, is_primary: false} : draft
  }),
})

interface ParentName {
  readonly first_name: string
  readonly last_name: string
}

/**
 * A father's or mother's name is shared by the student's record and their entry. A father's last name is the student's.
 */
export function parentNameOf(form: Form, draft: ParentLinkDraft): ParentName {
  const {father_first_name, mother_first_name, mother_last_name, last_name} = form
  if (draft.relationship === 'Father') return {first_name: father_first_name, last_name}
  if (draft.relationship === 'Mother') return {first_name: mother_first_name, last_name: mother_last_name}
  return draft
}

export function changeParentName(form: Form, draft: ParentLinkDraft, name: Partial<ParentName>): Change {
  const {first_name, last_name} = {...parentNameOf(form, draft), ...name}
  // The entry notes that the name was typed here.
  return {
    ...changeParentDraft(form, draft, name),
    ...recordNames(draft.relationship, {first_name, last_name}),
  }
}

/** The fields of the student's record with the name of a father or a mother. */
function recordNames(
  relationship: ParentRelationship | undefined,
  {first_name, last_name}: ParentName,
): Change {
  if (relationship === 'Father') return {father_first_name: first_name}
  if (relationship === 'Mother') return {mother_first_name: first_name, mother_last_name: last_name}
  return {}
}

/** A name that was typed in the entry moves along; one from the record stays there. */
export function chooseRelationship(
  form: Form,
  draft: ParentLinkDraft,
  relationship: ParentRelationship,
): Change {
  if (relationship === draft.relationship) return {}
  const isInRecord = relationship === 'Father' || relationship === 'Mother'
  const next = {...draft, relationship}
  const isNameFromRecord = isInRecord && parentNameOf(form, next).first_name.trim() !== ''
  if (draft.linksExisting) return changeParentDraft(form, draft, {relationship, isNameFromRecord})
  const isTypedHere = !draft.isNameFromRecord && draft.first_name.trim() !== ''
  const {first_name} = isTypedHere ? parentNameOf(form, draft) : draft
  // A father's last name is the student's.
  const {last_name} = isTypedHere && draft.relationship !== 'Father' ? parentNameOf(form, draft) : draft
  const name = {first_name, last_name}
  return {
    ...changeParentDraft(form, draft, {...next, ...name, isNameFromRecord}),
    ...(isTypedHere && recordNames(draft.relationship, {first_name: '', last_name: ''})),
    ...(!isNameFromRecord &&
      recordNames(relationship, {first_name, last_name: form.mother_last_name || last_name})),
  }
}

/** Whether another parent here has the same number, which can only have one account. */
export function sharesPhone({parentDrafts}: Form, draft: ParentLinkDraft): boolean {
  const phoneOf = ({linksExisting, chosenParent, phone}: ParentLinkDraft) =>
    localPhone((linksExisting ? chosenParent?.auth?.phone : phone) ?? '')
  const isBefore = (other: ParentLinkDraft) => parentDrafts.indexOf(other) < parentDrafts.indexOf(draft)
  return (
    !draft.linksExisting &&
    phoneIsValid(draft.phone) &&
    parentDrafts.some(
      other =>
        other.key !== draft.key &&
        (other.linksExisting || isBefore(other)) &&
        phoneOf(other) === phoneOf(draft),
    )
  )
}

/** An entry as it is sent. */
export function enrollParentOf(form: Form, draft: ParentLinkDraft): EnrollParentDraft {
  const link = {
    relationship: resolveRelationshipText(draft.relationship, draft.otherRelationship),
    is_primary: draft.is_primary,
  }
  if (draft.linksExisting) return {parent_user_id: draft.chosenParent?.id, ...link}
  const {first_name, last_name} = parentNameOf(form, draft)
  return {
    first_name: first_name.trim(),
    last_name: last_name.trim(),
    phone: normalizePhoneDigits(draft.phone) || undefined,
    email: draft.email.trim() || undefined,
    password: draft.password.trim() || undefined,
    ...link,
  }
}
