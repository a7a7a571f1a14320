import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {useSightInRow} from '#/components/PillRow'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {caretDownIcon} from '#/icons/caretDownIcon'
import {plusIcon} from '#/icons/plusIcon'
import {xIcon} from '#/icons/xIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, faded, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface FilterPillProps {
  label: string
  isSelected: boolean
  onPress: () => void
  isDisabled?: boolean
  /** Fills the pill once it is selected: for filters that stand for something good or bad. */
  color?: string | undefined
  icon?: IconShape
  /** The pill opens a list to choose from, and shows an arrow. */
  opensList?: boolean
  /** What a press adds, for a screen reader, where the label names the choices so far. */
  adding?: string | undefined
  /** Takes the filter away; a cross then stands in the place of other signs. */
  onClear?: (() => void) | undefined
}

/** One filter above a list, or one of a form's choices. */
export function FilterPill({
  label,
  isSelected,
  onPress,
  isDisabled = false,
  color,
  icon,
  opensList = false,
  adding,
  onClear,
}: FilterPillProps) {
  const {t} = useTexts()
  const colors = useColors()
  const content = isSelected ? colors.onFill : colors.asText(colors.mutedText)
  const trailingIcon = opensList ? caretDownIcon : adding ? plusIcon : undefined
  const ground = isSelected ? colors.asFill(color ?? colors.brand) : colors.track
  return (
    <View
      ref={useSightInRow(isSelected)}
      style={{
        flexDirection: 'row',
        maxWidth: '100%',
        borderRadius: corners.round,
        backgroundColor: ground,
        opacity: isDisabled ? faded : 1,
      }}
    >
      <Pressable
        {...(adding ? {label: `${label}: ${adding}`} : {isChosen: isSelected})}
        disabled={isDisabled}
        onPress={onPress}
        hitSlop={4}
        style={{
          flexDirection: 'row',
          flexShrink: 1,
          alignItems: 'center',
          gap: space.tiny,
          minHeight: 40,
          paddingStart: space.large,
          paddingEnd: onClear ? space.tiny : space.large,
          borderRadius: corners.round,
        }}
      >
        {icon ? <Icon icon={icon} size={14} color={content} /> : null}
        <View style={{flexShrink: 1}}>
          <Text variant="label" color={content}>
            {label}
          </Text>
        </View>
        {trailingIcon && !onClear ? <Icon icon={trailingIcon} size={16} color={content} /> : null}
      </Pressable>
      {onClear ? (
        <Pressable
          label={`${t('Clear')}: ${label}`}
          onPress={onClear}
          hitSlop={4}
          style={{width: 36, alignItems: 'center', justifyContent: 'center', borderRadius: corners.round}}
        >
          <Icon icon={xIcon} size={14} color={content} />
        </Pressable>
      ) : null}
    </View>
  )
}
