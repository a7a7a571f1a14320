import {type ReactNode, useContext, useEffect} from 'react'
import {Button} from '#/components/Button'
import {Icon, type IconShape} from '#/components/Icon'
import {PageFailures} from '#/components/PageFailures'
import {Text} from '#/components/Text'
import {useErrorText} from '#/components/useErrorText'
import {useRetryOnNetwork} from '#/components/useRetryOnNetwork'
import {cloudSlashIcon} from '#/icons/cloudSlashIcon'
import {AlertView} from '#/platform/spoken'
import {PageKey} from '#/shell/router/PageKey'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface ErrorViewProps {
  error?: unknown
  /** A text in place of the error's own. */
  message?: string
  icon?: IconShape
  onRetry: () => void
  /** Other buttons than "Retry". */
  children?: ReactNode
}

/** Stands in the place of content that could not be loaded: says why, and lets the user try again. */
export function ErrorView({error, message, icon = cloudSlashIcon, onRetry, children}: ErrorViewProps) {
  const {t} = useTexts()
  const colors = useColors()
  useRetryOnNetwork(onRetry)
  const usual = useErrorText(error)
  const reason = message ?? usual
  const page = useContext(PageKey)
  useEffect(() => {
    service(PageFailures).set(page, reason)
    return () => service(PageFailures).set(page)
  }, [page, reason])
  return (
    <AlertView
      text={reason}
      style={{
        flexGrow: 1,
        alignItems: 'center',
        justifyContent: 'center',
        gap: space.large,
        padding: space.larger,
      }}
    >
      <Icon icon={icon} size={56} color={colors.mutedText} look="tile" />
      <Text align="center">{reason}</Text>
      <Button label={t('Retry')} look="tinted" onPress={onRetry} />
      {children}
    </AlertView>
  )
}
