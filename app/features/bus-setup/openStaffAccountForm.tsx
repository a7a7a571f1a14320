import {useState} from 'react'
import {FoldingSection} from '#/components/FoldingSection'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {keepFromTelling} from '#/components/floating/tellFailure'
import {PasswordField} from '#/components/PasswordField'
import {PhoneField} from '#/components/PhoneField'
import {TextField} from '#/components/TextField'
import {useFieldErrors} from '#/components/useFieldErrors'
import {lockIcon} from '#/icons/lockIcon'
import type {NewAccountInput} from '#/school/transport/operations.generated'
import {AlreadyStaffException} from '#/session/AppException'
import {normalizePhoneDigits, phoneIsValid} from '#/session/phone'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

interface StaffAccountOptions {
  role: 'DRIVER' | 'SUPERVISOR'
  /** Makes the account and puts it to work. */
  onSubmit: (account: NewAccountInput) => Promise<unknown>
}

/** Adds somebody to the staff who has no account yet; true once that is done. */
export const openStaffAccountForm = async (page: PageScope, options: StaffAccountOptions): Promise<boolean> =>
  (await openSheet<true>(page, close => <StaffAccountFormSheet {...options} onClose={close} />)) === true

function StaffAccountFormSheet({
  role,
  onSubmit,
  onClose,
}: StaffAccountOptions & {onClose: (isDone?: true) => void}) {
  const {t} = useTexts()
  const [firstName, setFirstName] = useState('')
  const [lastName, setLastName] = useState('')
  const [phone, setPhone] = useState('')
  const [email, setEmail] = useState('')
  const [password, setPassword] = useState('')
  const [staffError, setStaffError] = useState<string>()
  const {errors, submit} = useFieldErrors('first_name', 'last_name', 'phone', 'email', 'password')
  const save = async () => {
    setStaffError(undefined)
    const address = email.trim()
    const problems = {
      first_name: firstName.trim() ? undefined : t('Please enter {field}', {field: t('First name')}),
      phone: !phone
        ? t('Phone is required')
        : phoneIsValid(phone)
          ? undefined
          : t('Phone must start with 09 and be 10 digits'),
      email: address && !/^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(address) ? t('Invalid email address') : undefined,
    }
    const account = {
      role,
      first_name: firstName.trim(),
      phone: normalizePhoneDigits(phone),
      ...(lastName.trim() && {last_name: lastName.trim()}),
      ...(address && {email: address}),
      ...(password && {password}),
    }
    try {
      if (await submit(problems, () => onSubmit(account))) onClose(true)
    } catch (error) {
      if (error instanceof AlreadyStaffException) {
        keepFromTelling(error)
        setStaffError(userFacingErrorText(error))
      }
      throw error
    }
  }
  return (
    <FormSheet
      title={t(role === 'DRIVER' ? 'Add a new driver' : 'Add a new supervisor')}
      saveLabel={t('Add')}
      flight={['staff-account', role]}
      onSave={save}
      onCancel={() => onClose()}
    >
      <TextField
        label={t('First name')}
        isRequired
        value={firstName}
        onChange={setFirstName}
        error={errors.first_name}
        autoFocus
      />
      <TextField label={t('Last name')} value={lastName} onChange={setLastName} error={errors.last_name} />
      <PhoneField
        label={t('Phone number')}
        isRequired
        value={phone}
        onChange={setPhone}
        error={staffError ?? errors.phone}
      />
      <FoldingSection
        icon={lockIcon}
        title={t('Add email & password')}
        summary={email.trim() || t('Optional')}
        reasonToOpen={errors.email}
      >
        <TextField
          label={t('Email')}
          inputMode="email"
          autoCapitalize="none"
          autoComplete="off"
          value={email}
          onChange={setEmail}
          error={errors.email}
        />
        <PasswordField
          label={t('Password')}
          value={password}
          onChange={setPassword}
          error={errors.password}
        />
      </FoldingSection>
    </FormSheet>
  )
}
