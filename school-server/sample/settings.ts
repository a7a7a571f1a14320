import {weekdayOf} from '../service/Clock'
import type {School} from '../service/School'
import type {School as Settings} from '../service/schema.generated'

export function addSettings(
  school: School,
  own: Partial<Settings> & Pick<Settings, 'name' | 'slug' | 'timezone'>,
) {
  const today = weekdayOf(school.service.clock.today(own.timezone))
  school.School.add({
    is_active: true,
    absence_alert_days: 3,
    absence_alert_repeat: 'EVERY_ABSENCE',
    max_unexcused_absence_percent: 15,
    bus_notify_mode: 'AUTO',
    bus_auto_notify_minutes: 5,
    bus_auto_notify_km: 1.5,
    bus_max_speed_kmh: 70,
    bus_overspeed_min_seconds: 20,
    bus_overspeed_reset_seconds: 60,
    parent_bus_map_enabled: true,
    announcement_comments_enabled: true,
    parent_student_edit_enabled: true,
    save_to_gallery_enabled: true,
    photo_high_quality: 'HIGH',
    video_high_quality: 'MEDIUM_720P',
    weekend_days: weekendWithout(today),
    attendance_open_minutes: 7 * 60,
    attendance_close_minutes: 14 * 60,
    storage_limit_mb: 20_480,
    feature_tag_bus: true,
    feature_tag_school_management: true,
    home_positives_enabled: true,
    student_cards_enabled: true,
    school_type: 'SCHOOL',
    overdue_reminder_frequency_days: 7,
    ...own,
  })
}

/** Friday and Saturday, unless today is one of them: the sample school always has lessons today. */
const weekendWithout = (today: number) => {
  if (today === 5) return [0, 6]
  return today === 6 ? [4, 5] : [5, 6]
}
