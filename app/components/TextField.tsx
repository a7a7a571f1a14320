import {type ReactNode, type Ref, useContext, useImperativeHandle, useState} from 'react'
import {TextInput, type TextInputProps, View, type ViewStyle} from 'react-native'
import {FieldProblem} from '#/components/FieldProblem'
import {FormSubmit} from '#/components/FormSubmit'
import {fieldLook} from '#/components/fieldLook'
import {withoutMarks} from '#/components/format/isolatedText'
import {Icon, type IconShape} from '#/components/Icon'
import {LabelValueText} from '#/components/LabelValueText'
import {useNameInRow} from '#/components/rowName'
import {useFieldProblem} from '#/components/useFieldProblem'
import {keepCaret} from '#/platform/caret'
import {endOnEnter, sendOnEnter} from '#/platform/enter-key'
import {useFieldHeight} from '#/platform/field-height'
import {fieldLine} from '#/platform/field-line'
import {useFieldName} from '#/platform/field-name'
import {useFieldState} from '#/platform/field-state'
import {lineCount} from '#/platform/line-count'
import {goToNextField} from '#/platform/next-field'
import {mostTextScale} from '#/platform/text-scale/mostTextScale'
import {markText, typedOver} from '#/platform/typed-over'
import {useTexts} from '#/shell/texts/useTexts'
import {fontDrop, fontStyle} from '#/shell/theme/fonts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

type NativeProps =
  | 'inputMode'
  | 'autoComplete'
  | 'autoCapitalize'
  | 'autoFocus'
  | 'enterKeyHint'
  | 'maxLength'
  | 'onBlur'
  | 'secureTextEntry'
  | 'testID'

export interface TextFieldProps extends Pick<TextInputProps, NativeProps> {
  value: string
  onChange: (text: string) => void
  /**
   * The field's text after an edit, where that is not simply the typed one; undefined refuses the edit and leaves text
   * and caret as they are.
   */
  edit?: ((typed: string, before: string) => string | undefined) | undefined
  /** Stands above the field. Without it a screen reader says the hint. */
  label?: string
  hint?: string
  isRequired?: boolean
  /** What is wrong with the text. */
  error?: string | undefined
  /** Why no form can be saved with this text. It is shown once the field is left or saving is tried. */
  obstacle?: string | undefined
  icon?: IconShape
  /** Stands at the field's end. */
  trailing?: ReactNode
  isDisabled?: boolean
  /** Marks the text when the field is entered, so that the first key replaces it. */
  isTypedOver?: boolean
  /** More than one makes room for longer texts; the field then grows with them. */
  lines?: number
  /** Begins with one line and grows to so many; Enter sends the text where `onSubmit` is given: for messages. */
  mostLines?: number
  /** On Enter. Without it, Enter saves the form, or goes on where the key says "next". */
  onSubmit?: () => void
  ref?: Ref<TextInput>
}

