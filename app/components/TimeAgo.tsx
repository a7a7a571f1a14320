import {View} from 'react-native'
import {useTooltip} from '#/components/floating/useTooltip'
import {formatDateMedium} from '#/components/format/dates'
import {useTimeAgo} from '#/components/format/useTimeAgo'
import {Text} from '#/components/Text'
import {useTexts} from '#/shell/texts/useTexts'

/** How long ago something was; under a mouse, on which day. As time passes, nothing around it is drawn again. */
export function TimeAgo({time, tone = 'muted'}: {time: string; tone?: 'muted' | 'accent'}) {
  const {language} = useTexts()
  const {ref, onHoverIn, onHoverOut} = useTooltip(formatDateMedium(time, language))
  return (
    <View ref={ref} onPointerEnter={onHoverIn} onPointerLeave={onHoverOut} style={{flexShrink: 0}}>
      <Text variant="caption" tone={tone}>
        {useTimeAgo(time)}
      </Text>
    </View>
  )
}
