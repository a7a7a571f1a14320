/*
 * Shows one announcement template as a card to be picked, with a delete button for the person who
 * created it. A press on the card goes straight to the caller, while the trash button asks for
 * confirmation first. The tile changes no data itself: what a pick or a deletion means is decided
 * by the callbacks it is given.
 */
import {View} from 'react-native'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {IconButton} from '#/components/IconButton'
import {MarkupTextView} from '#/components/rich-text/MarkupTextView'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import type {AnnouncementTemplateItem} from '#/features/announcement-templates/NotificationTemplatesCubit'
import {targetScopeLabel} from '#/features/announcements/targetScopeLabel'
import {postTypeLabel} from '#/features/post-types/postTypeLook'
import {trashIcon} from '#/icons/trashIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface AnnouncementTemplateTileProps {
  template: AnnouncementTemplateItem
  /**
   * Asks for the creator's name on the tile; a template without a creator still shows none.
   */
  hasCreator: boolean
  onPress: () => void
  onDelete: () => void
}

export function AnnouncementTemplateTile({
  template,
  hasCreator,
  onPress,
  onDelete,
}: AnnouncementTemplateTileProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  const {user} = useSession()
  const {title, body, type, target_scope, creator, created_by_user_id} = template
  const name = creator && fullNameOf(creator)
  // The dialog is awaited, so onDelete runs only after a clear yes; any other answer leaves the
  // template as it is.
  const confirmAndDeleteTemplate = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('Delete'),
      message: t('Are you sure you want to delete', {name: title}),
      confirmLabel: t('Delete'),
      isDestructive: true,
    })
    if (isSure) onDelete()
  }
  // The delete button depends on the creator's id being that of the signed-in user, so a
  // colleague's template in the school's list can be picked but not deleted from here. An empty
  // body is left out altogether, and a long one is cut after four lines.
  return (
    <SurfaceCard
      padding={space.medium}
      label={title}
      onPress={onPress}
      trailing={
        created_by_user_id === user?.id ? (
          <IconButton
            icon={trashIcon}
            label={t('Delete')}
            color={colors.asText(colors.error)}
            onPress={confirmAndDeleteTemplate}
          />
        ) : null
      }
    >
      <View style={stacked.tight}>
        <Text weight="medium" numberOfLines={2}>
          {title}
        </Text>
        {body ? (
          <MarkupTextView body={body} variant="label" tone="muted" numberOfLines={4} hasLinks={false} />
        ) : null}
        <View style={wrapped.small}>
          <StatusChip isDense label={postTypeLabel(type, texts)} color={colors.brand} />
          <StatusChip isDense label={targetScopeLabel(target_scope, texts)} color={colors.mutedText} />
          {hasCreator && name ? (
            <Text variant="caption" tone="muted">
              {t('notif.tpl.byCreator', {name})}
            </Text>
          ) : null}
        </View>
      </View>
    </SurfaceCard>
  )
}
