import type {School} from '../../service/School'
import type {NotificationEventAudience} from '../../service/schema.generated'

/** The events of which a school sends notices by itself: to staff, to parents or to both. */
export const notificationEvents: {readonly [event: string]: NotificationEventAudience} = {
  'attendance.absent': 'BOTH',
  'attendance.absence_threshold': 'BOTH',
  'behavior.created': 'PARENT',
  'behavior.negative': 'BOTH',
  'grade.entered': 'BOTH',
  'reportcard.published': 'BOTH',
  'exam.scheduled': 'PARENT',
  'exam.reminder': 'PARENT',
  'excuse.submitted': 'STAFF',
  'excuse.reviewed': 'PARENT',
  'fees.assigned': 'PARENT',
  'fees.paid': 'BOTH',
  'fees.due_soon': 'PARENT',
  'fees.overdue': 'BOTH',
  'teacher.assigned': 'STAFF',
  'account.pending_approval': 'STAFF',
  'account.approved': 'BOTH',
  'account.role_assigned': 'STAFF',
  'account.role_removed': 'STAFF',
  'notification.replied': 'STAFF',
  'notification.approval_requested': 'STAFF',
  'notification.approved': 'STAFF',
  'notification.rejected': 'STAFF',
  'gallery.created': 'PARENT',
  'schedule.changed': 'BOTH',
  'enrollment.student': 'STAFF',
  'enrollment.parent_linked': 'BOTH',
  'term.activated': 'BOTH',
  'bus.trip_started': 'PARENT',
  'bus.trip_started_return': 'PARENT',
  'bus.near_home': 'PARENT',
  'bus.manual_notify': 'PARENT',
  'bus.at_stop': 'PARENT',
  'bus.student_ready': 'STAFF',
  'bus.student_not_coming': 'STAFF',
  'bus.student_no_show': 'PARENT',
  'bus.student_boarded': 'PARENT',
  'bus.student_boarded_return': 'PARENT',
  'bus.student_alighted': 'PARENT',
  'bus.trip_arrived': 'PARENT',
  'bus.trip_ended': 'BOTH',
  'bus.overspeed': 'STAFF',
  'bus.staff_assigned': 'STAFF',
  'bus.location_request': 'PARENT',
  'bus.location_review': 'STAFF',
  'bus.location_reviewed': 'PARENT',
  'message.new': 'BOTH',
  'home_positive.changed': 'STAFF',
  'challenge.point_added': 'PARENT',
  'challenge.almost_done': 'PARENT',
  'challenge.completed': 'BOTH',
  'student_data.update_requested': 'PARENT',
  'student_data.update_submitted': 'STAFF',
  'student_data.update_reviewed': 'PARENT',
}

/** The module of the parents' home that silences the event while it is hidden. */
export const silencingModule = ({ParentHomeModuleItem}: School, event: string): string | null =>
  ParentHomeModuleItem.all.find(({event_keys, visible}) => !visible && event_keys.includes(event))?.key ??
  null

/** Whether the school's settings allow notices of the event. */
export function isToldOf(school: School, event: string): boolean {
  const [setting] = school.NotificationSettingState.where({event_key: event})
  return setting?.enabled !== false && silencingModule(school, event) === null
}
