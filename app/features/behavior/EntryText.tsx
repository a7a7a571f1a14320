import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {TimeAgo} from '#/components/TimeAgo'
import {userIcon} from '#/icons/userIcon'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** A note's title, and beside it its age. */
export function EntryHeading({title, time}: {title: string; time: string}) {
  return (
    <View style={[wrapped.small, {alignItems: 'baseline', rowGap: 0}]}>
      <Text weight="medium" grow="wrapping">
        {title}
      </Text>
      <TimeAgo time={time} />
    </View>
  )
}

/** The note's writer; nothing without a name. */
export function EntryAuthor({text}: {text: string}) {
  const colors = useColors()
  if (!text) return null
  return (
    <View style={[beside.tiny, {flexShrink: 1}]}>
      <Icon icon={userIcon} size={16} color={colors.asText(colors.mutedText)} />
      <Text variant="caption" tone="muted" grow>
        {text}
      </Text>
    </View>
  )
}

/** For a list that the server has cut short. */
export const CappedNote = ({children}: {children: string}) => (
  <View style={{paddingTop: space.medium}}>
    <Text variant="caption" tone="muted" align="center">
      {children}
    </Text>
  </View>
)
