/*
 * Draws the second step of signing in by phone, where the code is typed, sent again or given up
 * for another number. The phone number, the block on a used-up code and the time of the next
 * resend come from the OtpLoginCubit that the sign-in screen uses too, while the busy state comes
 * from SessionBloc. A typed code goes to the session, and a failure goes back to the cubit, which
 * decides whether the code is finished. Only the digits are kept here.
 */
import {type ReactNode, useEffect, useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {dismissFailure, showAppSnackbar} from '#/components/floating/snackbar'
import {OneTimeCodeField} from '#/components/OneTimeCodeField'
import {failureCodeOf} from '#/session/AppException'
import {OtpLoginCubit} from '#/session/OtpLoginCubit'
import {SessionBloc} from '#/session/SessionBloc'
import {SignInHeading} from '#/session/SignInHeading'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {useSecondsUntil} from '#/session/useSecondsUntil'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState} from '#/state/useHolder'

interface OtpCodeStepProps {
  notices: ReactNode
  onResend: (phone: string) => void
}

/** Takes the code that has come to the phone. */
export function OtpCodeStep({notices, onResend}: OtpCodeStepProps) {
  const {t} = useTexts()
  const login = useHolder(OtpLoginCubit)
  const {phone, isSending, resendAt, codeBlocked} = useHolderState(login)
  // An absolute time in milliseconds: with a resend_after of 30 it lies 30,000 ms after the
  // answer. The resend button stays disabled until the count reaches 0 and nothing is being sent.
  const secondsLeft = useSecondsUntil(resendAt)
  const session = service(SessionBloc)
  const isSigningIn = useHolderState(session).status === 'loading'
  const [code, setCode] = useState('')
  // Going back returns to the phone number instead of leaving the page. The arrow has no braces,
  // so that what interceptBack returns reaches React as the cleanup of the effect.
  useEffect(() => service(Router).interceptBack(() => login.backToPhone()), [login])

  // The parameter hides the state of the same name: the field hands over its completed code, and
  // the button passes the state.
  const verify = async (code: string) => {
    if (code.length < 6) return showAppSnackbar(t('Enter the 6-digit code'), 'error')
    dismissFailure()
    try {
      await session.signInWithOtp(phone, code)
    } catch (error) {
      const reason = failureCodeOf(error)
      // OTP_MAX_ATTEMPTS and OTP_EXPIRED set codeBlocked here, which disables the field and the
      // button until another code is requested.
      login.onVerifyFailure(reason)
      // Only a wrong code is cleared. After another failure, such as a lost connection, the digits
      // stay and can be sent again with the button.
      if (reason === 'OTP_INVALID') setCode('')
      showAppSnackbar(userFacingErrorText(error), 'error')
    }
  }
  // The digits belong to the code before, so they go first. The parent then asks for a code for
  // the same number, and its success lifts the block and sets a new waiting time.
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
      {notices}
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
