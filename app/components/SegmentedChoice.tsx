import {useState} from 'react'
import {type LayoutChangeEvent, View} from 'react-native'
import {CountBadge, nameWithCount} from '#/components/BadgeIcon'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {useIsTextLarge} from '#/components/screenSize'
import {type SegmentLayout, segmentLabelSize, segmentLayout, wouldCutLabels} from '#/components/segmentLayout'
import {Text} from '#/components/Text'
import {transition} from '#/components/transition'
import {columns} from '#/shell/theme/layouts'
import {corners, faded, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {equalValues} from '#/state/equalValues'

interface SegmentedChoiceOption<Value> {
  readonly value: Value
  readonly label: string
  readonly icon?: IconShape
  /** How many new things there are under this option. */
  readonly count?: number
}

interface SegmentedChoiceProps<Value> {
  options: readonly SegmentedChoiceOption<Value>[]
  value: Value
  onChange: (value: Value) => void
  /** The choice's name for a screen reader. */
  label: string
  /** Cuts labels short rather than breaking the track into pills. */
  keepSegmented?: boolean
  isDisabled?: boolean
}

/** A choice among a handful: one track while the labels fit, pills on several lines when they do not. */
export function SegmentedChoice<const Value>({
  options,
  value,
  onChange,
  label,
  keepSegmented = false,
  isDisabled = false,
}: SegmentedChoiceProps<Value>) {
  const colors = useColors()
  const [room, setRoom] = useState(Number.POSITIVE_INFINITY)
  const [labels, setLabels] = useState(0)
  const icons = options.filter(option => option.icon).length
  const measures = {room, labels, options: options.length, icons}
  // In large letters all terms would be cut to the same few.
  const isTooNarrow = useIsTextLarge() && wouldCutLabels(measures)
  const layout = segmentLayout({...measures, keepSegmented: keepSegmented && !isTooNarrow})
  return (
    <View role="radiogroup" aria-label={label} onLayout={widthTo(setRoom)}>
      {/* Measures the labels. This view may be wider than the page, which must not scroll sideways. */}
      <View
        aria-hidden
        style={{position: 'absolute', width: '100%', height: 1, opacity: 0, overflow: 'hidden'}}
      >
        <View style={{position: 'absolute', flexDirection: 'row'}} onLayout={widthTo(setLabels)}>
          {options.map(option => (
            <View key={option.label} style={columns.tight}>
              <Text variant="label" weight="bold" numberOfLines={1} isRoomFixed>
                {option.label}
              </Text>
              <CountBadge count={option.count} />
            </View>
          ))}
        </View>
      </View>
      <View
        style={
          layout === 'pills'
            ? {flexDirection: 'row', flexWrap: 'wrap', gap: space.small}
            : {
                flexDirection: 'row',
                padding: space.tiny,
                borderRadius: corners.round,
                backgroundColor: colors.track,
              }
        }
      >
        {options.map(option => (
          <Segment
            key={option.label}
            option={option}
            isSelected={equalValues(option.value, value)}
            isDisabled={isDisabled}
            layout={layout}
            size={layout === 'icons' ? segmentLabelSize(measures) : undefined}
            onPress={() => onChange(option.value)}
          />
        ))}
      </View>
    </View>
  )
}

const widthTo = (set: (width: number) => void) => (event: LayoutChangeEvent) =>
  set(event.nativeEvent.layout.width)

/** Where all labels of a track fit, none is cut: a longer one takes more of the track. */
const widthByLabel = {flexGrow: 1, flexShrink: 1, minWidth: 0, paddingHorizontal: space.tiny} as const

interface SegmentProps {
  option: SegmentedChoiceOption<unknown>
  isSelected: boolean
  isDisabled: boolean
  layout: SegmentLayout
  size: number | undefined
  onPress: () => void
}

function Segment({option, isSelected, isDisabled, layout, size, onPress}: SegmentProps) {
  const colors = useColors()
  const isPill = layout === 'pills'
  const content = isSelected ? colors.onFill : colors.asText(colors.mutedText)
  const rest = isPill ? colors.track : 'transparent'
  return (
    <Pressable
      role="radio"
      label={nameWithCount(option.label, option.count ?? 0)}
      aria-checked={isSelected}
      disabled={isDisabled}
      onPress={onPress}
      hitSlop={4}
      style={[
        {
          minHeight: 40,
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'center',
          gap: space.small,
          borderRadius: corners.round,
          backgroundColor: isSelected ? colors.asFill(colors.brand) : rest,
        },
        isPill ? {maxWidth: '100%', paddingHorizontal: space.large} : widthByLabel,
        isDisabled && {opacity: faded},
        transition('background-color', 220),
      ]}
    >
      {option.icon && layout !== 'labels' ? <Icon icon={option.icon} size={18} color={content} /> : null}
      <View style={{flexShrink: 1}}>
        <Text
          variant="label"
          size={size}
          weight={isSelected ? 'bold' : 'medium'}
          color={content}
          align="center"
          numberOfLines={1}
          isRoomFixed={!isPill}
        >
          {option.label}
        </Text>
      </View>
      <CountBadge count={option.count} />
    </Pressable>
  )
}
