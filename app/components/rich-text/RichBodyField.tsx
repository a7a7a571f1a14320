/*
 * Shows the controller's state as styled spans and hands each edit back to the controller, which
 * works out the styles of the new text. The toolbar and the shortcuts change the same controller,
 * so the field itself holds only its focus and its history.
 */
import {useRef, useState} from 'react'
import {View} from 'react-native'
import {fieldLook} from '#/components/fieldLook'
import {LabelValueText} from '#/components/LabelValueText'
import {richMarkupFromCharAttrs} from '#/components/rich-text/RichMarkup'
import type {RichTextController, RichTextState} from '#/components/rich-text/RichTextController'
import {RichTextHistory} from '#/components/rich-text/RichTextHistory'
import {RichToolbar} from '#/components/rich-text/RichToolbar'
import {richSpanStyle} from '#/components/rich-text/richSpanStyle'
import {ownDirection} from '#/components/Text'
import {useFieldName} from '#/platform/field-name'
import {StyledTextField} from '#/platform/styled-text-field'
import type {StyledTextFieldHandle} from '#/platform/styled-text-field/StyledTextFieldProps'
import type {Language} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import type {Brightness} from '#/shell/theme/AppPalette'
import {fontStyle} from '#/shell/theme/fonts'
import {stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState} from '#/state/useHolder'

const padding = 12
const lineHeight = 26
/**
 * With the sizes above, the field is at least 5 × 26 + 2 × 12 = 154 high and at most 10 × 26 + 2 ×
 * 12 = 284.
 */
const [fewestLines, mostLines] = [5, 10]

interface RichBodyFieldProps {
  controller: RichTextController
  label: string
}

/** A field for a longer text, with bold words, colours and links. */
export function RichBodyField({controller, label}: RichBodyFieldProps) {
  const {language, direction} = useTexts()
  const colors = useColors()
  const state = useHolderState(controller)
  const name = useFieldName(label)
  // Made once, with the controller of the first render. A field that is given another controller
  // must be mounted anew, or undo and redo would still go to the first one.
  const [history] = useState(() => new RichTextHistory(controller))
  const [isFocused, setIsFocused] = useState(false)
  // Lets the toolbar give the focus back to the text when it is done.
  const field = useRef<StyledTextFieldHandle>(null)
  return (
    <View style={stacked.tight}>
      <LabelValueText text={label} {...name.shown} />
      <View style={[fieldLook(colors, {isFocused}), {overflow: 'hidden'}]}>
        <RichToolbar controller={controller} onDone={() => field.current?.focus()} />
        <StyledTextField
          ref={field}
          spans={spansOf(state, colors.brightness, language)}
          selection={state.selection}
          onChange={value => controller.setValue(value)}
          onUndo={() => history.undo()}
          onRedo={() => history.redo()}
          shortcuts={{
            // Without a selection of its own, `toggleFlag` takes the one that `onChange` last
            // stored. At a mere caret it changes no letter, but sets the style for what is typed
            // next there.
            b: () => controller.toggleFlag('bold'),
            i: () => controller.toggleFlag('italic'),
            u: () => controller.toggleFlag('underline'),
          }}
          onFocus={() => setIsFocused(true)}
          onBlur={() => setIsFocused(false)}
          name={name.field}
          direction={ownDirection(state.text) ?? direction}
          style={{
            ...fontStyle(language, 'regular', 16),
            color: colors.text,
            padding,
            minHeight: fewestLines * lineHeight + 2 * padding,
            maxHeight: mostLines * lineHeight + 2 * padding,
          }}
        />
      </View>
    </View>
  )
}

/**
 * Joins neighbouring letters of equal style into one span, so `abc` with a bold `b` gives spans at
 * 0, 1 and 2. Together the spans hold the whole text; an empty text has none.
 */
const spansOf = ({text, attrs}: RichTextState, brightness: Brightness, language: Language) =>
  richMarkupFromCharAttrs(text, attrs).runs.map(run => ({
    start: run.start,
    text: text.slice(run.start, run.end),
    style: richSpanStyle(run.attrs, brightness, language),
  }))
