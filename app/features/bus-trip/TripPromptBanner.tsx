import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import type {StopPrompt} from '#/features/bus-trip/stopPrompts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface TripPromptBannerProps {
  prompt: StopPrompt
  /** Scrolls to the student in the message. */
  onPress?: (() => void) | undefined
}

/** The driver's next step, to be read at a glance in sunlight. */
export function TripPromptBanner({prompt: {icon, message, trailing}, onPress}: TripPromptBannerProps) {
  const colors = useColors()
  return (
    <Pressable
      onPress={onPress}
      disabled={!onPress}
      aria-live="polite"
      style={{
        minHeight: 52,
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.medium,
        paddingHorizontal: space.medium,
        paddingVertical: space.small,
        borderRadius: corners.large,
        backgroundColor: colors.asFill(colors.brand),
        boxShadow: '0 2px 8px #00000040',
      }}
    >
      <Icon icon={icon} size={28} look="fill" color={colors.onFill} />
      <Text weight="bold" tone="onFill" grow>
        {message}
      </Text>
      {trailing ? (
        // Room for the name, which may be long: no word behind it is broken.
        <View style={{maxWidth: '40%'}}>
          <Text variant="label" weight="bold" tone="onFill">
            {trailing}
          </Text>
        </View>
      ) : null}
    </Pressable>
  )
}