/** The text field of all forms. The view that draws it keeps the text. */
export function TextField({
  value,
  onChange,
  label,
  hint,
  isRequired = false,
  error,
  obstacle,
  icon,
  trailing,
  isDisabled = false,
  isTypedOver = false,
  lines = 1,
  mostLines = 1,
  edit = lines > 1 || mostLines > 1 ? typed => typed : withoutMarks,
  onSubmit,
  onBlur,
  autoFocus = false,
  ref,
  ...native
}: TextFieldProps) {
  const {t, language, direction} = useTexts()
  const colors = useColors()
  const [isFocused, setIsFocused] = useState(false)
  // An iPhone makes a page's fields anew when it is seen again: by then its user does something else.
  const [isFirst, setIsFirst] = useState(autoFocus)
  const isMultiline = lines > 1 || mostLines > 1
  const font = fontStyle(language, 'regular', 16)
  const drop = fontDrop(language, 16)
  /** A single line grows with its letters, and the icons beside it keep to its middle. */
  const beside = (top: number): ViewStyle =>
    isMultiline
      ? {position: 'absolute', top}
      : {position: 'absolute', top: 0, bottom: 0, justifyContent: 'center'}
  const sendForm = useContext(FormSubmit)
  const submit = native.enterKeyHint === 'next' ? goToNextField : sendForm
  const name = useNameInRow(label ?? hint ?? '') || undefined
  const spoken = useFieldName(name)
  const {frame, control, left, ...found} = useFieldProblem<TextInput>({label: label ?? hint, value, obstacle})
  useImperativeHandle(ref, () => control.current!, [])
  useFieldHeight(control, isMultiline ? value : undefined)
  const problem = found.problem ?? error
  const heard = useFieldState(problem !== undefined, isRequired)
  return (
    <View ref={frame} style={stacked.tight}>
      {label ? <LabelValueText text={label} isRequired={isRequired} {...spoken.shown} /> : null}
      <View>
        <TextInput
          {...native}
          ref={control}
          autoFocus={isFirst}
          {...(isTypedOver && typedOver)}
          value={value}
          onChange={event => {
            const {text: typed} = event.nativeEvent
            const text = edit(typed, value)
            if (text !== typed) keepCaret(event, value, text ?? value)
            if (text === undefined) return
            onChange(text)
          }}
          {...(label ? spoken.field : {'aria-label': name})}
          {...heard.typed}
          placeholder={hint}
          // An iPhone's number pad has no such key, and gets a bar with a word of the toolkit's own.
          {...(native.enterKeyHint && {
            inputAccessoryViewButtonLabel: t(native.enterKeyHint === 'next' ? 'Next' : 'Done'),
          })}
          // By itself a browser reads an empty field's hint from left to right. With a text the toolkit finds the
          // direction; with `dir` it would mistake the side on which the icon stands.
          {...(value === '' && {dir: direction})}
          placeholderTextColor={colors.asText(colors.mutedText)}
          maxFontSizeMultiplier={mostTextScale}
          selectionColor={colors.brand}
          editable={!isDisabled}
          multiline={isMultiline}
          numberOfLines={lineCount(lines)}
          onFocus={event => {
            setIsFocused(true)
            setIsFirst(false)
            if (isTypedOver) markText(event)
          }}
          onBlur={event => {
            setIsFocused(false)
            left()
            onBlur?.(event)
          }}
          onSubmitEditing={onSubmit ?? (isMultiline ? undefined : submit)}
          // Where the form finds something missing, its user types on.
          blurOnSubmit={false}
          {...(!submit && !isMultiline && endOnEnter)}
          {...(mostLines > 1 && onSubmit && sendOnEnter(onSubmit))}
          style={[
            fieldLook(colors, {isFocused, hasError: problem !== undefined, isDisabled}),
            {
              // An English name in an Arabic form still begins where the form's lines begin.
              textAlign: direction === 'rtl' ? 'right' : 'left',
              ...font,
              color: colors.text,
              paddingTop: space.medium + drop,
              paddingBottom: space.medium - drop,
              paddingStart: icon ? 48 : space.large,
              paddingEnd: trailing ? 48 : space.large,
            },
            // Addresses keep their order in an Arabic form.
            native.inputMode === 'url' && {writingDirection: 'ltr'},
            !isMultiline && fieldLine(font.fontSize, drop),
            isMultiline && {minHeight: 28 + lines * 24, textAlignVertical: 'top'},
            mostLines > 1 && {maxHeight: 28 + mostLines * 24},
            {
              outlineStyle: 'none',
              textOverflow: 'ellipsis',
              fieldSizing: isMultiline ? 'content' : undefined,
            } as object,
          ]}
        />
        {icon ? (
          <View style={[beside(15), {start: 14, pointerEvents: 'none'}]}>
            <Icon icon={icon} size={22} color={colors.asText(isFocused ? colors.brand : colors.mutedText)} />
          </View>
        ) : null}
        {trailing ? <View style={[beside(4), {end: 4}]}>{trailing}</View> : null}
      </View>
      <FieldProblem text={problem} heard={heard.problem} />
    </View>
  )
}
