import {useWindowDimensions, View} from 'react-native'
import {openSheet} from '#/components/floating/openSheet'
import {formatDayAndTime} from '#/components/format/dates'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {MarkupTextView} from '#/components/rich-text/MarkupTextView'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {ApprovalReviewCubit} from '#/features/announcement-approvals/ApprovalReviewCubit'
import type {AnnouncementRevisionListItems} from '#/features/announcements/operations.generated'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {noteIcon} from '#/icons/noteIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'

/** The earlier versions of an announcement. */
export const showRevisionsSheet = (page: PageScope, postId: string): Promise<unknown> =>
  openSheet(page, () => <AnnouncementRevisionsSheet postId={postId} />)

function AnnouncementRevisionsSheet({postId}: {postId: string}) {
  const {t} = useTexts()
  const {height} = useWindowDimensions()
  const review = useOwnHolder(() => new ApprovalReviewCubit())
  const {revisions} = useHolderState(review)
  useLoad(() => review.loadRevisions(postId), [postId])
  return (
    <View style={{flexShrink: 1, height: height * 0.6, gap: space.medium}}>
      <Text role="heading" variant="title">
        {t('notif.revisions.title')}
      </Text>
      <HolderList
        holder={review}
        part="revisions"
        isInSheet
        rowHeight={110}
        empty={{icon: clockCounterClockwiseIcon, message: t('notif.revisions.empty')}}
        row={revision => <AnnouncementRevisionTile revision={revision} isFirst={revision === revisions[0]} />}
      />
    </View>
  )
}

interface AnnouncementRevisionTileProps {
  revision: AnnouncementRevisionListItems
  isFirst: boolean
}

function AnnouncementRevisionTile({revision, isFirst}: AnnouncementRevisionTileProps) {
  const {t, language} = useTexts()
  const colors = useColors()
  const {title, body, edited_at, editor} = revision
  const name = (editor && fullNameOf(editor)) || t('Unnamed')
  return (
    <SurfaceCard padding={space.medium}>
      <View style={stacked.tight}>
        <View style={beside.small}>
          <Icon icon={isFirst ? noteIcon : pencilSimpleIcon} size={16} color={colors.asText(colors.brand)} />
          <Text variant="label" tone="accent" grow>
            {isFirst ? t('notif.revisions.original') : t('notif.revisions.editedBy', {name})}
          </Text>
          <Text variant="caption" tone="muted">
            {formatDayAndTime(edited_at, language)}
          </Text>
        </View>
        <Text weight="medium">{title}</Text>
        {body ? <MarkupTextView body={body} variant="label" weight="regular" /> : null}
      </View>
    </SurfaceCard>
  )
}
