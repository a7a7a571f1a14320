/*
 * Draws the menu: a header with the signed-in user, a scrolling list of entries and, fixed below
 * it, the logout. Entries that lead to a page go through goTo and those that open a web page or a
 * mail through openLink; both close the menu by the owner's onClose. Theme and language open a
 * chooser on the present page instead and leave the menu as it is. The present theme comes from
 * its shared holder, the user from the session, and the logout entry watches the session's status
 * by itself.
 */
import {ScrollView, View, type ViewStyle} from 'react-native'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {Icon, type IconShape} from '#/components/Icon'
import {openExternalLink} from '#/components/openExternalLink'
import {Pressable} from '#/components/Pressable'
import {RowText} from '#/components/RowText'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {showLanguageChooser, showThemeChooser, themeModes} from '#/features/home/choosers'
import {UserPhoto} from '#/features/home/UserPhoto'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {downloadSimpleIcon} from '#/icons/downloadSimpleIcon'
import {envelopeSimpleIcon} from '#/icons/envelopeSimpleIcon'
import {scrollIcon} from '#/icons/scrollIcon'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {signOutIcon} from '#/icons/signOutIcon'
import {translateIcon} from '#/icons/translateIcon'
import {userIcon} from '#/icons/userIcon'
import {breakingAtSign} from '#/platform/address-break'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {confirmLogout} from '#/session/confirmLogout'
import {fullNameOf} from '#/session/fullNameOf'
import {SchoolSwitchSection} from '#/session/SchoolSwitchSection'
import {SessionBloc} from '#/session/SessionBloc'
import {useSession} from '#/session/useSession'
import type {PlainLocation} from '#/shell/router/Pages'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {ThemeModeCubit} from '#/shell/theme/ThemeModeCubit'
import {useColors} from '#/shell/theme/useColors'
import {privacyPageAddress, termsPageAddress} from '#/shell/websitePages'
import {useHolderState, usePage} from '#/state/useHolder'

/** The menu with the signed-in person's name and settings. */
export function DrawerWidget({onClose}: {onClose: () => void}) {
  const {t, language} = useTexts()
  const page = usePage()
  const insets = useSafeAreaInsets()
  const {mode} = useHolderState(service(ThemeModeCubit))
  const theme = themeModes[mode]
  // Gives back a handler, so that calling it while drawing does not navigate yet. The menu is told
  // to close before the new page is pushed.
  const goTo = (path: PlainLocation) => () => {
    onClose()
    void service(Router).push(path)
  }
  // The other way round than goTo: the menu closes only after the attempt to open the link has
  // ended, and stays open if that attempt throws.
  const openLink = (link: string) => async () => {
    await openExternalLink(link)
    onClose()
  }
  return (
    <View
      role="navigation"
      aria-label={t('Menu')}
      style={{flex: 1, paddingBottom: insets.bottom + space.small}}
    >
      <MenuHeader onPress={goTo('/profile')} />
      <ScrollView style={{flex: 1}} contentContainerStyle={{paddingVertical: space.small}}>
        <SchoolSwitchSection />
        <MenuEntry icon={userIcon} label={t('Profile')} onPress={goTo('/profile')} />
        <MenuEntry
          icon={bellRingingIcon}
          label={t('Notification Settings')}
          onPress={goTo('/notifications/settings')}
        />
        <MenuEntry icon={downloadSimpleIcon} label={t('dl.title')} onPress={goTo('/downloads')} />
        <MenuEntry
          icon={theme.icon}
          label={t('Theme')}
          value={t(theme.title)}
          onPress={() => showThemeChooser(page)}
        />
        <MenuEntry
          icon={translateIcon}
          label={t('Language')}
          value={t(language === 'ar' ? 'Arabic' : 'English')}
          onPress={() => showLanguageChooser(page)}
        />
        <Divider />
        <MenuEntry
          icon={shieldCheckIcon}
          label={t('about.privacy')}
          onPress={openLink(privacyPageAddress(language))}
        />
        <MenuEntry
          icon={scrollIcon}
          label={t('about.terms')}
          onPress={openLink(termsPageAddress(language))}
        />
        <MenuEntry
          icon={envelopeSimpleIcon}
          label={t('about.contact')}
          detail={settings.supportEmail}
          onPress={openLink(`mailto:${settings.supportEmail}`)}
        />
      </ScrollView>
      <Divider />
      <LogoutEntry />
    </View>
  )
}

