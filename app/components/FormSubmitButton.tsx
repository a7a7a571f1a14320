import {Button} from '#/components/Button'

interface FormSubmitButtonProps {
  label: string
  onPress: () => void
  /** The texts of the fields that must not be empty. */
  requires?: readonly string[]
  /** What else the form asks for. */
  isEnabled?: boolean
  isBusy?: boolean
}

/** Sends a form off, once all that it needs is there. */
export function FormSubmitButton({
  label,
  onPress,
  requires = [],
  isEnabled = true,
  isBusy = false,
}: FormSubmitButtonProps) {
  const isComplete = isEnabled && requires.every(text => text.trim() !== '')
  return (
    <Button isWide height={52} label={label} onPress={onPress} isBusy={isBusy} isDisabled={!isComplete} />
  )
}
