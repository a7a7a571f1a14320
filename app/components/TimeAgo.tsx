import {useTimeAgo} from '#/components/format/useTimeAgo'
import {Text} from '#/components/Text'

/** How long ago something was. As time passes, nothing around it is drawn again. */
export const TimeAgo = ({time, tone = 'muted'}: {time: string; tone?: 'muted' | 'accent'}) => (
  <Text variant="caption" tone={tone}>
    {useTimeAgo(time)}
  </Text>
)
