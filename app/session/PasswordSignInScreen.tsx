/*
 * Signs in with an email address or phone number and a password. The fields, and whether a sign-in
 * is running, are kept in the component itself; the session is fetched only when the form is sent.
 * Both the password field and the button lead to the same submit function, which checks the input,
 * clears old messages and then waits for the session. It does not navigate after a success.
 */
import {useState} from 'react'
import {Button} from '#/components/Button'
import {dismissFailure, showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {PasswordField} from '#/components/PasswordField'
import {TextField} from '#/components/TextField'
import {lockIcon} from '#/icons/lockIcon'
import {userIcon} from '#/icons/userIcon'
import {SignInFrame} from '#/session/SignInFrame'
import {SignInHeading} from '#/session/SignInHeading'
import {SignInNotices} from '#/session/SignInNotices'
import {useAccountNotice} from '#/session/useAccountNotice'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {fetchSession} from '#/shell/fetchSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'

export function PasswordSignInScreen() {
  const {t} = useTexts()
  const [accountEnd, clearNotice] = useAccountNotice()
  const [identifier, setIdentifier] = useState('')
  const [password, setPassword] = useState('')
  const [isSigningIn, setIsSigningIn] = useState(false)

  const submit = async () => {
    // The password field can submit as well as the button, so a second call during a running
    // sign-in ends here.
    if (isSigningIn) return
    // Spaces alone count as empty, and those around the identifier are cut off before sending. The
    // password is passed on exactly as typed, since a space may be part of it.
    if (!identifier.trim()) return showFieldRequiredWarning(t('Email or phone number'))
    if (!password) return showFieldRequiredWarning(t('Password'))
    // Comes after the checks, so an incomplete form leaves the account notice in place.
    clearNotice()
    dismissFailure()
    setIsSigningIn(true)
    try {
      // Inside the `try`, so that a failure to fetch the session is shown like a refused sign-in.
      const session = await fetchSession()
      await session.signIn(identifier.trim(), password)
    } catch (error) {
      showAppSnackbar(userFacingErrorText(error), 'error')
    }
    // Reached after success and failure alike, because the `catch` does not throw on. The early
    // returns above come before the flag is set.
    setIsSigningIn(false)
  }
  return (
    <SignInFrame>
      <SignInHeading title={t('Sign in')} subtitle={t('Sign in to continue')} />
      <SignInNotices accountEnd={accountEnd} />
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
