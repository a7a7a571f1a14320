import {View} from 'react-native'
import {FittingText} from '#/components/FittingText'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {SwitchTrack} from '#/components/Switch'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {beside} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

export interface SwitchRowProps {
  title: string
  detail?: string
  icon?: IconShape
  value: boolean
  onChange: (value: boolean) => void
  isDisabled?: boolean
}

/** Something that is on or off; the whole row switches it. */
export function SwitchRow({title, detail, icon, value, onChange, isDisabled = false}: SwitchRowProps) {
  const colors = useColors()
  const isLarge = useIsTextLarge()
  return (
    <Pressable
      label={title}
      role="switch"
      aria-checked={value}
      disabled={isDisabled}
      onPress={() => onChange(!value)}
      style={[beside.medium, {minHeight: 44, borderRadius: corners.small}]}
    >
      {/* Long words need its room more. */}
      {icon && !isLarge ? <Icon icon={icon} size={22} color={colors.asText(colors.brand)} /> : null}
      <View style={{flex: 1, gap: space.hair}}>
        <FittingText weight="medium" text={title} size={16} room={190} />
        {detail ? (
          <Text variant="caption" tone="muted">
            {detail}
          </Text>
        ) : null}
      </View>
      <SwitchTrack isOn={value} isDisabled={isDisabled} />
    </Pressable>
  )
}
