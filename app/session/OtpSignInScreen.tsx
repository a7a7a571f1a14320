import {useEffect, useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {OneTimeCodeField} from '#/components/OneTimeCodeField'
import {PhoneField} from '#/components/PhoneField'
import {Motion} from '#/platform/motion'
import {AccountStateNotice} from '#/session/AccountStateNotice'
import {failureCodeOf} from '#/session/AppException'
import {OtpLoginCubit} from '#/session/OtpLoginCubit'
import {isValidPhone, normalizePhoneDigits} from '#/session/phone'
import {SessionBloc} from '#/session/SessionBloc'
import {SignInFrame} from '#/session/SignInFrame'
import {SignInHeading} from '#/session/SignInHeading'
import {SignInWaitNotice} from '#/session/SignInWaitNotice'
import {useAccountNotice} from '#/session/useAccountNotice'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {useSecondsUntil} from '#/session/useSecondsUntil'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState} from '#/state/useHolder'

/** The usual way in: a phone number, and the code that is sent to it. */
export function OtpSignInScreen() {
  const login = useHolder(OtpLoginCubit)
  const {step, phone, limitMessage} = useHolderState(login)
  const [notice, clearNotice] = useAccountNotice()

  const sendCode = async (phone: string) => {
    clearNotice()
    try {
      if (await login.requestCode(phone)) showAppSnackbar(translate('Verification code sent'), 'success')
    } catch (error) {
      showAppSnackbar(userFacingErrorText(error), 'error')
    }
  }

  return (
    <SignInFrame>
      {/* Only a step that takes another one's place fades in. */}
      <Motion key={step} shown enter={phone ? 250 : 0} leave={250} style={{gap: 16}}>
        {step === 'phone' ? <PhoneStep onSend={sendCode} /> : <CodeStep onResend={sendCode} />}
        <AccountStateNotice notice={notice} />
        {limitMessage ? <SignInWaitNotice text={limitMessage} /> : null}
      </Motion>
    </SignInFrame>
  )
}

function PhoneStep({onSend}: {onSend: (phone: string) => void}) {
  const {t} = useTexts()
  const {phone: sentTo, isSending} = useHolderState(useHolder(OtpLoginCubit))
  const [phone, setPhone] = useState(sentTo)
  const [error, setError] = useState<string>()
  const send = () => {
    const problem = isValidPhone(phone)
    setError(problem)
    if (!problem) onSend(normalizePhoneDigits(phone))
  }
  return (
    <>
      <SignInHeading
        title={t('Sign in with your phone')}
        subtitle={t('We will send a verification code to your phone')}
      />
      <PhoneField
        label={t('Phone number')}
        value={phone}
        onChange={setPhone}
        error={error}
        isDisabled={isSending}
        onSubmit={send}
      />
      <Button isWide label={t('Send code')} isBusy={isSending} onPress={send} />
      <Button
        look="plain"
        label={t('Sign in with password')}
        onPress={() => service(Router).push('/login-password')}
      />
    </>
  )
}

function CodeStep({onResend}: {onResend: (phone: string) => void}) {
  const {t} = useTexts()
  const login = useHolder(OtpLoginCubit)
  const {phone, isSending, resendAt, codeBlocked} = useHolderState(login)
  const secondsLeft = useSecondsUntil(resendAt)
  const session = service(SessionBloc)
  const isSigningIn = useHolderState(session).status === 'loading'
  const [code, setCode] = useState('')
  useEffect(() => service(Router).interceptBack(() => login.backToPhone()), [login])

  const verify = async (code: string) => {
    if (code.length < 6) return showAppSnackbar(t('Enter the 6-digit code'), 'error')
    try {
      await session.signInWithOtp(phone, code)
    } catch (error) {
      const reason = failureCodeOf(error)
      login.onVerifyFailure(reason)
      if (reason === 'OTP_INVALID') setCode('')
      showAppSnackbar(userFacingErrorText(error), 'error')
    }
  }
  const resend = () => {
    setCode('')
    onResend(phone)
  }
  return (
    <>
      <SignInHeading
        title={t('Enter the verification code')}
        // The number keeps its own direction within Arabic text.
        subtitle={t('A 6-digit code was sent to {phone}', {phone: `\u2066${phone}\u2069`})}
      />
      <OneTimeCodeField
        value={code}
        onChange={setCode}
        isEnabled={!isSigningIn && !codeBlocked}
        onCompleted={verify}
      />
      <Button
        isWide
        label={t('Verify and sign in')}
        isBusy={isSigningIn}
        isDisabled={codeBlocked}
        onPress={() => verify(code)}
      />
      <View style={{flexDirection: 'row', justifyContent: 'space-between', flexWrap: 'wrap'}}>
        <Button look="plain" label={t('Change phone number')} onPress={() => login.backToPhone()} />
        <Button
          look="plain"
          label={secondsLeft > 0 ? t('Resend in {seconds}s', {seconds: secondsLeft}) : t('Resend code')}
          isDisabled={secondsLeft > 0 || isSending}
          onPress={resend}
        />
      </View>
    </>
  )
}
