import {useRef, useState} from 'react'
import {editedNumber} from '#/components/format/editedNumber'
import {TextField, type TextFieldProps} from '#/components/TextField'
import {insertedText} from '#/session/phone'
import {useTexts} from '#/shell/texts/useTexts'

export interface NumberFieldProps extends Omit<TextFieldProps, 'edit' | 'inputMode'> {
  hasFraction?: boolean
}

/** Keys that follow a refused one within this many milliseconds belong to the same number: 3.5 is not 35. */
const sameNumber = 1000

/**
 * Takes a number in any digits; `parseDecimalInput` reads it. What cannot be read with certainty is refused with a
 * word, and leaves the field as it is.
 */
export function NumberField({hasFraction = false, error, onBlur, ...field}: NumberFieldProps) {
  const {t} = useTexts()
  const refusedAt = useRef(0)
  const [isRefused, setIsRefused] = useState(false)
  const edit = (typed: string, before: string) => {
    const now = Date.now()
    const goesOn = now - refusedAt.current < sameNumber && insertedText(before, typed).length === 1
    const text = goesOn ? undefined : editedNumber(typed, before, hasFraction)
    refusedAt.current = text === undefined ? now : 0
    setIsRefused(text === undefined)
    return text
  }
  const advice = t(hasFraction ? 'number.onlyNumber' : 'number.onlyWhole')
  return (
    <TextField
      {...field}
      edit={edit}
      error={isRefused ? advice : error}
      // Whoever types on quickly sees first what was refused; Enter then saves.
      {...(isRefused ? {onSubmit: () => setIsRefused(false)} : {})}
      onBlur={event => {
        refusedAt.current = 0
        setIsRefused(false)
        onBlur?.(event)
      }}
      inputMode={hasFraction ? 'decimal' : 'numeric'}
    />
  )
}
