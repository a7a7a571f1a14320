/*
 * Lists the memberships of the signed-in person and lets them choose another school. The list and
 * the active membership come from the session, and each membership becomes one row. Pressing a row
 * other than the active one leads to requestSchoolSwitch, which either refuses because of a trip
 * or opens the page for switching. Nothing in the session is changed here.
 */
import {View} from 'react-native'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {checkIcon} from '#/icons/checkIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {activeMembershipOf, type Membership} from '#/session/SessionState'
import {TrackedTrip} from '#/session/TrackedTrip'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** The schools of someone who works for more than one. */
export function SchoolSwitchSection() {
  const {t} = useTexts()
  const colors = useColors()
  const session = useSession()
  const {memberships} = session
  // The rows are compared with this by identity, so it has to be an object from `memberships`
  // itself. A copy would mark no row as active and would let the current school be chosen again.
  const active = activeMembershipOf(session)
  // Counts different schools, not memberships: two roles at one school give a size of 1, and the
  // section is left out. Memberships without a school count together as one.
  if (new Set(memberships.map(({school}) => school?.id)).size < 2) return null
  return (
    <View
      style={{
        paddingBottom: space.small,
        marginBottom: space.small,
        borderBottomWidth: 1,
        borderColor: colors.strongOutline,
      }}
    >
      <View style={{paddingHorizontal: space.large, paddingTop: space.medium, paddingBottom: space.tiny}}>
        <Text role="heading" weight="bold">
          {t('Switch school')}
        </Text>
      </View>
      {memberships.map(membership => (
        <MembershipRow
          key={membership.user_id}
          membership={membership}
          isActive={membership === active}
          onPress={() => membership !== active && requestSchoolSwitch(membership)}
        />
      ))}
    </View>
  )
}

interface MembershipRowProps {
  membership: Membership
  isActive: boolean
  /**
   * Called for the active row too; the parent decides that nothing happens then.
   */
  onPress: () => void
}

function MembershipRow({membership, isActive, onPress}: MembershipRowProps) {
  const texts = useTexts()
  const colors = useColors()
  // One colour for both icons, passed through asText because the plain brand or muted colour is
  // not meant for direct use on the row.
  const accent = colors.asText(isActive ? colors.brand : colors.mutedText)
  return (
    <Pressable
      onPress={onPress}
      isChosen={isActive}
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.large,
        minHeight: 56,
        paddingHorizontal: space.large,
        paddingVertical: space.small,
        backgroundColor: isActive ? withOpacity(colors.brand, 0.08) : 'transparent',
      }}
    >
      <Icon icon={graduationCapIcon} color={accent} />
      <View style={{flex: 1}}>
        <Text numberOfLines={1}>{membership.school?.name ?? '—'}</Text>
        <Text variant="caption" tone="muted">
          {userRoleLabel(membership.role.toUpperCase(), texts)}
        </Text>
      </View>
      {isActive ? <Icon icon={checkIcon} size={20} color={accent} /> : null}
    </Pressable>
  )
}

/**
 * The membership travels with the navigation, so the page that opens knows which school was
 * chosen.
 */
function requestSchoolSwitch(membership: Membership): void {
  // Checked at the press and not while drawing, so a trip that began after the list was drawn
  // still counts.
  if (service(TrackedTrip).mayBeRunning) {
    showAppSnackbar(translate('End the running trip before switching'), 'warning')
  } else {
    // In place of all pages, which belong to the school that is left.
    service(Router).go('/switch-school', membership)
  }
}
