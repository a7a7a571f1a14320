import {useEffect, useImperativeHandle, useLayoutEffect, useRef} from 'react'
import {EditableText} from '#/platform/styled-text-field/EditableText'
import type {StyledTextFieldProps} from '#/platform/styled-text-field/StyledTextFieldProps'

/** A field for text with styles. */
export function StyledTextField({
  name,
  direction,
  style,
  onFocus,
  onBlur,
  ref,
  ...text
}: StyledTextFieldProps) {
  const root = useRef<HTMLDivElement>(null)
  const editable = useRef<EditableText>(undefined)
  useImperativeHandle(ref, () => ({focus: () => editable.current?.focus()}))
  useLayoutEffect(() => {
    editable.current ??= new EditableText(root.current!, text)
    editable.current.show(text)
  })
  useEffect(() => editable.current!.listen(), [])
  return (
    // biome-ignore lint/a11y/useSemanticElements: a text area cannot show styles
    <div
      ref={root}
      tabIndex={0}
      role="textbox"
      aria-multiline
      {...name}
      contentEditable="plaintext-only"
      suppressContentEditableWarning
      dir={direction}
      onFocus={onFocus}
      onBlur={onBlur}
      style={{...style, overflowY: 'auto', outline: 'none', whiteSpace: 'pre-wrap', overflowWrap: 'anywhere'}}
    />
  )
}
