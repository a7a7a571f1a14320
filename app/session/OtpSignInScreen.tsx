import {type ReactNode, useState} from 'react'
import {Button} from '#/components/Button'
import {Fetched} from '#/components/Fetched'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {PhoneField} from '#/components/PhoneField'
import {Motion} from '#/platform/motion'
import {OtpLoginCubit} from '#/session/OtpLoginCubit'
import {isValidPhone, normalizePhoneDigits} from '#/session/phone'
import {SignInFrame} from '#/session/SignInFrame'
import {SignInHeading} from '#/session/SignInHeading'
import {useAccountNotice} from '#/session/useAccountNotice'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {Router} from '#/shell/router/Router'
import {fetchPart} from '#/shell/router/useLoaded'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useHolder, useHolderState} from '#/state/useHolder'

/** Few people ever see a notice: the page does not wait for their code. */
const signInNotices = async () => (await import('#/session/SignInNotices')).SignInNotices
const codeStep = async () => (await import('#/session/OtpCodeStep')).OtpCodeStep

/** The usual way in: a phone number, and the code that is sent to it. */
export function OtpSignInScreen() {
  const login = useHolder(OtpLoginCubit)
  const {step, phone, limitMessage} = useHolderState(login)
  const [accountEnd, clearNotice] = useAccountNotice()

  const sendCode = async (phone: string) => {
    clearNotice()
    // The step for the code is fetched while the code is on its way.
    fetchPart(codeStep).catch(() => {})
    try {
      if (await login.requestCode(phone)) showAppSnackbar(translate('Verification code sent'), 'success')
    } catch (error) {
      // The notice on the page says the limit already, and a message would cover the button for signing in by password.
      if (!login.state.limitMessage) showAppSnackbar(userFacingErrorText(error), 'error')
    }
  }

  const notices =
    accountEnd || limitMessage ? (
      <Fetched fetch={signInNotices}>
        {SignInNotices => <SignInNotices accountEnd={accountEnd} limitMessage={limitMessage} />}
      </Fetched>
    ) : null
  return (
    <SignInFrame>
      {/* The first step stands there at once, and only later ones fade in. */}
      <Motion key={step} shown enter={phone ? 250 : 0} leave={250} style={stacked.large}>
        {step === 'phone' ? (
          <PhoneStep notices={notices} onSend={sendCode} />
        ) : (
          <Fetched fetch={codeStep}>{CodeStep => <CodeStep notices={notices} onResend={sendCode} />}</Fetched>
        )}
      </Motion>
    </SignInFrame>
  )
}

function PhoneStep({notices, onSend}: {notices: ReactNode; onSend: (phone: string) => void}) {
  const {t, language} = useTexts()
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
        // An iPhone's field keeps the first word that it was given for the bar over its number pad.
        key={language}
        label={t('Phone number')}
        value={phone}
        onChange={setPhone}
        error={error}
        isDisabled={isSending}
        onSubmit={send}
      />
      {notices}
      <Button isWide label={t('Send code')} isBusy={isSending} onPress={send} />
      <Button
        look="plain"
        label={t('Sign in with password')}
        onPress={() => service(Router).push('/login-password')}
      />
    </>
  )
}
