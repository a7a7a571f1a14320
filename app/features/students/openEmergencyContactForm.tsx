import {useState} from 'react'
import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {TextField} from '#/components/TextField'
import {useFieldErrors} from '#/components/useFieldErrors'
import {phoneIcon} from '#/icons/phoneIcon'
import {userIcon} from '#/icons/userIcon'
import {ChoiceField} from '#/school/students/ChoiceField'
import {relationshipChoiceOf, resolveRelationshipText} from '#/school/students/parentRelationship'
import type {EmergencyContactRecord, StudentSummary} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {toAsciiDigits} from '#/session/phone'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder} from '#/state/useHolder'

/** Adds somebody to call for a student, or changes the given one. */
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
  const {t} = useTexts()
  const students = useHolder(StudentsBloc)
  const [name, setName] = useState(contact?.name ?? '')
  const [phone, setPhone] = useState(contact?.phone ?? '')
  const [second, setSecond] = useState(contact?.phone_secondary ?? '')
  const [choice, setChoice] = useState(() => relationshipChoiceOf(contact?.relationship))
  const {errors, submit} = useFieldErrors('name', 'phone', 'phone_secondary', 'relationship')

  const save = async () => {
    const fields = {
      name: name.trim(),
      phone: toAsciiDigits(phone.trim()),
      phone_secondary: toAsciiDigits(second.trim()),
      relationship: resolveRelationshipText(choice.relationship, choice.otherText) ?? '',
    }
    const missing = (value: string, field: string) => (value ? undefined : t('Please enter {field}', {field}))
    const problems = {
      name: missing(fields.name, t('Name')),
      phone: missing(fields.phone, t('Phone')),
      relationship: missing(fields.relationship, t('Relationship')),
    }
    const isSaved = await submit(problems, async () => {
      if (!contact) {
        const phone_secondary = fields.phone_secondary || undefined
        return students.createEmergencyContact({student_profile_id: student.id, ...fields, phone_secondary})
      }
      const changes = changedFields(contact, fields)
      return changes && students.updateEmergencyContact({id: contact.id, ...changes})
    })
    if (isSaved) onClose()
  }
  return (
    <FormSheet
      title={t(contact ? 'Edit emergency contact' : 'Add emergency contact')}
      saveLabel={t('Save')}
      flight={['emergency-contact', contact?.id ?? student.id]}
      onSave={save}
      onCancel={onClose}
    >
      <TextField
        label={t('Name')}
        isRequired
        icon={userIcon}
        value={name}
        onChange={setName}
        error={errors.name}
        autoFocus={!contact}
      />
      <TextField
        label={t('Phone')}
        isRequired
        icon={phoneIcon}
        inputMode="tel"
        value={phone}
        onChange={setPhone}
        error={errors.phone}
      />
      <TextField
        label={`${t('Phone')} 2`}
        icon={phoneIcon}
        inputMode="tel"
        value={second}
        onChange={setSecond}
        error={errors.phone_secondary}
      />
      <ChoiceField isDropdown value={choice} onChange={setChoice} error={errors.relationship} />
    </FormSheet>
  )
}
