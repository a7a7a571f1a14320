import {useEffect} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {trayIcon} from '#/icons/trayIcon'
import {say} from '#/platform/spoken'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

export interface EmptyListViewProps {
  message: string
  icon?: IconShape
  detail?: string | undefined
  actionLabel?: string | undefined
  onAction?: (() => void) | undefined
}

/** Says that there is nothing yet, and offers the first step where there is one. */
export function EmptyListView({message, icon = trayIcon, detail, actionLabel, onAction}: EmptyListViewProps) {
  const colors = useColors()
  useEffect(() => say(message), [message])
  return (
    <View style={{flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: space.larger}}>
      <View style={{opacity: 0.6, marginBottom: space.large}}>
        <Icon icon={icon} size={64} color={colors.mutedText} look="tile" />
      </View>
      <Text variant="title" align="center">
        {message}
      </Text>
      {detail ? (
        <View style={{marginTop: space.small}}>
          <Text variant="label" weight="regular" tone="muted" align="center">
            {detail}
          </Text>
        </View>
      ) : null}
      {actionLabel && onAction ? (
        <View style={{marginTop: space.larger}}>
          <Button label={actionLabel} onPress={onAction} />
        </View>
      ) : null}
    </View>
  )
}
