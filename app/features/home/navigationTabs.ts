import type {IconShape} from '#/components/Icon'
import {busIcon} from '#/icons/busIcon'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {chatsCircleIcon} from '#/icons/chatsCircleIcon'
import {gearSixIcon} from '#/icons/gearSixIcon'
import {houseIcon} from '#/icons/houseIcon'
import {isDriverSession, permissionAllowed, schoolManagementOn, transportAccess} from '#/session/permissions'
import {isGeneralSupervisorSession, type SessionState} from '#/session/SessionState'
import type {PlainLocation} from '#/shell/router/Pages'
import type {TextKey} from '#/shell/texts/Texts'

export interface NavTabItem {
  readonly path: PlainLocation
  readonly label: TextKey
  readonly icon: IconShape
  /** Shows the number of unread messages. */
  readonly countsMessages?: true
}

const tabs = (...items: readonly (NavTabItem | false)[]) => items.filter(item => item !== false)

const calendarPermissions = ['SCHEDULE_VIEW', 'SCHEDULE_MANAGE', 'ASSESSMENT_VIEW', 'HOLIDAY_MANAGE'] as const

/** The tabs of supervisors and drivers; a school that only runs buses here has a tab for them. */
export function supervisorTabs(session: SessionState): readonly NavTabItem[] {
  const manages = schoolManagementOn(session)
  const transports = transportAccess(session)
  const hasTransportTab = transports && !manages
  return tabs(
    (!hasTransportTab || isGeneralSupervisorSession(session)) && {
      path: '/supervisor/home',
      label: 'Home',
      icon: houseIcon,
    },
    hasTransportTab && {path: '/supervisor/bus-tab', label: 'Transport', icon: busIcon},
    manages &&
      calendarPermissions.some(key => permissionAllowed(session, key)) && {
        path: '/supervisor/calendar',
        label: 'Calendar',
        icon: calendarDotsIcon,
      },
    !isDriverSession(session) &&
      (manages || transports) && {
        path: '/supervisor/contact',
        label: 'Communication',
        icon: chatsCircleIcon,
        countsMessages: true,
      },
    {path: '/supervisor/settings-tab', label: 'tab.services', icon: gearSixIcon},
  )
}

export function teacherTabs(session: SessionState): readonly NavTabItem[] {
  return tabs(
    {path: '/teacher/home', label: 'Home', icon: houseIcon},
    {path: '/teacher/calendar', label: 'Calendar', icon: calendarDotsIcon},
    permissionAllowed(session, 'MESSAGE_VIEW') && {
      path: '/teacher/contact',
      label: 'Communication',
      icon: chatsCircleIcon,
      countsMessages: true,
    },
    {path: '/teacher/settings-tab', label: 'tab.services', icon: gearSixIcon},
  )
}
