import {useEffect} from 'react'
import {View} from 'react-native'
import {CountButton} from '#/components/CountButton'
import type {IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {SchoolLogo} from '#/features/home/SchoolLogo'
import {fetchDrawerWidget, showDrawerWidget} from '#/features/home/showDrawerWidget'
import {bellIcon} from '#/icons/bellIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {type BadgeCounts, BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import {useBadgeCount} from '#/school/notifications/useBadgeCount'
import {activeMembershipOf, isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

/** The school's name and the numbers of new things, above every tab. */
export function HomeTopBar() {
  const {t} = useTexts()
  const colors = useColors()
  const {top} = useSafeAreaInsets()
  const page = usePage()
  const isLarge = useIsTextLarge()
  const school = activeMembershipOf(useSession())?.school
  useEffect(() => void fetchDrawerWidget(), [])
  return (
    <View
      role="banner"
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.small,
        paddingTop: top + space.small,
        paddingBottom: space.small,
        paddingHorizontal: space.large,
        borderBottomWidth: 1,
        borderColor: colors.strongOutline,
        backgroundColor: colors.surface,
      }}
    >
      <Pressable
        label={t('Menu')}
        onPress={() => showDrawerWidget(page)}
        style={{borderRadius: corners.round}}
      >
        <SchoolLogo fileId={school?.logo_file_id} size={44} />
      </Pressable>
      <Text
        role="heading"
        aria-level={1}
        variant="subtitle"
        weight="bold"
        // Two schools of one owner differ at the end of their names.
        size={isLarge ? 14 : undefined}
        numberOfLines={2}
        grow
      >
        {school?.name ?? t('Sudrin')}
      </Text>
      <HeaderEntryButton
        icon={megaphoneSimpleIcon}
        label="ann.title"
        counts="announcements_unread"
        page="announcements"
      />
      <HeaderEntryButton
        icon={bellIcon}
        label="notif.alerts.title"
        counts="alerts_unread"
        page="notifications"
      />
    </View>
  )
}

interface HeaderEntryButtonProps {
  icon: IconShape
  label: TextKey
  counts: keyof BadgeCounts
  /** Teachers and supervisors each have a page of their own. */
  page: 'announcements' | 'notifications'
}

function HeaderEntryButton({icon, label, counts, page}: HeaderEntryButtonProps) {
  const {t} = useTexts()
  const colors = useColors()
  const count = useBadgeCount(counts)
  const home = isCurrentUserTeacher(useSession()) ? 'teacher' : 'supervisor'
  const open = async () => {
    await service(Router).push(`/${home}/${page}`)
    void service(BadgeCountsCubit).refresh()
  }
  return (
    <CountButton icon={icon} label={t(label)} count={count} ground={colors.mutedSurface} onPress={open} />
  )
}
