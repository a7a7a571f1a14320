import {View} from 'react-native'
import {ErrorNotice} from '#/components/ErrorNotice'
import {ErrorView} from '#/components/ErrorView'
import {formatDayAndMonthName, parseIsoDate} from '#/components/format/dates'
import {useToday} from '#/components/format/useNow'
import {SkeletonList} from '#/components/SkeletonList'
import {Text} from '#/components/Text'
import {useRefreshWhenShownAgain} from '#/components/useRefreshWhenShownAgain'
import {openAnnouncementComposer} from '#/features/announcements/openAnnouncementComposer'
import {BannersCubit} from '#/features/banners/BannersCubit'
import {buildTeacherDayRequest} from '#/features/home/buildTeacherDayRequest'
import {HomeContent} from '#/features/home/HomeContent'
import {HomeDashboardBloc} from '#/features/home/HomeDashboardBloc'
import {HomePage} from '#/features/home/HomePage'
import {HomeSectionHeader} from '#/features/home/HomeSectionHeader'
import {openStudentsForSection} from '#/features/home/openServices'
import {ServiceGrid} from '#/features/home/ServiceGrid'
import {shownTiles} from '#/features/home/ServiceTile'
import {TeachingCard} from '#/features/home/TeachingCard'
import {TodaySchedule} from '#/features/home/TodaySchedule'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {studentIcon} from '#/icons/studentIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import {canCreateAnnouncement, permissionAllowed} from '#/session/permissions'
import {SessionBloc} from '#/session/SessionBloc'
import {SessionScopeLoader} from '#/session/SessionScopeLoader'
import type {SessionState} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {wrapped} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'
import {useSame} from '#/state/useSame'

/** A teacher's day: the next step, today's lessons, and their classes. */
export function TeacherHomePage() {
  const {t} = useTexts()
  const session = useSession()
  const home = useHolder(HomeDashboardBloc)
  const banners = useHolder(BannersCubit)
  const {teacherDay, loads} = useHolderState(home)
  const request = useSame(buildTeacherDayRequest(session, useToday()))

  useLoad(() => request && home.loadTeacherDay(request), [home, request])
  useRefreshWhenShownAgain(() => {
    void service(SessionScopeLoader).reloadTeacherAssignments()
    void home.reload('teacherDay')
    void banners.reload('banners')
  })

  const failure = request ? loads.teacherDay?.error : session.scopeError
  if (!teacherDay && failure) {
    const retry = () => (request ? home.loadTeacherDay(request) : service(SessionBloc).retryScope())
    return <ErrorView error={failure} onRetry={() => void retry()} />
  }
  return (
    <HomePage>
      <HomeContent>
        <HomeSectionHeader title={t('Operations')} />
        <ServiceGrid tiles={operations(session)} color="brand" />
        <View style={[wrapped.small, {alignItems: 'flex-end', justifyContent: 'space-between'}]}>
          <HomeSectionHeader title={t('Today Schedule')} />
          <DateChip />
        </View>
        {loads.teacherDay?.error ? (
          <ErrorNotice error={loads.teacherDay.error} onRetry={() => void home.reload('teacherDay')} />
        ) : null}
        {teacherDay ? <TodaySchedule day={teacherDay} /> : <SkeletonList count={3} itemHeight={76} />}
        <HomeSectionHeader title={t('teacher.home.teaching')} />
        {session.teacherAssignmentsLoaded ? (
          <TeachingCard assignments={session.teacherAssignments} />
        ) : (
          <SkeletonList count={1} />
        )}
      </HomeContent>
    </HomePage>
  )
}

const operations = (session: SessionState) =>
  shownTiles([
    [permissionAllowed(session, 'STUDENT_VIEW'), 'Students', studentIcon, openStudentsForSection, 'indigo'],
    [true, 'Record Attendance', userCheckIcon, '/supervisor/attendance/batch', 'success'],
    [
      canCreateAnnouncement(session),
      'Create Notification',
      megaphoneSimpleIcon,
      page => openAnnouncementComposer(page, '/teacher/notifications/create'),
      'warmAccent',
    ],
  ])

function DateChip() {
  const {language} = useTexts()
  const colors = useColors()
  const today = parseIsoDate(useToday())!
  return (
    <View
      style={{
        paddingHorizontal: space.medium,
        paddingVertical: space.hair,
        borderRadius: corners.round,
        backgroundColor: withOpacity(colors.brand, tinted),
      }}
    >
      <Text variant="caption" weight="medium" tone="accent">
        {formatDayAndMonthName(today, language)}
      </Text>
    </View>
  )
}
