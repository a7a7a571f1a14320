import {View} from 'react-native'
import {formatRelativeTimeText} from '#/components/format/relativeTime'
import {useNow} from '#/components/format/useNow'
import {Text} from '#/components/Text'
import {useTexts} from '#/shell/texts/useTexts'

/** What something is called, and at the line's end when it was; that is never broken. */
export function TitleRow({title, time}: {title: string; time: string}) {
  const texts = useTexts()
  const now = useNow()
  return (
    <View style={{flexDirection: 'row', gap: 8}}>
      <Text weight="bold" numberOfLines={4} grow>
        {title}
      </Text>
      <View style={{flexShrink: 0}}>
        <Text variant="caption" tone="muted" numberOfLines={1}>
          {formatRelativeTimeText(time, now, texts)}
        </Text>
      </View>
    </View>
  )
}
