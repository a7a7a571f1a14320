import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {PhoneField} from '#/components/PhoneField'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SwitchRow} from '#/components/SwitchRow'
import {Text} from '#/components/Text'
import {type FieldErrors, useFieldErrors} from '#/components/useFieldErrors'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import {KnownParentField} from '#/features/students/KnownParentField'
import {ParentNameFields, type PersonName} from '#/features/students/ParentNameFields'
import {ChoiceField} from '#/school/students/ChoiceField'
import {
  describeParent,
  isRecordNameRelationship,
  nameFromStudentRecord,
  noRelationship,
  type ParentRelationship,
  type RelationshipChoice,
  relationshipErrorText,
  resolveRelationshipText,
} from '#/school/students/parentRelationship'
import type {StudentSummary} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {nameWithRole} from '#/school/users/nameWithRole'
import type {SchoolUserRecord} from '#/school/users/records'
import {isValidPhone, localPhone, normalizePhoneDigits} from '#/session/phone'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, useHolderState} from '#/state/useHolder'

/** Adds a parent to a student: one who has an account, or a new one. */
export const openLinkParentSheet = (page: PageScope, student: StudentSummary): Promise<unknown> =>
  openSheet(page, close => <LinkParentSheet student={student} onClose={close} />)

function LinkParentSheet({student, onClose}: {student: StudentSummary; onClose: () => void}) {
  const texts = useTexts()
  const {t} = texts
  const students = useHolder(StudentsBloc)
  const links = useHolderState(students, state => state.parentLinks)
  const form = useForm(['parent-link', student.id], nobody, {
    isNew: true,
    ...useShownList(students, 'parentLinks'),
    describe: link => describeParent(link, texts),
  })
  const {choice, isKnown, parent, phone, is_primary} = form.fields
  const {relationship, otherText} = choice
  const recorded = recordedName(student, relationship)
  const name = {...form.fields.name, ...recorded}
  const link = {
    student_user_id: student.user_id,
    relationship: resolveRelationshipText(relationship, otherText),
    is_primary,
  }
  const {errors, submit} = useFieldErrors({relationship: link.relationship, parent, ...name, phone})
  const missing = (isMissing: boolean, field: string) =>
    isMissing ? t('Please enter {field}', {field}) : undefined

  // Many families share a number, which can only have one account.
  const isShared = links.some(
    ({parent: {auth}}) => auth?.phone && localPhone(auth.phone) === localPhone(phone),
  )
  const save = async () => {
    const wrong = relationshipErrorText(choice)
    const problems = wrong
      ? {relationship: t(wrong)}
      : isKnown
        ? {parent: missing(!parent, t('field.parent'))}
        : {
            first_name: missing(!name.first_name.trim(), t('First name')),
            phone:
              isValidPhone(phone) ?? (isShared && !form.isAdded() ? t('parentRel.samePhone') : undefined),
          }
    const add = async () => {
      if (isKnown) return students.assignParent({parent_user_id: parent!.id, ...link})
      const colleague = await students.linkNewParent({
        first_name: name.first_name.trim(),
        last_name: name.last_name.trim(),
        phone: normalizePhoneDigits(phone),
        ...link,
      })
      if (colleague) showAppSnackbar(t('account.kept', {owner: nameWithRole(colleague, texts)}))
    }
    const isSaved = await submit(problems, () => form.add<unknown>(add))
    if (isSaved) onClose()
  }
  return (
    <FormSheet
      form={form}
      title={t('Link Parent')}
      saveLabel={t('Link Parent')}
      onSave={save}
      onCancel={onClose}
    >
      <ChoiceField
        value={choice}
        onChange={choice => form.change({choice})}
        others={links}
        error={errors.relationship}
      />
      {relationship ? (
        <>
          <ParentFields
            relationship={relationship}
            recorded={recorded}
            entered={form.fields}
            onChange={form.change}
            errors={errors}
          />
          <SwitchRow
            title={t('Primary Contact')}
            value={is_primary}
            onChange={is_primary => form.change({is_primary})}
          />
        </>
      ) : (
        <Text tone="muted">{t('parentRel.chooseFirst')}</Text>
      )}
    </FormSheet>
  )
}

interface EnteredParent {
  readonly choice: RelationshipChoice
  /** The parent has an account already. */
  readonly isKnown: boolean
  readonly parent: SchoolUserRecord | undefined
  readonly name: PersonName
  readonly phone: string
  readonly is_primary: boolean
}

const nobody: EnteredParent = {
  choice: noRelationship,
  isKnown: true,
  parent: undefined,
  name: {first_name: '', last_name: ''},
  phone: '',
  is_primary: false,
}

/** A father's last name is the student's, whatever else the record says. */
const recordedName = (
  student: StudentSummary,
  relationship: ParentRelationship | undefined,
): Partial<PersonName> => ({
  ...nameFromStudentRecord(student, relationship),
  ...(relationship === 'Father' && {last_name: student.user.last_name?.trim() ?? ''}),
})

interface ParentFieldsProps {
  relationship: ParentRelationship
  recorded: Partial<PersonName>
  entered: EnteredParent
  onChange: (more: Partial<EnteredParent>) => void
  errors: FieldErrors
}

/** Finds a parent with an account, or takes a new one's name and phone. */
function ParentFields({relationship, recorded, entered, onChange, errors}: ParentFieldsProps) {
  const {t} = useTexts()
  return (
    <>
      <SegmentedChoice
        label={t('field.parent')}
        options={[
          {value: true, label: t('Link existing')},
          {value: false, label: t('Create new')},
        ]}
        value={entered.isKnown}
        onChange={isKnown => onChange(isKnown ? {isKnown} : {isKnown, parent: undefined})}
      />
      {entered.isKnown ? (
        <KnownParentField
          parent={entered.parent}
          onPick={parent => onChange({parent})}
          keepsName={isRecordNameRelationship(relationship)}
          error={errors.parent}
        />
      ) : (
        <>
          <ParentNameFields
            relationship={relationship}
            recorded={recorded}
            typed={entered.name}
            onChange={name => onChange({name})}
            errors={errors}
          />
          <PhoneField
            label={t('Phone')}
            isRequired
            value={entered.phone}
            onChange={phone => onChange({phone})}
            error={errors.phone}
          />
        </>
      )}
    </>
  )
}
