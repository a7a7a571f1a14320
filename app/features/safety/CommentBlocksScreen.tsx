import {View} from 'react-native'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {isolatedName} from '#/components/format/isolatedText'
import {useTimeAgo} from '#/components/format/useTimeAgo'
import {HolderList} from '#/components/HolderList'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {Screen} from '#/components/Screen'
import {Spinner} from '#/components/Spinner'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {SafetyBlocksCubit} from '#/features/safety/SafetyBlocksCubit'
import type {CommentBlockEntry} from '#/features/safety/SafetyRepository'
import {lockOpenIcon} from '#/icons/lockOpenIcon'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {UserAvatar} from '#/school/files/UserAvatar'
import {fullNameOf} from '#/session/fullNameOf'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The people who may not comment any more; a block can be lifted here. */
export function CommentBlocksScreen() {
  const {t} = useTexts()
  const blocks = useHolder(SafetyBlocksCubit)
  useLoad(() => blocks.loadBlocks())
  return (
    <Screen title={t('safety.blocks.title')}>
      <HolderList
        holder={blocks}
        part="blocks"
        intro={
          <View style={{marginBottom: space.medium}}>
            <Text variant="label" weight="regular" tone="muted">
              {t('safety.blocks.hint')}
            </Text>
          </View>
        }
        empty={{icon: shieldCheckIcon, message: t('safety.blocks.empty')}}
        nameOf={({user}) => nameOf(user) ?? t('notif.comments.anonymous')}
        row={entry => <CommentBlockEntryTile entry={entry} />}
      />
    </Screen>
  )
}

/** Undefined for somebody without one. */
const nameOf = (person: CommentBlockEntry['user' | 'blocked_by']) =>
  (person && fullNameOf(person)) || undefined

function CommentBlockEntryTile({entry}: {entry: CommentBlockEntry}) {
  const {user, reason, blocked_by, created_at} = entry
  const texts = useTexts()
  const {t} = texts
  const name = nameOf(user) ?? t('notif.comments.anonymous')
  const blocker = nameOf(blocked_by)
  const age = useTimeAgo(created_at)
  const origin = [blocker && t('safety.blocks.by', {name: isolatedName(blocker)}), age].filter(Boolean)
  return (
    <SurfaceCard padding={space.medium} trailing={<UnblockButton entry={entry} />}>
      <View style={beside.medium}>
        <UserAvatar fileId={user?.avatar_file_id} name={name} radius={22} />
        <View style={{flex: 1, gap: space.hair}}>
          <Text weight="medium" numberOfLines={2}>
            {name}
          </Text>
          {reason ? <Text variant="label">{reason}</Text> : null}
          {origin.length > 0 ? (
            <Text variant="caption" tone="muted">
              {origin.join(' · ')}
            </Text>
          ) : null}
        </View>
      </View>
    </SurfaceCard>
  )
}

function UnblockButton({entry: {user}}: {entry: CommentBlockEntry}) {
  const {t} = useTexts()
  const page = usePage()
  const blocks = useHolder(SafetyBlocksCubit)
  const {unblocking} = useHolderState(blocks)
  if (!user) return null
  if (unblocking.has(user.id)) {
    return (
      <View style={{width: 44, alignItems: 'center'}}>
        <Spinner size={20} />
      </View>
    )
  }
  const confirmUnblockCommentUser = async () => {
    const question = {title: t('safety.unblockConfirmTitle'), confirmLabel: t('safety.blocks.unblock')}
    if (!(await showConfirmDialog(page, {...question, subject: fullNameOf(user)}))) return
    await saveOnce('comment-unblock', user.id, async () => {
      await blocks.unblockUser(user.id)
      showAppSnackbar(t('safety.unblockedSnack'), 'success')
    })
  }
  return (
    <MoreOptionsButton
      items={[{icon: lockOpenIcon, label: t('safety.blocks.unblock'), onPress: confirmUnblockCommentUser}]}
    />
  )
}
