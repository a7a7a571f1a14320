import {useEffect} from 'react'
import {View} from 'react-native'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {Screen} from '#/components/Screen'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {SessionBloc} from '#/session/SessionBloc'
import type {Membership} from '#/session/SessionState'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'

/** Stands alone while the program goes from one school to another. */
export function SwitchSchoolScreen({extra: membership}: ScreenProps<Membership>) {
  const {t} = useTexts()
  useEffect(() => {
    switchSchool(membership)
    return service(Router).interceptBack(() => {})
  }, [membership])
  return (
    <Screen>
      <View
        role="status"
        style={{flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.larger}}
      >
        <Spinner size={40} />
        <View style={{height: 24}} />
        <Text weight="bold">{t('Switching school…')}</Text>
        <View style={{height: 8}} />
        <Text tone="muted" align="center">
          {membership.school?.name}
        </Text>
      </View>
    </Screen>
  )
}

async function switchSchool(membership: Membership): Promise<void> {
  try {
    await service(SessionBloc).switchMembership(membership)
  } catch (error) {
    showAppSnackbar(userFacingErrorText(error), 'error')
  }
  // From there it leads on to the home of the role, in whichever school that now is.
  service(Router).restart('/login')
}
