import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {showDrawerWidget} from '#/features/home/showDrawerWidget'
import {UserPhoto} from '#/features/home/UserPhoto'
import {listIcon} from '#/icons/listIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {activeMembershipOf} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

/** The user's name and photo; opens their menu. */
export function HomeUserCard() {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const session = useSession()
  const {user} = session
  if (!user) return null
  const name = fullNameOf(user) || t('Staff')
  const school = activeMembershipOf(session)?.school?.name.trim()
  return (
    <Pressable
      label={[name, school, t('Menu')].filter(Boolean).join(', ')}
      onPress={() => showDrawerWidget(page)}
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.medium,
        padding: space.large,
        borderRadius: corners.larger,
        backgroundColor: colors.asFill(colors.brand),
      }}
    >
      <UserPhoto user={user} size={52} />
      <View style={{flex: 1}}>
        <Text variant="title" tone="onFill" numberOfLines={1}>
          {name}
        </Text>
        {school ? (
          <Text variant="label" weight="regular" tone="onFill" numberOfLines={1}>
            {school}
          </Text>
        ) : null}
      </View>
      <Icon icon={listIcon} size={24} color={colors.onFill} />
    </Pressable>
  )
}
