import {useState} from 'react'
import {TextInput, View} from 'react-native'
import {Text} from '#/components/Text'
import {transition} from '#/components/transition'
import {endOnEnter} from '#/platform/enter-key'
import {editedDigits} from '#/session/phone'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

const length = 6

interface OneTimeCodeFieldProps {
  value: string
  onChange: (code: string) => void
  isEnabled: boolean
  /** Called once when the last digit is there, whether typed, pasted or filled in by the device. */
  onCompleted: (code: string) => void
}

/** The code that came by message, a cell for each digit. */
export function OneTimeCodeField({value, onChange, isEnabled, onCompleted}: OneTimeCodeFieldProps) {
  const {t} = useTexts()
  const [isFocused, setIsFocused] = useState(false)
  const change = (text: string) => {
    const code = editedDigits(value, text, length)
    if (code === undefined) return
    onChange(code)
    if (code.length === length && code !== value) onCompleted(code)
  }
  return (
    <View>
      <View aria-hidden style={[columns.small, {direction: 'ltr', justifyContent: 'center'}]}>
        {Array.from({length}, (_, index) => (
          <OneTimeCodeCell
            // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
            key={index}
            digit={value[index]}
            isActive={isFocused && index === value.length}
            isEnabled={isEnabled}
          />
        ))}
      </View>
      <TextInput
        aria-label={t('Enter the 6-digit code')}
        value={value}
        onChangeText={change}
        {...endOnEnter}
        editable={isEnabled}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        // Phones offer the code that has come only to a field that is being typed in.
        autoFocus
        inputMode="numeric"
        autoComplete="one-time-code"
        caretHidden
        // The field lies unseen over the cells, so that a tap, a long press to paste and the device's suggestion reach
        // it; phones give no touches to a wholly transparent view. Its digits are squeezed to one side: wherever it is
        // tapped, typing goes on behind the last one.
        style={[
          {position: 'absolute', inset: 0, opacity: 0.02, color: 'transparent'},
          {fontSize: 16, letterSpacing: -8, textAlign: 'left'},
          {outlineStyle: 'none'} as object,
        ]}
      />
    </View>
  )
}

interface OneTimeCodeCellProps {
  digit: string | undefined
  isActive: boolean
  isEnabled: boolean
}

function OneTimeCodeCell({digit, isActive, isEnabled}: OneTimeCodeCellProps) {
  const colors = useColors()
  return (
    <View
      style={[
        {
          flex: 1,
          minWidth: 28,
          maxWidth: 44,
          height: 56,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: corners.medium,
          borderWidth: 2,
          borderColor: isActive ? colors.asText(colors.brand) : colors.fieldLine,
          backgroundColor: colors.surface,
          opacity: isEnabled ? 1 : 0.5,
        },
        transition('border-color, opacity', 150),
      ]}
    >
      <Text variant="headline">{digit}</Text>
    </View>
  )
}
