import {View} from 'react-native'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {transition} from '#/components/transition'
import {choiceName} from '#/platform/choice-name'
import {type MarkStatus, statusColor, statusLook} from '#/school/attendance/statusLooks'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface StatusLettersProps {
  /** The student's name, for a screen reader. */
  name: string
  value: string | undefined
  offered: readonly MarkStatus[]
  isDisabled: boolean
  onChange: (status: MarkStatus) => void
}

/** A student's status, chosen with one tap. */
export function StatusLetters({name, value, offered, isDisabled, onChange}: StatusLettersProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View role="radiogroup" aria-label={name} style={columns.tight}>
      {offered.map(status => {
        const {letter, label} = statusLook(status)!
        const isChosen = status === value
        return (
          <Pressable
            key={status}
            role="radio"
            aria-checked={isChosen}
            label={choiceName(name, t(label))}
            disabled={isDisabled}
            onPress={() => onChange(status)}
            hitSlop={3}
            style={[
              {
                width: 44,
                height: 44,
                borderRadius: corners.medium,
                alignItems: 'center',
                justifyContent: 'center',
                backgroundColor: isChosen ? colors.asFill(statusColor(status, colors)) : colors.track,
              },
              transition('background-color', 120),
            ]}
          >
            <Text weight="bold" tone={isChosen ? 'onFill' : 'muted'}>
              {t(letter)}
            </Text>
          </Pressable>
        )
      })}
    </View>
  )
}
