import {useContext, useRef, useState} from 'react'
import {FormEdited} from '#/components/FormSubmit'
import {editedNumber} from '#/components/format/editedNumber'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {TextField, type TextFieldProps} from '#/components/TextField'
import {insertedText, toAsciiDigits} from '#/session/phone'
import {useTexts} from '#/shell/texts/useTexts'

interface NumberFieldProps extends Omit<TextFieldProps, 'edit' | 'inputMode' | 'isTypedOver'> {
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
  const tellForm = useContext(FormEdited)
  const edit = (typed: string, before: string) => {
    const now = Date.now()
    const inserted = insertedText(before, typed)
    const goesOn = now - refusedAt.current < sameNumber && inserted.length === 1
    const text = goesOn ? undefined : editedNumber(typed, before, hasFraction)
    const isAbove = text !== undefined && (parseDecimalInput(text) ?? 0) > max
    if (text !== undefined && !isAbove) {
      refusedAt.current = 0
      setRefusal(undefined)
      return text
    }
    refusedAt.current = now
    const reason = isAbove
      ? t('number.atMost', {max})
      : t(hasFraction ? 'number.onlyNumber' : 'number.onlyWhole')
    if (!goesOn) setRefusal(reason)
    // Without a digit of it, another number stands there.
    if (/\d/.test(toAsciiDigits(inserted))) tellForm?.(field.label ?? '', reason)
    return undefined
  }
  const accept = () => {
    setRefusal(undefined)
    tellForm?.(field.label ?? '')
  }
  return (
    <TextField
      {...field}
      edit={edit}
      error={refusal ?? error}
      // Whoever types on quickly sees first what was refused; Enter then saves.
      {...(refusal ? {onSubmit: accept} : {})}
      onBlur={event => {
        refusedAt.current = 0
        setRefusal(undefined)
        onBlur?.(event)
      }}
      inputMode={hasFraction ? 'decimal' : 'numeric'}
      isTypedOver
    />
  )
}
