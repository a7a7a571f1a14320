import {Button} from '#/components/Button'
import {changeLanguage} from '#/components/changeLanguage'
import {translateIcon} from '#/icons/translateIcon'
import {useTexts} from '#/shell/texts/useTexts'

/** Turns the whole program to the other language, which the button names in its own letters. */
export function LanguageToggleButton() {
  const {language} = useTexts()
  const other = language === 'ar' ? 'en' : 'ar'
  return (
    <Button
      look="plain"
      icon={translateIcon}
      label={other === 'en' ? 'English' : 'العربية'}
      onPress={() => changeLanguage(other)}
    />
  )
}
