import {TextField, type TextFieldProps} from '#/components/TextField'

const whole = /^[\d٠-٩۰-۹]*$/
const withFraction = /^([\d٠-٩۰-۹][\d٠-٩۰-۹٬]*([.٫][\d٠-٩۰-۹]*)?)?$/

export interface NumberFieldProps extends TextFieldProps {
  hasFraction?: boolean
}

/** Takes a number in any digits, and nothing that is none: `parseDecimalInput` reads it all, or it is empty. */
export function NumberField({hasFraction = false, onChange, ...field}: NumberFieldProps) {
  const accepted = hasFraction ? withFraction : whole
  return (
    <TextField
      {...field}
      inputMode={hasFraction ? 'decimal' : 'numeric'}
      onChange={text => {
        const typed = text.replace(/\s/g, '')
        if (accepted.test(typed)) onChange(typed)
      }}
    />
  )
}
