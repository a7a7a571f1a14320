import {type Ref, useState} from 'react'
import {TextInput, type TextInputProps, View} from 'react-native'
import {formatScore} from '#/components/format/formatScore'
import {isolatedText} from '#/components/format/isolatedText'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {typedScore} from '#/features/grade-entry/marks'
import {keepCaret} from '#/platform/caret'
import {scoreInput} from '#/platform/score-input'
import {mostTextScale} from '#/platform/text-scale/mostTextScale'
import {markText, typedOver} from '#/platform/typed-over'
import {useTexts} from '#/shell/texts/useTexts'
import {fontDrop, fontStyle} from '#/shell/theme/fonts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface ScoreFieldProps {
  /** For a screen reader: the student's name, and the mark's problem. */
  heard: TextInputProps
  value: string
  max: number | undefined
  isLast: boolean
  hasError: boolean
  isReadOnly: boolean
  onChange: (text: string) => void
  /** Goes on to the next field. */
  onSubmit: () => void
  ref: Ref<TextInput>
}

/** A score, typed with one thumb, in any digits. A text that cannot be a score stays until it is corrected. */
export function ScoreField({
  heard,
  value,
  max,
  isLast,
  hasError,
  isReadOnly,
  onChange,
  onSubmit,
  ref,
}: ScoreFieldProps) {
  const {language} = useTexts()
  const colors = useColors()
  const textScale = useTextScale()
  const [isFocused, setIsFocused] = useState(false)
  const line = hasError ? colors.error : isFocused ? colors.brand : colors.fieldLine
  return (
    <View
      style={{
        width: 96 * Math.min(textScale, 1.4),
        minHeight: 48,
        flexDirection: 'row',
        // The maximum stands behind the score in Arabic too.
        direction: 'ltr',
        alignItems: 'center',
        borderRadius: corners.small,
        borderWidth: 1,
        borderColor: colors.asText(line),
        boxShadow: isFocused ? `inset 0 0 0 1px ${colors.asText(line)}` : 'none',
        backgroundColor: colors.mutedSurface,
      }}
    >
      <TextInput
        {...scoreInput}
        {...typedOver}
        ref={ref}
        value={value}
        onChange={event => {
          const {text: typed} = event.nativeEvent
          const text = typedScore(typed)
          if (text !== typed) keepCaret(event, value, text)
          onChange(text)
        }}
        {...heard}
        placeholder="—"
        placeholderTextColor={colors.asText(colors.mutedText)}
        maxFontSizeMultiplier={mostTextScale}
        selectionColor={colors.brand}
        editable={!isReadOnly}
        enterKeyHint={isLast ? 'done' : 'next'}
        // With `true` a browser takes the focus away on Enter, also from a wrong mark that has to be corrected.
        blurOnSubmit={false}
        onSubmitEditing={onSubmit}
        onFocus={event => {
          setIsFocused(true)
          markText(event)
        }}
        onBlur={() => setIsFocused(false)}
        style={[
          {
            flex: 1,
            minWidth: 0,
            height: 46,
            textAlign: 'center',
            ...fontStyle(language, 'medium', 17),
            color: colors.text,
            paddingStart: space.small,
            paddingTop: fontDrop(language, 17),
          },
          {outlineStyle: 'none'} as object,
        ]}
      />
      {max === undefined ? null : (
        <View style={{paddingHorizontal: space.small}}>
          <Text variant="caption" tone="muted">
            {isolatedText(`/${formatScore(max)}`)}
          </Text>
        </View>
      )}
    </View>
  )
}
