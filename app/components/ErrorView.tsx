import {View} from 'react-native'
import {Button} from '#/components/Button'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {useErrorText} from '#/components/useErrorText'
import {cloudSlashIcon} from '#/icons/cloudSlashIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

/** Stands where something could not be loaded: says why, and lets the user try again. */
export function ErrorView({error, onRetry}: {error: unknown; onRetry: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View
      role="alert"
      style={{flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24}}
    >
      <Icon icon={cloudSlashIcon} size={56} color={colors.mutedText} look="tile" />
      <Text align="center">{useErrorText(error)}</Text>
      <Button label={t('Retry')} look="tinted" onPress={onRetry} />
    </View>
  )
}
