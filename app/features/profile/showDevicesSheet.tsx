import {useWindowDimensions, View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useTimeAgo} from '#/components/format/useTimeAgo'
import {HolderList} from '#/components/HolderList'
import {IconTile} from '#/components/IconTile'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {deviceMobileIcon} from '#/icons/deviceMobileIcon'
import {signOutIcon} from '#/icons/signOutIcon'
import {lossAtLogout} from '#/session/confirmLogout'
import type {AuthSessionsMine} from '#/session/operations.generated'
import {ProfileBloc} from '#/session/ProfileBloc'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {type PageScope, useLoad, useOwnHolder, usePage} from '#/state/useHolder'

/** Shows the devices on which the account is signed in; a lost phone can be signed out here. */
export const showDevicesSheet = (page: PageScope): Promise<unknown> => openSheet(page, () => <DevicesSheet />)

function DevicesSheet() {
  const {t} = useTexts()
  const {height} = useWindowDimensions()
  const page = usePage()
  const profile = useOwnHolder(() => new ProfileBloc())
  useLoad(() => profile.loadSessions())
  const logoutAll = async () => {
    const isConfirmed = await showConfirmDialog(page, {
      title: t('profile.devices.confirmTitle'),
      message: [t('profile.devices.confirmMessage'), lossAtLogout()].filter(Boolean).join(' '),
      confirmLabel: t('Logout'),
      isDestructive: true,
    })
    if (!isConfirmed) return
    await profile.logoutAll().catch(error => showAppSnackbar(userFacingErrorText(error), 'error'))
  }
  return (
    <View style={{flexShrink: 1, height: height * 0.5, gap: space.medium}}>
      <Text role="heading" variant="title">
        {t('profile.devices.title')}
      </Text>
      <View style={{flex: 1}}>
        <HolderList
          holder={profile}
          part="sessions"
          isInSheet="aboveButtons"
          empty={{icon: deviceMobileIcon, message: t('profile.devices.none')}}
          row={session => <DeviceRow session={session} />}
        />
      </View>
      <Button
        isWide
        isDestructive
        icon={signOutIcon}
        label={t('profile.devices.logoutAll')}
        onPress={logoutAll}
      />
    </View>
  )
}

function DeviceRow({session}: {session: AuthSessionsMine}) {
  const texts = useTexts()
  const time = useTimeAgo(session.created_at)
  return (
    <SurfaceCard padding={space.medium} style={beside.medium}>
      <IconTile icon={deviceMobileIcon} />
      <View style={{flex: 1}}>
        <Text weight="medium">{session.device_name || texts.t('profile.devices.unnamed')}</Text>
        <Text variant="caption" tone="muted">
          {texts.t('profile.devices.since', {time})}
        </Text>
      </View>
    </SurfaceCard>
  )
}
