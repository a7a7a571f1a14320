import {useRef, useState} from 'react'
import {editedNumber} from '#/components/format/editedNumber'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {TextField, type TextFieldProps} from '#/components/TextField'
import {insertedText} from '#/session/phone'
import {useTexts} from '#/shell/texts/useTexts'

export interface NumberFieldProps extends Omit<TextFieldProps, 'edit' | 'inputMode'> {
  hasFraction?: boolean
  /** What goes above it is refused. */
  max?: number
}

/** Keys that follow a refused one within this many milliseconds belong to the same number: 3.5 is not 35. */
const sameNumber = 1000

/**
 * Takes a number in any digits; `parseDecimalInput` reads it. What cannot be read with certainty is refused with a
 * word, and leaves the field as it is.
 */
export function NumberField({
  hasFraction = false,
  max = Number.POSITIVE_INFINITY,
  error,
  onBlur,
  ...field
}: NumberFieldProps) {
  const {t} = useTexts()
  const refusedAt = useRef(0)
  const [refusal, setRefusal] = useState<string>()
  const edit = (typed: string, before: string) => {
    const now = Date.now()
    const goesOn = now - refusedAt.current < sameNumber && insertedText(before, typed).length === 1
    const text = goesOn ? undefined : editedNumber(typed, before, hasFraction)
    const isAbove = text !== undefined && (parseDecimalInput(text) ?? 0) > max
    const isRefused = text === undefined || isAbove
    refusedAt.current = isRefused ? now : 0
    if (isAbove) setRefusal(t('number.atMost', {max}))
    else if (!isRefused) setRefusal(undefined)
    else if (!goesOn) setRefusal(t(hasFraction ? 'number.onlyNumber' : 'number.onlyWhole'))
    return isRefused ? undefined : text
  }
  return (
    <TextField
      {...field}
      edit={edit}
      error={refusal ?? error}
      // Whoever types on quickly sees first what was refused; Enter then saves.
      {...(refusal ? {onSubmit: () => setRefusal(undefined)} : {})}
      onBlur={event => {
        refusedAt.current = 0
        setRefusal(undefined)
        onBlur?.(event)
      }}
      inputMode={hasFraction ? 'decimal' : 'numeric'}
    />
  )
}
