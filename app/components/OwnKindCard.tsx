import type {ReactNode} from 'react'
import {View} from 'react-native'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import type {MoreOptionsItem} from '#/components/floating/openMenu'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {pauseIcon} from '#/icons/pauseIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {playIcon} from '#/icons/playIcon'
import {prohibitIcon} from '#/icons/prohibitIcon'
import {trashIcon} from '#/icons/trashIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface OwnKindCardProps {
  name: string
  isActive: boolean
  /** The handle by which the row is dragged. */
  handle: ReactNode
  picture: ReactNode
  detail?: string
  /** More chips, beside the one that says that it is switched off. */
  chips?: ReactNode
  onPress?: () => void
  onEdit: () => void
  onActivate: (isActive: boolean) => void
  deleteQuestion: string
  onDelete: () => void
  /** The further actions in its menu. */
  actions?: readonly MoreOptionsItem[]
}

/** Something that a school has made for itself: a type of announcement, a field of its students' records. */
export function OwnKindCard({
  name,
  isActive,
  handle,
  picture,
  detail,
  chips,
  onPress,
  onEdit,
  onActivate,
  deleteQuestion,
  onDelete,
  actions = [],
}: OwnKindCardProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const remove = async () => {
    const question = {subject: name, message: deleteQuestion, confirmLabel: t('Delete')}
    if (await confirmDeletion(page, question)) onDelete()
  }
  return (
    <SurfaceCard
      padding={space.medium}
      {...(onPress && {label: name, onPress})}
      trailing={
        <>
          <MoreOptionsButton
            items={[
              {icon: pencilSimpleIcon, label: t('Edit'), onPress: onEdit},
              ...actions,
              {
                icon: isActive ? pauseIcon : playIcon,
                label: t(isActive ? 'customTypes.deactivate' : 'customTypes.activate'),
                onPress: () => onActivate(!isActive),
              },
              {icon: trashIcon, label: t('Delete'), isDestructive: true, onPress: () => void remove()},
            ]}
          />
          {handle}
        </>
      }
    >
      <View style={beside.medium}>
        {picture}
        <View style={{flex: 1, gap: space.tiny}}>
          <Text weight="medium" tone={isActive ? 'text' : 'muted'} numberOfLines={2}>
            {name}
          </Text>
          {detail ? (
            <Text variant="caption" tone="muted">
              {detail}
            </Text>
          ) : null}
          {isActive && !chips ? null : (
            <View style={wrapped.small}>
              {isActive ? null : (
                <StatusChip
                  isDense
                  icon={prohibitIcon}
                  label={t('customTypes.inactivePill')}
                  color={colors.mutedText}
                />
              )}
              {chips}
            </View>
          )}
        </View>
      </View>
    </SurfaceCard>
  )
}
