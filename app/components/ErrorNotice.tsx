import {useContext, useEffect, useRef} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {Icon} from '#/components/Icon'
import {PageFailures} from '#/components/PageFailures'
import {RowText} from '#/components/RowText'
import {Text} from '#/components/Text'
import {useErrorText} from '#/components/useErrorText'
import {useRetryOnNetwork} from '#/components/useRetryOnNetwork'
import {cloudSlashIcon} from '#/icons/cloudSlashIcon'
import {AlertView} from '#/platform/spoken'
import {PageKey} from '#/shell/router/PageKey'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState} from '#/state/useHolder'

/** Says that a part of the page could not be loaded, and why. Silent where the page's content says the same. */
export function ErrorNotice({error, onRetry}: {error: unknown; onRetry: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  useRetryOnNetwork(onRetry)
  const reason = useErrorText(error)
  const page = useContext(PageKey)
  const isSaidBelow = useHolderState(service(PageFailures), ({reasons}) => reasons.get(page) === reason)
  const wasSaidBelow = useRef(false)
  useEffect(() => {
    // "Retry" in the page's content tries this part again as well.
    if (wasSaidBelow.current && !isSaidBelow) onRetry()
    wasSaidBelow.current = isSaidBelow
  }, [isSaidBelow])
  if (isSaidBelow) return null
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
