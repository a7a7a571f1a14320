import {View} from 'react-native'
import {Button} from '#/components/Button'
import {HolderList} from '#/components/HolderList'
import {MarkupTextView} from '#/components/rich-text/MarkupTextView'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TimeAgo} from '#/components/TimeAgo'
import {type AnnouncementDetails, bodyFor, titleFor} from '#/features/announcements/AnnouncementDetails'
import {BehaviorTimelineCubit} from '#/features/behavior/BehaviorTimelineCubit'
import {CappedNote, EntryAuthor} from '#/features/behavior/EntryText'
import {useWriteNote} from '#/features/behavior/useWriteNote'
import {plusIcon} from '#/icons/plusIcon'
import {smileyIcon} from '#/icons/smileyIcon'
import type {OfStudent} from '#/school/students/records'
import {useNamedStudent} from '#/school/students/useNamedStudent'
import {fullNameOf} from '#/session/fullNameOf'
import type {ScreenProps} from '#/shell/router/Route'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside, columns, stacked} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The notes about a student's behaviour, the latest first. */
export function BehaviorTimelineScreen({extra}: ScreenProps<OfStudent>) {
  const student = useNamedStudent(extra)
  const {studentUserId, studentName} = student
  const {t, language} = useTexts()
  const timeline = useHolder(BehaviorTimelineCubit)
  const {items, total} = useHolderState(timeline, state => state.posts)
  const add = useWriteNote('BEHAVIOR', student)
  useLoad(() => timeline.loadTimeline(studentUserId), [studentUserId])
  return (
    <Screen
      title={t('Behavior')}
      subtitle={studentName}
      action={add && <Button icon={plusIcon} label={t('notes.skills.add')} onPress={add} />}
    >
      <HolderList
        holder={timeline}
        part="posts"
        alongside={['counts']}
        rowHeight={150}
        gap={0}
        select={inTimeline}
        keyOf={({post}) => post.id}
        nameOf={({post}) => titleFor(post, language)}
        intro={<Counts />}
        empty={{icon: smileyIcon, message: t('No behavior records')}}
        row={entry => <TimelineEntry {...entry} />}
        footer={
          items.length < total ? (
            <CappedNote>{t('behavior.timeline.capped', {count: items.length})}</CappedNote>
          ) : undefined
        }
      />
    </Screen>
  )
}

type Sentiment = 'positive' | 'neutral' | 'negative'

const sentimentOf = ({behavior_kind}: AnnouncementDetails): Sentiment =>
  behavior_kind === 'POSITIVE' ? 'positive' : behavior_kind === 'NEGATIVE' ? 'negative' : 'neutral'

const labelOf = (sentiment: Sentiment): TextKey => `behavior.sentiment.${sentiment}`

function useSentimentColors(): {readonly [of in Sentiment]: string} {
  const colors = useColors()
  return {positive: colors.success, neutral: colors.mutedText, negative: colors.error}
}

function Counts() {
  const {t} = useTexts()
  const colors = useSentimentColors()
  const counts = useHolderState(useHolder(BehaviorTimelineCubit), state => state.counts)
  if (!counts) return null
  return (
    <View style={[columns.small, {marginBottom: space.larger}]}>
      {(['positive', 'neutral', 'negative'] as const).map(sentiment => (
        <View
          key={sentiment}
          style={{
            flex: 1,
            alignItems: 'center',
            paddingVertical: space.medium,
            paddingHorizontal: space.tiny,
            borderRadius: corners.large,
            backgroundColor: withOpacity(colors[sentiment], tinted),
          }}
        >
          <Text variant="headline">{counts[sentiment]}</Text>
          <Text variant="caption" align="center">
            {t(labelOf(sentiment))}
          </Text>
        </View>
      ))}
    </View>
  )
}

interface Entry {
  readonly post: AnnouncementDetails
  readonly isFirst: boolean
  readonly isLast: boolean
}

const inTimeline = (posts: readonly AnnouncementDetails[]): readonly Entry[] =>
  posts.map((post, index) => ({post, isFirst: index === 0, isLast: index === posts.length - 1}))

function TimelineEntry({post, isFirst, isLast}: Entry) {
  const {t, language} = useTexts()
  const sentiment = sentimentOf(post)
  const color = useSentimentColors()[sentiment]
  const body = bodyFor(post, language)
  return (
    <View style={columns.medium}>
      <Rail color={color} isHollow={sentiment === 'neutral'} isFirst={isFirst} isLast={isLast} />
      <View style={{flex: 1, paddingBottom: isLast ? 0 : space.medium}}>
        <SurfaceCard style={stacked.small}>
          <View style={[beside.small, {justifyContent: 'space-between'}]}>
            <StatusChip label={t(labelOf(sentiment))} color={color} />
            <TimeAgo time={post.due_date ?? post.sent_at ?? post.created_at} />
          </View>
          <Text weight="medium">{titleFor(post, language)}</Text>
          {body ? <MarkupTextView body={body} /> : null}
          <EntryAuthor text={post.sender ? fullNameOf(post.sender) : ''} />
        </SurfaceCard>
      </View>
    </View>
  )
}

interface RailProps {
  color: string
  isHollow: boolean
  isFirst: boolean
  isLast: boolean
}

/** The line that joins the notes, with a dot beside each. */
function Rail({color, isHollow, isFirst, isLast}: RailProps) {
  const colors = useColors()
  const line = (isThere: boolean) => ({width: 2, backgroundColor: isThere ? colors.outline : 'transparent'})
  return (
    <View style={{width: 12, alignItems: 'center'}}>
      <View style={[line(!isFirst), {height: 24}]} />
      <View
        style={{
          width: 12,
          height: 12,
          borderRadius: corners.round,
          borderWidth: 2,
          borderColor: color,
          backgroundColor: isHollow ? 'transparent' : color,
        }}
      />
      <View style={[line(!isLast), {flex: 1}]} />
    </View>
  )
}
