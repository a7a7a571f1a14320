import {useEffect} from 'react'
import {useRefreshWhenShownAgain} from '#/components/useRefreshWhenShownAgain'
import {openAnnouncementComposer} from '#/features/announcements/openAnnouncementComposer'
import {PendingApprovalsCubit} from '#/features/announcements/PendingApprovalsCubit'
import {BannersCubit} from '#/features/banners/BannersCubit'
import {HomeContent} from '#/features/home/HomeContent'
import {HomeDashboardBloc} from '#/features/home/HomeDashboardBloc'
import {HomePage} from '#/features/home/HomePage'
import {HomeSectionHeader} from '#/features/home/HomeSectionHeader'
import {OverviewFigures} from '#/features/home/OverviewFigures'
import {openTuitionPlans} from '#/features/home/openServices'
import {ServiceGrid} from '#/features/home/ServiceGrid'
import {shownTiles} from '#/features/home/ServiceTile'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {firstAidKitIcon} from '#/icons/firstAidKitIcon'
import {handCoinsIcon} from '#/icons/handCoinsIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {NoYearView} from '#/school/academic/NoYearView'
import {LiveBusTripListCubit} from '#/school/transport/LiveBusTripListCubit'
import {
  buildAccessFlags,
  canCreateAnnouncement,
  canViewTransport,
  hasPermission,
  invitableStaffRoles,
  permissionAllowed,
} from '#/session/permissions'
import {SessionBloc} from '#/session/SessionBloc'
import {isGeneralSupervisorSession, type SessionState} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {withTimeLimit} from '#/session/withTimeLimit'
import {Router} from '#/shell/router/Router'
import {useIsShown} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useLoad} from '#/state/useHolder'
import {useSame} from '#/state/useSame'

/** The school's figures, and the pages that its supervisors open most. */
export function SupervisorHomeTab() {
  const {t} = useTexts()
  const session = useSession()
  const refreshSupervisorDashboard = useSupervisorDashboard(session)
  const actions = session.schoolContextLoaded ? quickActions(session) : []
  const retry = () => {
    if (session.scopeError) void service(SessionBloc).retryScope()
    void refreshSupervisorDashboard()
  }
  return (
    <HomePage onRefresh={() => withTimeLimit(10, refreshSupervisorDashboard()).catch(() => {})}>
      <NoYearView />
      <HomeContent hasAnnouncements={session.schoolManagementEnabled}>
        <OverviewFigures onRetry={retry} />
        {actions.length > 0 ? (
          <>
            <HomeSectionHeader title={t('Quick Actions')} />
            <ServiceGrid tiles={actions} color="brand" />
          </>
        ) : null}
      </HomeContent>
    </HomePage>
  )
}

/** Loads the page's figures, as soon as the session lets it and again when the page comes back. */
function useSupervisorDashboard(session: SessionState): () => Promise<unknown> {
  const home = useHolder(HomeDashboardBloc)
  const trips = useHolder(LiveBusTripListCubit)
  const approvals = useHolder(PendingApprovalsCubit)
  const banners = useHolder(BannersCubit)
  const isShown = useIsShown()
  const access = useSame(buildAccessFlags(session))
  const transports = canViewTransport(session)

  useLoad(() => home.loadOverview(access), [home, access])
  useEffect(
    () => (isShown && transports ? trips.startAutoRefresh() : undefined),
    [trips, isShown, transports],
  )

  const refreshFigures = () => home.loadOverview(access, {isForced: true})
  const refreshRest = () =>
    Promise.all([
      transports && trips.reload('runningTripCount'),
      session.schoolManagementEnabled && approvals.reload(),
      banners.reload('banners'),
    ])
  // All requests in one go would hold up the page that has just come back.
  useRefreshWhenShownAgain(refreshFigures)
  useRefreshWhenShownAgain(refreshRest, 300)
  return () => Promise.all([refreshFigures(), refreshRest(), transports && trips.refresh()])
}

function quickActions(session: SessionState) {
  const manages = session.schoolManagementEnabled
  const mayInvite = hasPermission(session, 'USER_INVITE')
  const createUser = (extra: object) => () => service(Router).push('/supervisor/users/create', extra)
  return shownTiles([
    [
      mayInvite && hasPermission(session, 'STUDENT_CREATE'),
      'Add Student',
      userPlusIcon,
      createUser({initialRole: 'STUDENT', allowedRoles: ['STUDENT', 'PARENT']}),
      'indigo',
    ],
    [
      mayInvite && isGeneralSupervisorSession(session),
      'Add Staff',
      chalkboardTeacherIcon,
      createUser(invitableStaffRoles(session)),
    ],
    [
      canCreateAnnouncement(session),
      'Create Notification',
      megaphoneSimpleIcon,
      page => openAnnouncementComposer(page, '/supervisor/notifications/create'),
      'warmAccent',
    ],
    [
      manages && hasPermission(session, 'ATTENDANCE_RECORD'),
      'Mark Attendance',
      userCheckIcon,
      '/supervisor/attendance/batch',
      'success',
    ],
    [
      manages && permissionAllowed(session, 'TUITION_VIEW'),
      'Tuition Plans',
      handCoinsIcon,
      openTuitionPlans,
      'warmAccent',
    ],
    [
      manages && hasPermission(session, 'ATTENDANCE_UPDATE'),
      'Excuse Review',
      firstAidKitIcon,
      '/supervisor/excuses',
      'success',
    ],
  ])
}
