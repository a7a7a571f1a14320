import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {PhoneField} from '#/components/PhoneField'
import {SwitchRow} from '#/components/SwitchRow'
import {Text} from '#/components/Text'
import {useFieldErrors} from '#/components/useFieldErrors'
import {useForm} from '#/components/useForm'
import {ParentNameFields} from '#/features/students/ParentNameFields'
import {ChoiceField} from '#/school/students/ChoiceField'
import {confirmParentPhone} from '#/school/students/confirmParentPhone'
import {
  nameFromStudentRecord,
  relationshipChoiceOf,
  relationshipErrorText,
  resolveRelationshipText,
} from '#/school/students/parentRelationship'
import type {ParentLink, StudentSummary} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {fullNameOf} from '#/session/fullNameOf'
import {isValidPhone, localPhone, normalizePhoneDigits} from '#/session/phone'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, useHolderState, usePage} from '#/state/useHolder'

/** Changes a parent's relationship to the student, and the parent's own name and phone. */
export const openEditParentSheet = (
  page: PageScope,
  link: ParentLink,
  student: StudentSummary,
): Promise<unknown> =>
  openSheet(page, close => <EditParentSheet link={link} student={student} onClose={close} />)

interface EditParentSheetProps {
  link: ParentLink
  student: StudentSummary
  onClose: () => void
}

function EditParentSheet({link, student, onClose}: EditParentSheetProps) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const students = useHolder(StudentsBloc)
  const links = useHolderState(students, state => state.parentLinks)
  const {parent} = link
  const opened = {
    first_name: parent.first_name ?? '',
    last_name: parent.last_name ?? '',
    phone: localPhone(parent.auth?.phone ?? ''),
  }
  const form = useForm(['parent-edit', link.id], {
    ...opened,
    choice: relationshipChoiceOf(link.relationship),
    is_primary: link.is_primary,
  })
  const {choice, phone, is_primary, ...typed} = form.fields
  const {relationship, otherText} = choice
  const kept = resolveRelationshipText(relationship, otherText)
  const {errors, submit} = useFieldErrors({relationship: kept, ...typed, phone})

  const recorded = nameFromStudentRecord(student, relationship)
  const name = {
    first_name: recorded?.first_name ?? typed.first_name,
    // A record without a last name does not delete the account's.
    last_name: recorded ? recorded.last_name || opened.last_name : typed.last_name,
  }
  const isRenamed = recorded && changedFields(opened, name) !== undefined

  const save = async () => {
    const wrong = relationshipErrorText(choice)
    const problems = {
      relationship: wrong && t(wrong),
      first_name: name.first_name.trim() ? undefined : t('Please enter {field}', {field: t('First name')}),
      // The parent signs in with the number: it can be changed, and not taken away.
      phone: phone === opened.phone ? undefined : isValidPhone(phone),
    }
    const account = changedFields(opened, {...name, phone: normalizePhoneDigits(phone)})
    const changes = changedFields(link, {relationship: kept, is_primary})
    let isSure = true
    const isSaved = await submit(problems, async () => {
      if (!account && !changes) return
      isSure =
        !account?.phone ||
        (await confirmParentPhone(page, texts, parent, account.phone, link.student_user_id))
      if (!isSure) return
      await students.updateParentLink(
        {id: link.id, ...changes},
        account && {user_id: link.parent_user_id, ...account},
      )
    })
    if (isSaved && isSure) onClose()
  }
  return (
    <FormSheet form={form} title={t('Edit parent')} onSave={save} onCancel={onClose}>
      <ChoiceField
        value={choice}
        onChange={choice => form.change({choice})}
        others={links.filter(({id}) => id !== link.id)}
        error={errors.relationship}
      />
      <ParentNameFields
        relationship={relationship}
        recorded={recorded ?? {}}
        typed={typed}
        onChange={form.change}
        errors={errors}
      />
      {isRenamed ? (
        <Text variant="caption" tone="warning">
          {t('parentRel.accountWillRename', {old: fullNameOf(parent) || '—', new: fullNameOf(name)})}
        </Text>
      ) : null}
      <PhoneField
        label={t('Phone')}
        value={phone}
        onChange={phone => form.change({phone})}
        error={errors.phone}
      />
      <SwitchRow
        title={t('Primary Contact')}
        value={is_primary}
        onChange={is_primary => form.change({is_primary})}
      />
    </FormSheet>
  )
}
