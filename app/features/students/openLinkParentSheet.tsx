import {useState} from 'react'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {PhoneField} from '#/components/PhoneField'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SwitchRow} from '#/components/SwitchRow'
import {Text} from '#/components/Text'
import {useFieldErrors} from '#/components/useFieldErrors'
import {ChoiceField} from '#/features/students/ChoiceField'
import {KnownParentField} from '#/features/students/KnownParentField'
import {ParentNameFields} from '#/features/students/ParentNameFields'
import {
  isRecordNameRelationship,
  nameFromStudentRecord,
  type RelationshipChoice,
  relationshipErrorText,
  resolveRelationshipText,
} from '#/features/students/parentRelationship'
import type {StudentSummary} from '#/features/students/records'
import {StudentsBloc} from '#/features/students/StudentsBloc'
import type {SchoolUserRecord} from '#/features/users/records'
import {isValidPhone, normalizePhoneDigits} from '#/session/phone'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, useHolderState} from '#/state/useHolder'

/** Gives a student one more parent: somebody whom the school knows, or a new account. */
export const openLinkParentSheet = (page: PageScope, student: StudentSummary): Promise<unknown> =>
  openSheet(page, close => <LinkParentSheet student={student} onClose={close} />)

function LinkParentSheet({student, onClose}: {student: StudentSummary; onClose: () => void}) {
  const {t} = useTexts()
  const students = useHolder(StudentsBloc)
  const links = useHolderState(students, state => state.parentLinks)
  const [choice, setChoice] = useState<RelationshipChoice>({relationship: undefined, otherText: ''})
  const [isKnown, setIsKnown] = useState(true)
  const [parent, setParent] = useState<SchoolUserRecord>()
  const [typed, setTyped] = useState({first_name: '', last_name: ''})
  const [phone, setPhone] = useState('')
  const [is_primary, setIsPrimary] = useState(false)
  const {errors, submit} = useFieldErrors('relationship', 'parent', 'first_name', 'last_name', 'phone')

  const {relationship, otherText} = choice
  const recorded = {
    ...nameFromStudentRecord(student, relationship),
    // A father's last name is the student's, whatever else the record says.
    ...(relationship === 'Father' && {last_name: student.user.last_name?.trim() ?? ''}),
  }
  const name = {...typed, ...recorded}
  const link = {
    student_user_id: student.user_id,
    relationship: resolveRelationshipText(relationship, otherText),
    is_primary,
  }
  const missing = (isMissing: boolean, field: string) =>
    isMissing ? t('Please enter {field}', {field}) : undefined

  const save = async () => {
    const wrong = relationshipErrorText(choice)
    const problems = wrong
      ? {relationship: t(wrong)}
      : isKnown
        ? {parent: missing(!parent, t('Parent'))}
        : {first_name: missing(!name.first_name.trim(), t('First name')), phone: isValidPhone(phone)}
    const isSaved = await submit(problems, () =>
      isKnown
        ? students.assignParent({parent_user_id: parent!.id, ...link})
        : students.linkNewParent({
            first_name: name.first_name.trim(),
            last_name: name.last_name.trim(),
            phone: normalizePhoneDigits(phone),
            ...link,
          }),
    )
    if (isSaved) onClose()
  }
  return (
    <FormSheet
      title={t('Link Parent')}
      saveLabel={t('Link Parent')}
      flight={['parent-link', student.id]}
      onSave={save}
      onCancel={onClose}
    >
      <ChoiceField value={choice} onChange={setChoice} others={links} error={errors.relationship} />
      {relationship ? (
        <>
          <SegmentedChoice
            label={t('Parent')}
            options={[
              {value: true, label: t('Link existing')},
              {value: false, label: t('Create new')},
            ]}
            value={isKnown}
            onChange={value => {
              setIsKnown(value)
              if (!value) setParent(undefined)
            }}
          />
          {isKnown ? (
            <KnownParentField
              parent={parent}
              onPick={setParent}
              keepsName={isRecordNameRelationship(relationship)}
              error={errors.parent}
            />
          ) : (
            <>
              <ParentNameFields
                relationship={relationship}
                recorded={recorded}
                typed={typed}
                onChange={setTyped}
                errors={errors}
              />
              <PhoneField
                label={t('Phone')}
                isRequired
                value={phone}
                onChange={setPhone}
                error={errors.phone}
              />
            </>
          )}
          <SwitchRow title={t('Primary Contact')} value={is_primary} onChange={setIsPrimary} />
        </>
      ) : (
        <Text tone="muted">{t('parentRel.chooseFirst')}</Text>
      )}
    </FormSheet>
  )
}
