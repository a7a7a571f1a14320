import {View} from 'react-native'
import {Button} from '#/components/Button'
import {Spinner} from '#/components/Spinner'
import {plusIcon} from '#/icons/plusIcon'
import {isDriverSession} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'

interface AddPointButtonProps {
  isBusy?: boolean
  isDisabled: boolean
  onPress: () => void
}

export function AddPointButton({isBusy = false, isDisabled, onPress}: AddPointButtonProps) {
  const {t} = useTexts()
  if (isDriverSession(useSession())) return null
  if (isBusy) {
    return (
      <View style={{minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center'}}>
        <Spinner size={20} />
      </View>
    )
  }
  return (
    <Button
      look="plain"
      height={44}
      icon={plusIcon}
      label={t('challenge.roster.addPoint')}
      isDisabled={isDisabled}
      onPress={onPress}
    />
  )
}
