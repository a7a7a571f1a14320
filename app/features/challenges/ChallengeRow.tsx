import {View} from 'react-native'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {formatRelativeTimeText} from '#/components/format/relativeTime'
import {useNow} from '#/components/format/useNow'
import {IconButton} from '#/components/IconButton'
import {RowName} from '#/components/rowName'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {NotificationDetailBloc} from '#/features/announcement-detail/NotificationDetailBloc'
import {challengeIconEmoji} from '#/features/announcements/challengeIcons'
import {AddPointButton} from '#/features/challenges/AddPointButton'
import {AnnouncementActionsCubit} from '#/features/challenges/AnnouncementActionsCubit'
import {openPointForm} from '#/features/challenges/openPointForm'
import type {ChallengePointEntry, ChallengeRosterRow} from '#/features/challenges/records'
import {useBusy} from '#/features/challenges/useBusy'
import {trashIcon} from '#/icons/trashIcon'
import {UserAvatar} from '#/school/files/UserAvatar'
import {fullNameOf} from '#/session/fullNameOf'
import {isDriverSession} from '#/session/permissions'
import {studentNameOf} from '#/session/studentNameOf'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {runSingleFlight} from '#/state/runSingleFlight'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** One student's points: a tap on the row gives another, a tap on the points takes one back. */
export function ChallengeRow({row}: {row: ChallengeRosterRow}) {
  const {t} = useTexts()
  const colors = useColors()
  const isLarge = useIsTextLarge()
  const challenge = useHolder(AnnouncementActionsCubit)
  const {maxPoints, isActive} = useHolderState(challenge, state => state.roster)
  const [isBusy, whileBusy] = useBusy()
  const {student_user_id: id, points_count: count, completed, student} = row
  const name = studentNameOf(row)
  const page = usePage()
  const award = () =>
    openPointForm(page, {
      id: `${challenge.announcementId} ${id}`,
      rowName: name,
      add: note => challenge.addPoint(id, note),
      list: () => challenge.pointsOf(id),
    })
  const mayChange = !isDriverSession(useSession())
  const takeBack = useTakeBackPoint(row, whileBusy)
  const standing = [name, t('studentChallenges.progress', {count, max: maxPoints})]
  return (
    <SurfaceCard
      padding={space.medium}
      label={[...standing, ...(completed ? [t('challenge.completedPill')] : [])].join(', ')}
      {...(count > 0 && mayChange && {onPress: () => void takeBack()})}
      trailsBelow={isLarge}
      trailing={
        <View style={{alignSelf: isLarge ? 'flex-end' : 'auto'}}>
          <AddPointButton
            isBusy={isBusy}
            isDisabled={!isActive || count >= maxPoints}
            onPress={() => void award()}
          />
        </View>
      }
    >
      <View style={beside.medium}>
        <UserAvatar fileId={student?.avatar_file_id} name={name} radius={18} />
        <View style={{flex: 1, gap: space.tiny}}>
          <View style={[wrapped.small, {rowGap: 0}]}>
            <Text weight="medium" numberOfLines={2}>
              {name}
            </Text>
            {completed ? (
              <StatusChip isDense label={t('challenge.completedPill')} color={colors.success} />
            ) : null}
          </View>
          <Points count={count} max={maxPoints} />
        </View>
      </View>
    </SurfaceCard>
  )
}

/** As many signs as there can be points; those still to come are pale. */
function Points({count, max}: {count: number; max: number}) {
  const icon = useHolderState(useHolder(NotificationDetailBloc), ({post}) => post?.challenge_icon)
  const given = Math.min(count, max)
  // A large class has hundreds of them: each kind is one text.
  const some = (number: number) => Array(number).fill(challengeIconEmoji(icon)).join('\u2009')
  return (
    <View aria-hidden style={{flexDirection: 'row', flexWrap: 'wrap', columnGap: space.tiny}}>
      {given > 0 ? <Text size={18}>{some(given)}</Text> : null}
      {given < max ? (
        <View style={{opacity: 0.25}}>
          <Text size={18}>{some(max - given)}</Text>
        </View>
      ) : null}
    </View>
  )
}

/** Lets the user choose among a student's points, and takes the chosen one back. */
function useTakeBackPoint(
  row: ChallengeRosterRow,
  whileBusy: <Result>(action: () => Promise<Result>) => Promise<Result>,
) {
  const {t} = useTexts()
  const page = usePage()
  const challenge = useHolder(AnnouncementActionsCubit)
  const {student_user_id: id} = row
  return () =>
    runSingleFlight('challenge-points', id, async () => {
      const here = service(Router).current
      let points: readonly ChallengePointEntry[] | undefined
      const load = async () => {
        points = await challenge.pointsOf(id)
      }
      await whileBusy(() => saveOnce('challenge-points-load', id, load))
      if (!points || service(Router).current !== here) return
      if (points.length === 0) return showAppSnackbar(t('challenge.roster.pointsUnavailable'))
      const shown = points
      const pointId = await openSheet<string>(page, close => (
        <PointsSheet name={studentNameOf(row)} points={shown} onPick={close} />
      ))
      if (!pointId) return
      const isSure = await showConfirmDialog(page, {
        title: t('challenge.roster.deletePoint'),
        subject: studentNameOf(row),
        message: t('challenge.roster.deletePointConfirm'),
        confirmLabel: t('Delete'),
        isDestructive: true,
      })
      if (!isSure) return
      await whileBusy(() => saveOnce('challenge-point-delete', pointId, () => challenge.deletePoint(pointId)))
    })
}

interface PointsSheetProps {
  name: string
  points: readonly ChallengePointEntry[]
  onPick: (id: string) => void
}

function PointsSheet({name, points, onPick}: PointsSheetProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const now = useNow()
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      <Text role="heading" variant="title">
        {name}
      </Text>
      <SheetScroll contentContainerStyle={stacked.medium}>
        {points.map(({id, awarded_at, awarded_by, note}) => {
          const time = formatRelativeTimeText(awarded_at, now, texts)
          const detail = [note?.trim(), awarded_by && fullNameOf(awarded_by)].filter(Boolean).join(' · ')
          return (
            <RowName key={id} name={time}>
              <View style={beside.medium}>
                <View style={{flex: 1}}>
                  <Text weight="medium">{time}</Text>
                  {detail ? (
                    <Text variant="caption" tone="muted">
                      {detail}
                    </Text>
                  ) : null}
                </View>
                <IconButton
                  icon={trashIcon}
                  label={t('challenge.roster.deletePoint')}
                  color={colors.asText(colors.error)}
                  onPress={() => onPick(id)}
                />
              </View>
            </RowName>
          )
        })}
      </SheetScroll>
    </View>
  )
}
