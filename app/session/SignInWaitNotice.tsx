import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {timerIcon} from '#/icons/timerIcon'
import {AlertView} from '#/platform/spoken'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** No more codes today, or this month. */
export function SignInWaitNotice({text}: {text: string}) {
  const colors = useColors()
  return (
    <AlertView
      text={text}
      style={{
        flexDirection: 'row',
        gap: space.small,
        padding: space.medium,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(colors.error, tinted),
      }}
    >
      <Icon icon={timerIcon} size={20} color={colors.asText(colors.error)} />
      <Text variant="label" weight="regular" grow>
        {text}
      </Text>
    </AlertView>
  )
}
