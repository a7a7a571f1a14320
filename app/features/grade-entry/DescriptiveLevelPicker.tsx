import {View} from 'react-native'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {transition} from '#/components/transition'
import {parseLevelColor} from '#/school/scales/parseLevelColor'
import type {DescriptiveScaleLevelItem} from '#/school/scales/records'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface DescriptiveLevelPickerProps {
  /** The student's name, for a screen reader. */
  label: string
  levels: readonly DescriptiveScaleLevelItem[]
  value: string
  isReadOnly: boolean
  /** Empty when the level is taken away by a second tap. */
  onChange: (levelId: string) => void
}

/** The levels of a mark in words. */
export function DescriptiveLevelPicker({
  label,
  levels,
  value,
  isReadOnly,
  onChange,
}: DescriptiveLevelPickerProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View role="radiogroup" aria-label={label} style={wrapped.tight}>
      {levels.map(({id, label, color, is_passing}) => {
        const isChosen = id === value
        const line = is_passing ? colors.strongOutline : withOpacity(colors.error, isChosen ? 0.9 : 0.45)
        return (
          <Pressable
            key={id}
            role="radio"
            aria-checked={isChosen}
            disabled={isReadOnly}
            onPress={() => onChange(isChosen ? '' : id)}
            style={[
              {
                minHeight: 44,
                justifyContent: 'center',
                paddingHorizontal: space.medium,
                borderRadius: corners.medium,
                borderWidth: 1,
                borderColor: line,
                backgroundColor: isChosen
                  ? colors.asFill(parseLevelColor(color, colors.brand))
                  : 'transparent',
              },
              transition('background-color', 200),
            ]}
          >
            <Text size={13} weight={isChosen ? 'bold' : 'medium'} tone={isChosen ? 'onFill' : 'text'}>
              {is_passing ? label : `${label} (${t('Failing')})`}
            </Text>
          </Pressable>
        )
      })}
    </View>
  )
}
