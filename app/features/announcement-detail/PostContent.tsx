import type {ReactNode} from 'react'
import {View} from 'react-native'
import {MarkupTextView} from '#/components/rich-text/MarkupTextView'
import {Text} from '#/components/Text'
import {PostAnswers} from '#/features/announcement-detail/PostAnswers'
import {PostHeader} from '#/features/announcement-detail/PostHeader'
import {type AnnouncementDetails, bodyFor} from '#/features/announcements/AnnouncementDetails'
import {ChallengeTerms} from '#/features/announcements/ChallengeTerms'
import {AttachmentsSection} from '#/school/files/AttachmentsSection'
import {attachmentItem} from '#/school/files/attachmentItem'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'

interface PostContentProps {
  post: AnnouncementDetails
  /** False where the page itself shows the reward. */
  hasTerms?: boolean
  /** More about the audience. */
  children?: ReactNode
}

/** All that an announcement says. */
export function PostContent({post, hasTerms = true, children}: PostContentProps) {
  const {t, language} = useTexts()
  const body = bodyFor(post, language)
  return (
    <View style={stacked.large}>
      <PostHeader post={post} />
      {children}
      {hasTerms && post.type === 'POINTS_CHALLENGE' ? (
        <ChallengeTerms
          icon={post.challenge_icon}
          points={post.challenge_max_points}
          isActive={post.challenge_is_active !== false}
          reward={post.challenge_reward}
        />
      ) : null}
      {/* Supervisors see where each link leads before they approve it. */}
      {body ? <MarkupTextView isArticle body={body} tellsGoals={post.approval_status === 'PENDING'} /> : null}
      {post.attachments.length > 0 ? (
        <View style={stacked.small}>
          <Text role="heading" weight="medium">
            {t('ATTACHMENTS')}
          </Text>
          <AttachmentsSection attachments={post.attachments.map(attachmentItem)} />
        </View>
      ) : null}
      <PostAnswers post={post} />
    </View>
  )
}
