import {View} from 'react-native'
import {isolatedText} from '#/components/format/isolatedText'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {Icon, type IconShape} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {PageScroll} from '#/components/PageScroll'
import {Screen} from '#/components/Screen'
import {Spinner} from '#/components/Spinner'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {UserPhoto} from '#/features/home/UserPhoto'
import {showDevicesSheet} from '#/features/profile/showDevicesSheet'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {circleIcon} from '#/icons/circleIcon'
import {deviceMobileIcon} from '#/icons/deviceMobileIcon'
import {envelopeSimpleIcon} from '#/icons/envelopeSimpleIcon'
import {identificationBadgeIcon} from '#/icons/identificationBadgeIcon'
import {phoneIcon} from '#/icons/phoneIcon'
import {signOutIcon} from '#/icons/signOutIcon'
import {trashIcon} from '#/icons/trashIcon'
import {userCircleIcon} from '#/icons/userCircleIcon'
import {userIcon} from '#/icons/userIcon'
import {breakingAtSign} from '#/platform/address-break'
import {confirmAccountDeletion} from '#/session/confirmAccountDeletion'
import {confirmLogout} from '#/session/confirmLogout'
import {fullNameOf} from '#/session/fullNameOf'
import {ProfileBloc} from '#/session/ProfileBloc'
import {SessionBloc} from '#/session/SessionBloc'
import type {SessionUser} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The signed-in person's own account, with the buttons for signing out and deleting it. */
export function ProfilePage() {
  const {t} = useTexts()
  const profile = useHolder(ProfileBloc)
  const {user: loaded} = useHolderState(profile)
  useLoad(() => profile.loadProfile(), [profile])
  // The session's data is there at once, and stays when the server cannot be asked.
  const {user: known} = useSession()
  const user = loaded ?? known
  return (
    <Screen title={t('Profile')}>
      <PageScroll style={{gap: space.small}}>
        {user ? <ProfileView user={user} /> : null}
        <DevicesCard />
        <LogoutCard />
        <DeleteAccountCard />
      </PageScroll>
    </Screen>
  )
}

function ProfileView({user}: {user: SessionUser}) {
  const texts = useTexts()
  const colors = useColors()
  const {t, word} = texts
  const role = userRoleLabel(user.role, texts)
  const rows = [
    [userIcon, t('First name'), user.first_name],
    [userCircleIcon, t('Last name'), user.last_name],
    [envelopeSimpleIcon, t('Email'), user.email],
    [phoneIcon, t('Phone'), user.phone && isolatedText(user.phone)],
    [identificationBadgeIcon, t('Role'), role],
    [circleIcon, t('Status'), word(user.status)],
  ] as const
  return (
    <>
      <View style={{alignItems: 'center', gap: space.small, marginBottom: space.large}}>
        <View style={{padding: 3, borderRadius: corners.round, backgroundColor: colors.brand}}>
          <UserPhoto user={user} size={96} />
        </View>
        <Text variant="headline" align="center">
          {fullNameOf(user) || '—'}
        </Text>
        <StatusChip label={role} color={colors.brand} />
      </View>
      <Text role="heading" variant="subtitle" weight="bold">
        {t('Personal Information')}
      </Text>
      {rows.map(([icon, label, value]) => (
        <ProfileInfoRow key={label} icon={icon} label={label} value={value} />
      ))}
    </>
  )
}

function ProfileInfoRow({icon, label, value}: {icon: IconShape; label: string; value: string | null}) {
  return (
    <SurfaceCard padding={space.medium} style={beside.medium}>
      <IconTile icon={icon} />
      <View style={{flex: 1}}>
        <Text variant="caption" tone="muted">
          {label}
        </Text>
        <Text weight="medium">{breakingAtSign(value || '—')}</Text>
      </View>
    </SurfaceCard>
  )
}

function DevicesCard() {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  return (
    <SurfaceCard
      padding={space.medium}
      onPress={() => showDevicesSheet(page)}
      style={{marginTop: space.large}}
    >
      <View style={beside.medium}>
        <IconTile icon={deviceMobileIcon} />
        <Text weight="medium" grow>
          {t('profile.devices.title')}
        </Text>
        <Icon icon={caretRightIcon} size={16} color={colors.asText(colors.mutedText)} directional />
      </View>
    </SurfaceCard>
  )
}

function LogoutCard() {
  const {t} = useTexts()
  const page = usePage()
  const isBusy = useHolderState(service(SessionBloc), ({status}) => status === 'signingOut')
  return (
    <WayOutCard
      icon={signOutIcon}
      title={t('Logout')}
      detail={t('profile.logout.subtitle')}
      isBusy={isBusy}
      onPress={() => confirmLogout(page)}
    />
  )
}

function DeleteAccountCard() {
  const {t} = useTexts()
  const page = usePage()
  return (
    <WayOutCard icon={trashIcon} title={t('Delete account')} onPress={() => confirmAccountDeletion(page)} />
  )
}

interface WayOutCardProps {
  icon: IconShape
  title: string
  detail?: string
  isBusy?: boolean
  onPress: () => void
}

function WayOutCard({icon, title, detail, isBusy = false, onPress}: WayOutCardProps) {
  const colors = useColors()
  return (
    <SurfaceCard padding={space.medium} onPress={isBusy ? () => {} : onPress}>
      <View style={beside.medium}>
        {isBusy ? <Spinner size={44} /> : <IconTile icon={icon} color={colors.error} />}
        <View style={{flex: 1}}>
          <Text weight="medium" tone="error">
            {title}
          </Text>
          {detail ? (
            <Text variant="caption" tone="muted">
              {detail}
            </Text>
          ) : null}
        </View>
      </View>
    </SurfaceCard>
  )
}
