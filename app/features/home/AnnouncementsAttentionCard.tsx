/*
 * Shows a card that opens the announcements page of the user's role, with a pill for each count
 * above zero. The unread count comes from the badge counts, the number awaiting approval from a
 * holder that the card itself asks to reload. Both become translated texts that serve twice, as
 * pills and as part of the card's spoken label.
 */
import {View} from 'react-native'
import {FittingText} from '#/components/FittingText'
import {Icon} from '#/components/Icon'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {TilePicture} from '#/components/TilePicture'
import {PendingApprovalsCubit} from '#/features/announcements/PendingApprovalsCubit'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import {useBadgeCount} from '#/school/notifications/useBadgeCount'
import {isCurrentUserTeacher, isSupervisorInContext} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside, wrapped} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** Leads to the announcements, with the number of those that want to be read or approved. */
export function AnnouncementsAttentionCard() {
  const {t} = useTexts()
  const isLarge = useIsTextLarge()
  const colors = useColors()
  const session = useSession()
  const approvals = useHolder(PendingApprovalsCubit)
  // Until a number has been loaded this counts as 0, so no approval pill appears meanwhile.
  const awaiting = useHolderState(approvals, state => state.value ?? 0)
  const unread = useBadgeCount('announcements_unread')
  // Whether the user is a supervisor in the present context is a dependency too, so a change of it
  // loads the number again.
  useLoad(() => approvals.reload(), [approvals, isSupervisorInContext(session)])

  // A count of zero adds nothing: with 3 unread and 0 awaiting there is one text, and with none
  // the row of pills is left out.
  const news = [
    ...(unread > 0 ? [t('posts.home.needAttention', {count: unread})] : []),
    ...(awaiting > 0 ? [t('posts.home.awaitingMyApproval', {count: awaiting})] : []),
  ]
  const open = async () => {
    const home = isCurrentUserTeacher(session) ? 'teacher' : 'supervisor'
    // The filter is set only for unread announcements. With nothing but approvals waiting, the
    // page opens without it.
    await service(Router).push(`/${home}/announcements`, unread > 0 ? {needsAttention: true} : undefined)
    // Started only after the push has been awaited, and not awaited itself.
    void service(BadgeCountsCubit).refresh()
  }
  return (
    <SurfaceCard label={[t('ann.title'), ...news].join(', ')} onPress={open}>
      <View style={beside.medium}>
        <TilePicture icon={megaphoneSimpleIcon} color={colors.warmAccent} />
        <View style={{flex: 1, gap: space.tight}}>
          <FittingText weight="bold" numberOfLines={1} text={t('ann.title')} size={17} room={210} />
          {news.length > 0 ? (
            <View style={wrapped.tight}>
              {news.map(text => (
                <AttentionCountPill key={text} text={text} />
              ))}
            </View>
          ) : null}
        </View>
        {isLarge ? null : (
          <Icon icon={caretRightIcon} size={20} color={colors.asText(colors.mutedText)} directional />
        )}
      </View>
    </SurfaceCard>
  )
}

/**
 * Never wider than the card's column: a long text is cut to one line instead of pushing the pill
 * out.
 */
function AttentionCountPill({text}: {text: string}) {
  const colors = useColors()
  return (
    <View
      style={{
        maxWidth: '100%',
        paddingHorizontal: space.medium,
        paddingVertical: space.hair,
        borderRadius: corners.round,
        backgroundColor: withOpacity(colors.error, tinted),
      }}
    >
      <Text variant="caption" weight="medium" tone="error" numberOfLines={1}>
        {text}
      </Text>
    </View>
  )
}
