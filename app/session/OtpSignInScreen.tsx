import {Button} from '#/components/Button'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {SignInFrame} from '#/session/SignInFrame'

export function OtpSignInScreen() {
  return (
    <SignInFrame>
      <Button label="x" onPress={() => showAppSnackbar('مرحبا', 'success')} />
    </SignInFrame>
  )
}
