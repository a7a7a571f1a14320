import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {useNameInRow} from '#/components/rowName'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import type {TripAction} from '#/features/fleet/tripActionOf'
import {broadcastIcon} from '#/icons/broadcastIcon'
import {houseIcon} from '#/icons/houseIcon'
import {sunIcon} from '#/icons/sunIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, faded, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface TripStartFollowButtonProps extends TripAction {
  isReturn: boolean
  onPress: () => void
}

const amber = {
  light: {ground: '#FFE9D1', text: '#A84F00'},
  dark: {ground: '#4A2C0A', text: '#FFC27A'},
}

/** Opens a ride that runs or can be started; the way home has a colour of its own. */
export function TripStartFollowButton({kind, label, isReturn, onPress}: TripStartFollowButtonProps) {
  const {t} = useTexts()
  const colors = useColors()
  const isLarge = useIsTextLarge()
  const name = useNameInRow(t(label))
  const look = isReturn
    ? amber[colors.brightness]
    : {ground: colors.asFill(colors.brand), text: colors.onFill}
  const icon = kind === 'follow' ? broadcastIcon : isReturn ? houseIcon : sunIcon
  return (
    <Pressable
      label={name}
      disabled={kind === 'off'}
      onPress={onPress}
      style={{
        flex: 1,
        minHeight: 48,
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'center',
        gap: space.tiny,
        paddingHorizontal: space.tiny,
        paddingVertical: space.tight,
        borderRadius: corners.large,
        backgroundColor: look.ground,
        opacity: kind === 'off' ? faded : 1,
      }}
    >
      {/* Beside large words the icon would touch the edge. */}
      {kind === 'off' || isLarge ? null : <Icon icon={icon} size={18} color={look.text} />}
      <View style={{flexShrink: 1}}>
        <Text weight="bold" color={look.text} align="center">
          {t(label)}
        </Text>
      </View>
    </Pressable>
  )
}
