import {useState} from 'react'
import {changedFields} from '#/components/changedFields'
import {FoldingSection} from '#/components/FoldingSection'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {keepFromTelling} from '#/components/floating/tellFailure'
import {isolatedText} from '#/components/format/isolatedText'
import {PasswordField} from '#/components/PasswordField'
import {PhoneField} from '#/components/PhoneField'
import {TextField} from '#/components/TextField'
import {useFieldErrors} from '#/components/useFieldErrors'
import {useForm} from '#/components/useForm'
import {BusDetailCubit} from '#/features/bus-setup/BusDetailCubit'
import {lockIcon} from '#/icons/lockIcon'
import {nameWithRole} from '#/school/users/nameWithRole'
import {staffDisplayName} from '#/school/users/records'
import {AlreadyStaffException} from '#/session/AppException'
import {normalizePhoneDigits, phoneIsValid} from '#/session/phone'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder} from '#/state/useHolder'

interface StaffAccountOptions {
  role: 'DRIVER' | 'SUPERVISOR'
  /** The trip on whose crew the new person will be. */
  templateId: string
}

const nobody = {first_name: '', last_name: '', phone: '', email: '', password: ''}

/** Makes an account for a new person and puts them on a trip's crew; true once that is done. */
export const openStaffAccountForm = async (page: PageScope, options: StaffAccountOptions): Promise<boolean> =>
  (await openSheet<true>(page, close => <StaffAccountFormSheet {...options} onClose={close} />)) === true

function StaffAccountFormSheet({
  role,
  templateId,
  onClose,
}: StaffAccountOptions & {onClose: (isDone?: true) => void}) {
  const texts = useTexts()
  const {t} = texts
  const detail = useHolder(BusDetailCubit)
  const form = useForm([`staff-account-${role}`, templateId], nobody, {
    isNew: true,
    list: () => detail.listNewest(role),
    describe: user => [staffDisplayName(user), user.auth?.phone && isolatedText(user.auth.phone)],
  })
  const {first_name, last_name, phone, email, password} = form.fields
  const [staffError, setStaffError] = useState<string>()
  const {errors, submit} = useFieldErrors({first_name, last_name, phone, email, password})
  const save = async () => {
    setStaffError(undefined)
    const address = email.trim()
    const problems = {
      first_name: first_name.trim() ? undefined : t('Please enter {field}', {field: t('First name')}),
      phone: !phone
        ? t('Phone is required')
        : phoneIsValid(phone)
          ? undefined
          : t('Phone must start with 09 and be 10 digits'),
      email: address && !/^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(address) ? t('Invalid email address') : undefined,
    }
    const filled = changedFields(nobody, {...form.fields, phone: normalizePhoneDigits(phone)})
    const account = {...filled, role, ...(password && {password})}
    const add = async () => {
      const known = await form.add(async () => {
        const knownAs = await detail.assignNewAccount(templateId, account)
        if (knownAs) showAppSnackbar(t('account.kept', {owner: nameWithRole(knownAs, texts)}))
      })
      if (known) await detail.assignCrew(templateId, known.id)
    }
    try {
      if (await submit(problems, add)) onClose(true)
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
      form={form}
      title={t(role === 'DRIVER' ? 'Add a new driver' : 'Add a new supervisor')}
      saveLabel={t('Add')}
      onSave={save}
      onCancel={() => onClose()}
    >
      <TextField
        label={t('First name')}
        isRequired
        value={first_name}
        onChange={first_name => form.change({first_name})}
        error={errors.first_name}
        autoFocus
      />
      <TextField
        label={t('Last name')}
        value={last_name}
        onChange={last_name => form.change({last_name})}
        error={errors.last_name}
      />
      <PhoneField
        label={t('Phone number')}
        isRequired
        value={phone}
        onChange={phone => form.change({phone})}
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
          onChange={email => form.change({email})}
          error={errors.email}
        />
        <PasswordField
          label={t('Password')}
          value={password}
          onChange={password => form.change({password})}
          error={errors.password}
        />
      </FoldingSection>
    </FormSheet>
  )
}
