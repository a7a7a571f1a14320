import {View} from 'react-native'
import {Pressable} from '#/components/Pressable'
import {transition} from '#/components/transition'
import {corners, faded} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface SwitchProps {
  /** The switch's name for a screen reader. */
  label: string
  value: boolean
  onChange: (value: boolean) => void
}

/** A switch whose name stands elsewhere. */
export function Switch({label, value, onChange}: SwitchProps) {
  return (
    <Pressable
      role="switch"
      label={label}
      aria-checked={value}
      onPress={() => onChange(!value)}
      style={{height: 44, justifyContent: 'center', borderRadius: corners.round}}
    >
      <SwitchTrack isOn={value} />
    </Pressable>
  )
}

/** A switch's look alone: the view around it takes the taps. */
export function SwitchTrack({isOn, isDisabled = false}: {isOn: boolean; isDisabled?: boolean}) {
  const colors = useColors()
  return (
    <View
      style={[
        {
          width: 48,
          height: 28,
          padding: 3,
          borderRadius: corners.round,
          backgroundColor: isOn ? colors.asFill(colors.brand) : colors.fieldLine,
          opacity: isDisabled ? faded : 1,
        },
        transition('background-color', 150),
      ]}
    >
      <View
        style={[
          {
            width: 22,
            height: 22,
            borderRadius: corners.round,
            backgroundColor: colors.onFill,
            marginStart: isOn ? 20 : 0,
          },
          transition('margin', 150),
        ]}
      />
    </View>
  )
}
