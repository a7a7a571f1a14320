import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {isolatedText} from '#/components/format/isolatedText'
import {TextField} from '#/components/TextField'
import {useFieldErrors} from '#/components/useFieldErrors'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import {phoneIcon} from '#/icons/phoneIcon'
import {userIcon} from '#/icons/userIcon'
import {ChoiceField} from '#/school/students/ChoiceField'
import {
  relationshipChoiceOf,
  relationshipLabel,
  resolveRelationshipText,
} from '#/school/students/parentRelationship'
import type {EmergencyContactRecord, StudentSummary} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {toAsciiDigits} from '#/session/phone'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder} from '#/state/useHolder'

/** Adds an emergency contact of a student, or changes the given one. */
export const openEmergencyContactForm = (
  page: PageScope,
  student: StudentSummary,
  contact?: EmergencyContactRecord,
): Promise<unknown> =>
  openSheet(page, close => <EmergencyContactForm student={student} contact={contact} onClose={close} />)

interface EmergencyContactFormProps {
  student: StudentSummary
  contact: EmergencyContactRecord | undefined
  onClose: () => void
}

function EmergencyContactForm({student, contact, onClose}: EmergencyContactFormProps) {
  const texts = useTexts()
  const {t} = texts
  const students = useHolder(StudentsBloc)
  const opened = {
    name: contact?.name ?? '',
    phone: contact?.phone ?? '',
    phone_secondary: contact?.phone_secondary ?? '',
    choice: relationshipChoiceOf(contact?.relationship),
  }
  const form = useForm(['emergency-contact', contact?.id ?? student.id], opened, {
    isNew: !contact,
    ...useShownList(students, 'emergencyContacts'),
    describe: ({name, phone, relationship}) => [
      name,
      relationshipLabel(relationship, texts),
      isolatedText(phone),
    ],
  })
  const {choice, ...typed} = form.fields
  const relationship = resolveRelationshipText(choice.relationship, choice.otherText) ?? ''
  const {errors, submit} = useFieldErrors({...typed, relationship})

  const save = async () => {
    const fields = {
      ...typed,
      name: typed.name.trim(),
      phone: toAsciiDigits(typed.phone.trim()),
      phone_secondary: toAsciiDigits(typed.phone_secondary.trim()),
      relationship,
    }
    const missing = (value: string, field: string) => (value ? undefined : t('Please enter {field}', {field}))
    const problems = {
      name: missing(fields.name, t('Name')),
      phone: missing(fields.phone, t('Phone')),
      relationship: missing(fields.relationship, t('Relationship')),
    }
    const isSaved = await submit(problems, async () => {
      if (!contact) {
        const added = {...fields, phone_secondary: fields.phone_secondary || undefined}
        return form.add(() => students.createEmergencyContact({student_profile_id: student.id, ...added}))
      }
      const changes = changedFields(contact, fields)
      return changes && students.updateEmergencyContact({id: contact.id, ...changes})
    })
    if (isSaved) onClose()
  }
  return (
    <FormSheet
      form={form}
      title={t(contact ? 'Edit emergency contact' : 'Add emergency contact')}
      onSave={save}
      onCancel={onClose}
    >
      <TextField
        label={t('Name')}
        isRequired
        icon={userIcon}
        value={typed.name}
        onChange={name => form.change({name})}
        error={errors.name}
        autoFocus={!contact}
      />
      <TextField
        label={t('Phone')}
        isRequired
        icon={phoneIcon}
        inputMode="tel"
        value={typed.phone}
        onChange={phone => form.change({phone})}
        error={errors.phone}
      />
      <TextField
        label={`${t('Phone')} 2`}
        icon={phoneIcon}
        inputMode="tel"
        value={typed.phone_secondary}
        onChange={phone_secondary => form.change({phone_secondary})}
        error={errors.phone_secondary}
      />
      <ChoiceField
        isDropdown
        value={choice}
        onChange={choice => form.change({choice})}
        error={errors.relationship}
      />
    </FormSheet>
  )
}
