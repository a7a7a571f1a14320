import {type NumberKind, numberProblem} from '#/components/format/numberProblem'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {TextField, type TextFieldProps} from '#/components/TextField'
import {useTexts} from '#/shell/texts/useTexts'

/** A school counts nothing so large, and much larger numbers lose their last digits. */
const largest = 1_000_000_000_000
/** The server takes no whole number of more than 31 bits. */
const largestWhole = 1_000_000_000

interface NumberFieldProps extends Omit<TextFieldProps, 'edit' | 'inputMode' | 'isTypedOver'>, NumberKind {
  /** A larger number cannot be saved. */
  max?: number
}

/**
 * Takes a number in any digits; `parseDecimalInput` reads it. The text stays as it was typed, and no form is saved with
 * one that cannot be read with certainty.
 */
export function NumberField({
  hasFraction = false,
  isSum = false,
  max = hasFraction || isSum ? largest : largestWhole,
  obstacle,
  onBlur,
  ...field
}: NumberFieldProps) {
  const {t} = useTexts()
  const {value, onChange} = field
  const problem = numberProblem(value, {hasFraction, isSum}, max)
  return (
    <TextField
      {...field}
      obstacle={problem ? t(problem, {max}) : obstacle}
      onBlur={event => {
        // Where commas were typed, the field then shows how they were read.
        if (!problem && /[,،٬٫\s]/.test(value)) onChange(String(parseDecimalInput(value) ?? ''))
        onBlur?.(event)
      }}
      inputMode={hasFraction || isSum ? 'decimal' : 'numeric'}
      isTypedOver
    />
  )
}
