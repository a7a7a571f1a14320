import {Button} from '#/components/Button'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {NotificationDetailBloc} from '#/features/announcement-detail/NotificationDetailBloc'
import {ChallengeTerms} from '#/features/announcements/ChallengeTerms'
import {mayModerate} from '#/features/announcements/postRights'
import {AnnouncementActionsCubit} from '#/features/challenges/AnnouncementActionsCubit'
import {useBusy} from '#/features/challenges/useBusy'
import {playIcon} from '#/icons/playIcon'
import {stopIcon} from '#/icons/stopIcon'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

/** The reward of the challenge, and for those who run it the switch that ends it. */
export function ChallengeHeader() {
  const {t} = useTexts()
  const colors = useColors()
  const session = useSession()
  const challenge = useHolder(AnnouncementActionsCubit)
  const detail = useHolder(NotificationDetailBloc)
  const {items, maxPoints, isActive} = useHolderState(challenge, state => state.roster)
  const completed = items.filter(row => row.completed).length
  const {post} = useHolderState(detail)
  const [isBusy, whileBusy] = useBusy()
  const mayManage = post && mayModerate(post, session)
  const toggle = () =>
    whileBusy(() =>
      saveOnce('challenge-active', post?.id, async () => {
        await challenge.setChallengeActive(!isActive)
        void detail.refresh()
      }),
    )
  return (
    <SurfaceCard padding={space.large} style={stacked.medium}>
      <ChallengeTerms
        icon={post?.challenge_icon}
        points={maxPoints}
        isActive={isActive}
        reward={post?.challenge_reward}
      >
        {completed > 0 ? (
          <StatusChip label={t('challenge.completedCount', {count: completed})} color={colors.success} />
        ) : null}
      </ChallengeTerms>
      {mayManage ? (
        <Button
          isWide
          look="tinted"
          icon={isActive ? stopIcon : playIcon}
          label={t(isActive ? 'challenge.end' : 'challenge.resume')}
          isBusy={isBusy}
          onPress={() => void toggle()}
        />
      ) : null}
    </SurfaceCard>
  )
}
