import {Button} from '#/components/Button'
import {FoldingSection} from '#/components/FoldingSection'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {PasswordField} from '#/components/PasswordField'
import {PhoneField} from '#/components/PhoneField'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {useForm} from '#/components/useForm'
import {shortestPassword} from '#/features/user-form/checkUserForm'
import {UserFormTextField} from '#/features/user-form/UserFormTextField'
import {useErrorsAt, useFieldError, useUserForm} from '#/features/user-form/useUserForm'
import {envelopeSimpleIcon} from '#/icons/envelopeSimpleIcon'
import {lockIcon} from '#/icons/lockIcon'
import {RolesBloc} from '#/school/users/RolesBloc'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, usePage} from '#/state/useHolder'

/** The phone and e-mail address of staff and parents, with which they also sign in. */
export function ContactSections({userId}: {userId?: string | undefined}) {
  const {t} = useTexts()
  const {form, change} = useUserForm()
  return (
    <>
      <SurfaceCard padding={space.large}>
        <PhoneField
          {...useFieldError('phone')}
          label={t('Phone number')}
          isRequired
          value={form.phone}
          onChange={phone => change({phone})}
        />
      </SurfaceCard>
      <FoldingSection
        icon={envelopeSimpleIcon}
        title={t('Add email & password')}
        summary={form.email || t('Optional')}
        isOpenAtFirst={form.email !== ''}
        reasonToOpen={useErrorsAt('email', 'password')}
      >
        <UserFormTextField
          name="email"
          label={t('Email')}
          icon={envelopeSimpleIcon}
          inputMode="email"
          autoCapitalize="none"
          autoComplete="off"
        />
        {userId ? <SetPasswordButton userId={userId} /> : <FirstPasswordField />}
      </FoldingSection>
    </>
  )
}

function FirstPasswordField() {
  const {t} = useTexts()
  const {form, change} = useUserForm()
  return (
    <PasswordField
      {...useFieldError('password')}
      label={t('Password')}
      icon={lockIcon}
      value={form.password}
      onChange={password => change({password})}
    />
  )
}

function SetPasswordButton({userId}: {userId: string}) {
  const {t} = useTexts()
  const page = usePage()
  return (
    <Button
      isWide
      look="tinted"
      icon={lockIcon}
      label={t('Set a new password')}
      onPress={() => openSheet(page, close => <NewPasswordDialog userId={userId} onClose={close} />)}
    />
  )
}

function NewPasswordDialog({userId, onClose}: {userId: string; onClose: () => void}) {
  const {t} = useTexts()
  const roles = useHolder(RolesBloc)
  const isOwn = useSession().user?.id === userId
  const form = useForm(['new-password', undefined], {password: ''})
  const {password} = form.fields
  const saveNew = async () => {
    const typed = password.trim()
    if (typed.length < shortestPassword) {
      return showAppSnackbar(t('Password must be at least 8 characters long'), 'warning')
    }
    await roles.changeUserPassword(userId, typed)
    showAppSnackbar(t('Password changed successfully'), 'success')
    onClose()
  }
  return (
    <FormSheet form={form} title={t('Set a new password')} onSave={saveNew} onCancel={onClose}>
      <PasswordField
        label={t('New Password')}
        icon={lockIcon}
        autoFocus
        value={password}
        onChange={password => form.change({password})}
      />
      {isOwn ? null : <Text tone="muted">{t('password.endsSessions')}</Text>}
    </FormSheet>
  )
}
