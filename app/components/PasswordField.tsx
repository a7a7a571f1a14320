import {useState} from 'react'
import {IconButton} from '#/components/IconButton'
import {TextField, type TextFieldProps} from '#/components/TextField'
import {eyeIcon} from '#/icons/eyeIcon'
import {eyeSlashIcon} from '#/icons/eyeSlashIcon'
import {useTexts} from '#/shell/texts/useTexts'

/** Hides what is typed, and lets the user look at it. */
export function PasswordField(field: Omit<TextFieldProps, 'trailing' | 'secureTextEntry'>) {
  const {t} = useTexts()
  const [isRevealed, setIsRevealed] = useState(false)
  return (
    <TextField
      // Most passwords here are somebody else's first one: a browser must not fill in its user's own.
      autoComplete="new-password"
      {...field}
      secureTextEntry={!isRevealed}
      trailing={
        <IconButton
          icon={isRevealed ? eyeIcon : eyeSlashIcon}
          label={t(isRevealed ? 'Hide password' : 'Show password')}
          onPress={() => setIsRevealed(!isRevealed)}
        />
      }
    />
  )
}
