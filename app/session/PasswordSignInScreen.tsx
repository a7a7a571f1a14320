import {useState} from 'react'
import {Button} from '#/components/Button'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {PasswordField} from '#/components/PasswordField'
import {TextField} from '#/components/TextField'
import {lockIcon} from '#/icons/lockIcon'
import {userIcon} from '#/icons/userIcon'
import {AccountStateNotice} from '#/session/AccountStateNotice'
import {SessionBloc} from '#/session/SessionBloc'
import {SignInFrame} from '#/session/SignInFrame'
import {SignInHeading} from '#/session/SignInHeading'
import {useAccountNotice} from '#/session/useAccountNotice'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolderState} from '#/state/useHolder'

export function PasswordSignInScreen() {
  const {t} = useTexts()
  const session = service(SessionBloc)
  const isSigningIn = useHolderState(session).status === 'loading'
  const [notice, clearNotice] = useAccountNotice()
  const [identifier, setIdentifier] = useState('')
  const [password, setPassword] = useState('')

  const submit = async () => {
    if (!identifier.trim()) return showFieldRequiredWarning(t('Email or phone number'))
    if (!password) return showFieldRequiredWarning(t('Password'))
    clearNotice()
    try {
      await session.signIn(identifier.trim(), password)
    } catch (error) {
      showAppSnackbar(userFacingErrorText(error), 'error')
    }
  }
  return (
    <SignInFrame>
      <SignInHeading title={t('Sign in')} subtitle={t('Sign in to continue')} />
      <AccountStateNotice notice={notice} />
      <TextField
        label={t('Email or phone number')}
        hint={t('Email or phone')}
        icon={userIcon}
        value={identifier}
        onChange={setIdentifier}
        inputMode="email"
        autoComplete="username"
        autoCapitalize="none"
        enterKeyHint="next"
        testID="login-email"
      />
      <PasswordField
        label={t('Password')}
        hint={t('Password')}
        icon={lockIcon}
        value={password}
        onChange={setPassword}
        autoComplete="current-password"
        autoCapitalize="none"
        enterKeyHint="done"
        onSubmit={submit}
        testID="login-password"
      />
      <Button isWide label={t('Sign in')} isBusy={isSigningIn} onPress={submit} />
      <Button
        look="plain"
        label={t('Sign in with an SMS code')}
        onPress={() => service(Router).go('/login')}
      />
    </SignInFrame>
  )
}
