import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Icon, type IconShape} from '#/components/Icon'
import {IconLine} from '#/components/IconLine'
import {IconTile} from '#/components/IconTile'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {circleIcon} from '#/icons/circleIcon'
import {withOpacity} from '#/shell/theme/contrast'
import {stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

interface OptionSheetEntry<Value> {
  readonly value: Value
  readonly icon: IconShape
  readonly title: string
  readonly subtitle?: string
}

export interface OptionSheetProps<Value> {
  title: string
  options: readonly OptionSheetEntry<Value>[]
  selected: Value
  /** Explain something about all of them. */
  footnotes?: readonly string[]
  /** A button that confirms the choice; without it, a tap does. */
  confirm?: {readonly icon: IconShape; readonly label: string}
}

/** Lets the user choose one of a few ways, each with its explanation. */
export const showOptionSheet = <Value,>(
  page: PageScope,
  sheet: OptionSheetProps<Value>,
): Promise<Value | undefined> => openSheet<Value>(page, close => <OptionSheet {...sheet} onPick={close} />)

function OptionSheet<Value>({
  title,
  options,
  selected,
  footnotes = [],
  confirm,
  onPick,
}: OptionSheetProps<Value> & {onPick: (value: Value) => void}) {
  const [chosen, setChosen] = useState(selected)
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      <Text role="heading" variant="title">
        {title}
      </Text>
      <SheetScroll isLast={!confirm} contentContainerStyle={stacked.medium}>
        {/* Where a tap is the answer, arrow keys must not choose. */}
        <View {...(confirm && {role: 'radiogroup', 'aria-label': title})} style={stacked.small}>
          {options.map(option => (
            <OptionSheetRow
              key={option.title}
              option={option}
              isSelected={option.value === chosen}
              onPress={() => (confirm ? setChosen(option.value) : onPick(option.value))}
            />
          ))}
        </View>
        {footnotes.map(text => (
          <IconLine key={text} text={text} />
        ))}
      </SheetScroll>
      {confirm ? <Button isWide {...confirm} onPress={() => onPick(chosen)} /> : null}
    </View>
  )
}

interface OptionSheetRowProps {
  option: OptionSheetEntry<unknown>
  isSelected: boolean
  onPress: () => void
}

function OptionSheetRow({option, isSelected, onPress}: OptionSheetRowProps) {
  const colors = useColors()
  return (
    <Pressable
      role="radio"
      aria-checked={isSelected}
      onPress={onPress}
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.large,
        padding: space.large,
        borderRadius: corners.larger,
        borderWidth: 1,
        borderColor: isSelected ? colors.asText(colors.brand) : colors.strongOutline,
        backgroundColor: isSelected ? withOpacity(colors.brand, 0.08) : 'transparent',
      }}
    >
      <IconTile icon={option.icon} />
      <View style={{flex: 1, gap: space.hair}}>
        <Text weight="medium">{option.title}</Text>
        {option.subtitle ? (
          <Text variant="caption" tone="muted">
            {option.subtitle}
          </Text>
        ) : null}
      </View>
      <Icon
        icon={isSelected ? checkCircleIcon : circleIcon}
        size={22}
        look={isSelected ? 'fill' : 'line'}
        color={isSelected ? colors.asText(colors.brand) : withOpacity(colors.mutedText, 0.5)}
      />
    </Pressable>
  )
}
