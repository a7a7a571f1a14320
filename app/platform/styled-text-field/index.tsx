import {useImperativeHandle, useLayoutEffect, useRef} from 'react'
import {Platform, Text, TextInput, type TextInputChangeEvent} from 'react-native'
import type {StyledTextFieldProps, TextPart} from '#/platform/styled-text-field/StyledTextFieldProps'
import {mostTextScale} from '#/platform/text-scale/mostTextScale'

/**
 * A field for text with styles. The device types by itself, and drops a value that it is given back when more has been
 * typed meanwhile.
 */
export function StyledTextField({
  spans,
  selection,
  onChange,
  onFocus,
  onBlur,
  name,
  direction,
  style,
  ref,
}: StyledTextFieldProps) {
  const input = useRef<TextInput>(null)
  useImperativeHandle(ref, () => ({
    focus() {
      input.current?.focus()
      if (selection) input.current?.setSelection(selection.start, selection.end)
    },
  }))
  const text = spans.map(span => span.text).join('')
  // Phones tell of a letter and of the caret behind it in one go, before anything is drawn again.
  const typed = useRef(text)
  typed.current = text
  const marked = useRef(selection)
  marked.current = selection
  const looks = JSON.stringify(spans.map(({start, style: own}) => [start, own]))
  // With new looks an iPhone forgets which words are marked.
  useLayoutEffect(() => {
    const {start = 0, end = 0} = marked.current ?? {}
    if (Platform.OS === 'ios' && start < end) input.current?.setSelection(start, end)
  }, [looks])
  const isPlain = spans.every(({style: own}) => Object.keys(own).length === 0)
  return (
    <TextInput
      ref={input}
      multiline
      maxFontSizeMultiplier={mostTextScale}
      {...name}
      onChange={event => {
        typed.current = event.nativeEvent.text
        onChange({text: typed.current, selection: selectionIn(event)})
      }}
      onSelectionChange={({nativeEvent}) => onChange({text: typed.current, selection: nativeEvent.selection})}
      onFocus={onFocus}
      onBlur={onBlur}
      style={{
        ...style,
        textAlignVertical: 'top',
        writingDirection: direction,
        textAlign: direction === 'rtl' ? 'right' : 'left',
      }}
      // Without styles it is a field like any other, and the toolkit has nothing to put back.
      {...(isPlain ? {value: text} : {children: <Spans spans={spans} />})}
    />
  )
}

const Spans = ({spans}: Pick<StyledTextFieldProps, 'spans'>) => (
  <Text>
    {spans.map(({start, text, style}) => (
      <Text key={start} style={style}>
        {text}
      </Text>
    ))}
  </Text>
)

/** The toolkit's types lack this value. */
const selectionIn = ({nativeEvent}: TextInputChangeEvent) =>
  (nativeEvent as {readonly selection?: TextPart}).selection
