import {View} from 'react-native'
import {openSheet} from '#/components/floating/openSheet'
import {formatDateMedium} from '#/components/format/dates'
import {HolderList} from '#/components/HolderList'
import {IconLine} from '#/components/IconLine'
import {InfoRow} from '#/components/InfoRow'
import {Pressable} from '#/components/Pressable'
import {RowText} from '#/components/RowText'
import {useNameInRow} from '#/components/rowName'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {challengeIconEmoji} from '#/features/announcements/challengeIcons'
import {Reward} from '#/features/announcements/Reward'
import {AddPointButton} from '#/features/challenges/AddPointButton'
import {openPointForm} from '#/features/challenges/openPointForm'
import {
  type ChallengePointEntry,
  challengeTitle,
  type StudentChallengeProgressItem,
} from '#/features/challenges/records'
import {StudentChallengesHolder} from '#/features/challenges/StudentChallengesHolder'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {lockSimpleIcon} from '#/icons/lockSimpleIcon'
import {noteIcon} from '#/icons/noteIcon'
import {trophyIcon} from '#/icons/trophyIcon'
import {userIcon} from '#/icons/userIcon'
import type {OfStudent} from '#/school/students/records'
import {fullNameOf} from '#/session/fullNameOf'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** A student's challenges, with each point. */
export function StudentChallengesScreen({extra: {studentUserId, studentName}}: ScreenProps<OfStudent>) {
  const {t, language} = useTexts()
  const challenges = useHolder(StudentChallengesHolder)
  const {notFound} = useHolderState(challenges, state => state.challenges)
  useLoad(() => challenges.loadChallenges(studentUserId), [studentUserId])
  return (
    <Screen title={t('studentChallenges.title')} subtitle={studentName}>
      <HolderList
        holder={challenges}
        part="challenges"
        rowHeight={190}
        gap={space.medium}
        keyOf={({announcement}) => announcement.id}
        nameOf={challenge => challengeTitle(challenge, language)}
        empty={
          notFound
            ? {
                icon: lockSimpleIcon,
                message: t('studentChallenges.noAccess'),
                detail: t('studentChallenges.noAccessHint'),
              }
            : {
                icon: trophyIcon,
                message: t('studentChallenges.empty'),
                detail: t('studentChallenges.activeOnly'),
              }
        }
        row={challenge => <ChallengeCard challenge={challenge} studentUserId={studentUserId} />}
        footer={<ActiveOnlyNote />}
      />
    </Screen>
  )
}

function ActiveOnlyNote() {
  const {t} = useTexts()
  return (
    <View style={{paddingTop: space.large}}>
      <IconLine text={t('studentChallenges.activeOnly')} />
    </View>
  )
}

interface ChallengeCardProps {
  challenge: StudentChallengeProgressItem
  studentUserId: string
}

function ChallengeCard({challenge, studentUserId}: ChallengeCardProps) {
  const {t, language} = useTexts()
  const colors = useColors()
  const challenges = useHolder(StudentChallengesHolder)
  const page = usePage()
  const {announcement, points_count: count, max_points: max, completed} = challenge
  const title = challengeTitle(challenge, language)
  const award = () =>
    openPointForm(page, {
      id: `${announcement.id} ${studentUserId}`,
      rowName: title,
      add: note => challenges.addPoint(announcement.id, note),
      list: () => challenges.pointsIn(announcement.id),
    })
  return (
    <SurfaceCard style={stacked.small}>
      <View style={beside.medium}>
        <Text size={28}>{challengeIconEmoji(announcement.challenge_icon)}</Text>
        <RowText
          end={completed ? <StatusChip label={t('challenge.completedPill')} color={colors.success} /> : null}
        >
          <Text weight="medium">{title}</Text>
        </RowText>
      </View>
      <Points challenge={challenge} />
      {count > 0 ? (
        <Text variant="caption" tone="muted">
          {t('studentChallenges.glyphHint')}
        </Text>
      ) : null}
      <Reward text={announcement.challenge_reward} />
      <View style={[wrapped.small, {justifyContent: 'space-between'}]}>
        <Text variant="label" tone="muted">
          {t('studentChallenges.progress', {count, max})}
        </Text>
        <AddPointButton
          isDisabled={announcement.challenge_is_active === false || count >= max}
          onPress={() => void award()}
        />
      </View>
    </SurfaceCard>
  )
}

/** The student's points, each to be looked at, and faintly those still to come. */
function Points({challenge}: {challenge: StudentChallengeProgressItem}) {
  const {announcement, points, points_count, max_points} = challenge
  const emoji = challengeIconEmoji(announcement.challenge_icon)
  return (
    <View style={{flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -space.small}}>
      {Array.from({length: max_points}, (_, index) =>
        index < points_count ? (
          <Point key={points[index]?.id ?? index} number={index + 1} point={points[index]} emoji={emoji} />
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: they are all alike
          <View key={index} aria-hidden style={[pointPlace, {opacity: 0.25}]}>
            <Text size={22}>{emoji}</Text>
          </View>
        ),
      )}
    </View>
  )
}

const pointPlace = {width: 44, height: 44, alignItems: 'center', justifyContent: 'center'} as const

interface PointProps {
  number: number
  point: ChallengePointEntry | undefined
  emoji: string
}

function Point({number, point, emoji}: PointProps) {
  const {t} = useTexts()
  const page = usePage()
  const open = () => point && void openSheet(page, () => <PointDetails point={point} emoji={emoji} />)
  return (
    <Pressable
      label={useNameInRow(t('studentChallenges.point.number', {number}))}
      onPress={open}
      style={[pointPlace, {borderRadius: corners.medium}]}
    >
      <Text size={22}>{emoji}</Text>
    </Pressable>
  )
}

function PointDetails({point, emoji}: {point: ChallengePointEntry; emoji: string}) {
  const {t, language} = useTexts()
  const {awarded_at, awarded_by, note} = point
  return (
    <View style={stacked.large}>
      <View style={beside.medium}>
        <Text size={32}>{emoji}</Text>
        <Text role="heading" variant="title">
          {t('studentChallenges.point.title')}
        </Text>
      </View>
      <InfoRow
        icon={calendarCheckIcon}
        label={t('studentChallenges.point.awardedAt')}
        value={formatDateMedium(awarded_at, language)}
      />
      <InfoRow
        icon={noteIcon}
        label={t('studentChallenges.point.note')}
        value={note?.trim() || t('studentChallenges.point.noNote')}
      />
      <InfoRow
        icon={userIcon}
        label={t('studentChallenges.point.awardedBy')}
        value={awarded_by && fullNameOf(awarded_by)}
      />
    </View>
  )
}
