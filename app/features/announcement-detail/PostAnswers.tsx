import {View} from 'react-native'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon} from '#/components/Icon'
import {StarRatingRow} from '#/components/StarRatingRow'
import {Text} from '#/components/Text'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {circleIcon} from '#/icons/circleIcon'
import {squareIcon} from '#/icons/squareIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns, stacked} from '#/shell/theme/layouts'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** The parents' answers to a vote or a rating so far; before it is sent, the answers to choose from. */
export function PostAnswers({post}: {post: AnnouncementDetails}) {
  const {t} = useTexts()
  const {type, response_summary: answers} = post
  if (!post.is_sent) return <PollOptions post={post} />
  if (!answers || (type !== 'POLL' && type !== 'RATING')) return null
  const {response_count: count, average_rating: average, option_counts: options} = answers
  if (count === 0) {
    return (
      <View style={stacked.tiny}>
        <AnswersHeading />
        <Text tone="muted">{t('ann.responses.none')}</Text>
      </View>
    )
  }
  const most = Math.max(...options.map(option => option.count))
  return (
    <View style={stacked.medium}>
      <AnswersHeading />
      {type === 'RATING' ? (
        <View style={beside.small}>
          <StarRatingRow size={26} rating={average ?? 0} label={t('ann.responses.title')} />
          {average === null ? null : <Text weight="bold">{isolatedText(average.toFixed(1))}</Text>}
        </View>
      ) : (
        options.map(({option_id, label, count: votes}) => (
          <OptionBar key={option_id} label={label} votes={votes} share={most > 0 ? votes / most : 0} />
        ))
      )}
      <Text variant="label" tone="muted">
        {t('ann.responses.count', {count})}
      </Text>
    </View>
  )
}

function AnswersHeading() {
  const {t} = useTexts()
  return (
    <Text role="heading" weight="medium">
      {t('ann.responses.title')}
    </Text>
  )
}

function OptionBar({label, votes, share}: {label: string; votes: number; share: number}) {
  const colors = useColors()
  return (
    <View style={stacked.tiny}>
      <View style={columns.small}>
        <Text grow>{label}</Text>
        <Text weight="bold">{votes}</Text>
      </View>
      <View
        style={{height: 6, borderRadius: corners.round, overflow: 'hidden', backgroundColor: colors.track}}
      >
        <View style={{height: 6, width: `${100 * share}%`, backgroundColor: colors.brand}} />
      </View>
    </View>
  )
}

function PollOptions({post}: {post: AnnouncementDetails}) {
  const {t} = useTexts()
  const colors = useColors()
  const {type, poll_options, poll_allow_multiple: isMultiple} = post
  const options = [...poll_options].sort((one, other) => one.sort_order - other.sort_order)
  if (type !== 'POLL' || options.length === 0) return null
  const shade = colors.asText(colors.mutedText)
  return (
    <View style={stacked.small}>
      <Text role="heading" weight="medium">
        {t('poll.options.title')}
      </Text>
      {options.map(({id, label}) => (
        <View key={id} style={beside.small}>
          <Icon icon={isMultiple ? squareIcon : circleIcon} size={18} color={shade} />
          <Text grow>{label}</Text>
        </View>
      ))}
      {isMultiple ? (
        <Text variant="label" tone="muted">
          {t('poll.allowMultiple')}
        </Text>
      ) : null}
    </View>
  )
}