/**
 * Draws nothing while the session has no user. That check stands below the hooks, as React needs
 * them called in the same order on each drawing. The top inset is added to the padding here, so
 * the coloured area reaches up behind the status bar.
 */
function MenuHeader({onPress}: {onPress: () => void}) {
  const texts = useTexts()
  const colors = useColors()
  const {top} = useSafeAreaInsets()
  const {user} = useSession()
  if (!user) return null
  const role = userRoleLabel(user.role, texts)
  const name = fullNameOf(user)
  // The role stands in where the full name is empty, both here and in the visible title. Missing
  // parts are dropped from the label, so a user without an e-mail address is read as name and
  // "Profile", with no stray comma.
  return (
    <Pressable
      label={[name || role, user.email, texts.t('Profile')].filter(Boolean).join(', ')}
      onPress={onPress}
      style={{
        gap: space.medium,
        padding: space.large,
        paddingTop: top + space.larger,
        backgroundColor: colors.asFill(colors.brand),
      }}
    >
      <UserPhoto user={user} size={64} />
      <View>
        <Text variant="title" tone="onFill" numberOfLines={1}>
          {name || role}
        </Text>
        {user.email ? (
          <Text variant="label" weight="regular" tone="onFill" numberOfLines={1}>
            {user.email}
          </Text>
        ) : null}
      </View>
    </Pressable>
  )
}

interface MenuEntryProps {
  icon: IconShape
  label: string
  /** The present value of the setting. */
  value?: string
  /**
   * A second, smaller line under the label. It passes through breakingAtSign, as the entry for
   * contact puts an e-mail address here, which may be too long for one line.
   */
  detail?: string
  onPress: () => void
}

/**
 * The value stands at the end of the row and the detail below the label; an undefined or empty one
 * takes up no element.
 */
function MenuEntry({icon, label, value, detail, onPress}: MenuEntryProps) {
  const colors = useColors()
  return (
    <Pressable onPress={onPress} style={entryLook}>
      <Icon icon={icon} size={22} color={colors.asText(colors.mutedText)} />
      <RowText
        end={
          value ? (
            <Text variant="label" tone="accent">
              {value}
            </Text>
          ) : null
        }
      >
        <Text>{label}</Text>
        {detail ? (
          <Text variant="caption" tone="muted">
            {breakingAtSign(detail)}
          </Text>
        ) : null}
      </RowText>
    </Pressable>
  )
}

/**
 * Shared by the menu entries and the logout, so that their icons and texts line up. The height is
 * a minimum: a row with a detail or large text can grow beyond 52.
 */
const entryLook: ViewStyle = {
  minHeight: 52,
  flexDirection: 'row',
  alignItems: 'center',
  gap: space.large,
  paddingHorizontal: space.large,
  paddingVertical: space.tiny,
}

/**
 * A view of height 1, not a border, so its margins keep the same distance to the entries above and
 * below.
 */
function Divider() {
  const {strongOutline} = useColors()
  return <View style={{height: 1, marginVertical: space.small, backgroundColor: strongOutline}} />
}

/**
 * Sits outside the scrolling list, so it stays in view however long the menu is. Pressing it goes
 * through confirmLogout and does not sign out directly.
 */
function LogoutEntry() {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  // Narrowed to a yes or no, as the rest of the session state does not matter here. While signing
  // out, the entry is disabled, so a second press cannot start another logout, and the spinner
  // shows.
  const isBusy = useHolderState(service(SessionBloc), ({status}) => status === 'signingOut')
  return (
    <Pressable onPress={() => confirmLogout(page, {onlyForLoss: true})} disabled={isBusy} style={entryLook}>
      <Icon icon={signOutIcon} size={22} color={colors.asText(colors.error)} directional />
      <Text tone="error" grow>
        {t('Logout')}
      </Text>
      {isBusy ? <Spinner size={18} color={colors.asText(colors.error)} /> : null}
    </Pressable>
  )
}
