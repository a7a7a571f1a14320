import {View} from 'react-native'
import {Button} from '#/components/Button'
import {Icon} from '#/components/Icon'
import {RowText} from '#/components/RowText'
import {Text} from '#/components/Text'
import {useErrorText} from '#/components/useErrorText'
import {useRetryOnNetwork} from '#/components/useRetryOnNetwork'
import {cloudSlashIcon} from '#/icons/cloudSlashIcon'
import {AlertView} from '#/platform/spoken'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** Beside what could be loaded: something could not, and why. */
export function ErrorNotice({error, onRetry}: {error: unknown; onRetry: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  useRetryOnNetwork(onRetry)
  const reason = useErrorText(error)
  return (
    <AlertView
      text={reason}
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.small,
        marginBottom: space.small,
        paddingStart: space.medium,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(colors.error, tinted),
      }}
    >
      <Icon icon={cloudSlashIcon} size={20} color={colors.asText(colors.error)} />
      <RowText end={<Button label={t('Retry')} look="plain" onPress={onRetry} />}>
        <View style={{paddingVertical: space.small}}>
          <Text variant="label" weight="regular">
            {reason}
          </Text>
        </View>
      </RowText>
    </AlertView>
  )
}
