import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {timerIcon} from '#/icons/timerIcon'
import {AlertView} from '#/platform/spoken'
import {withOpacity} from '#/shell/theme/contrast'
import {useColors} from '#/shell/theme/useColors'

/** No more codes today, or this month. */
export function SignInWaitNotice({text}: {text: string}) {
  const colors = useColors()
  return (
    <AlertView
      text={text}
      style={{
        flexDirection: 'row',
        gap: 8,
        padding: 12,
        borderRadius: 12,
        backgroundColor: withOpacity(colors.error, 0.1),
      }}
    >
      <Icon icon={timerIcon} size={20} color={colors.asText(colors.error)} />
      <Text variant="label" weight="regular" grow>
        {text}
      </Text>
    </AlertView>
  )
}
