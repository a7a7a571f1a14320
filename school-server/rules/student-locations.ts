import type {Rules} from '../Rules'
import type {School} from '../School'

export const rules: Rules = {
  controls: {
    /** A parent moves a student's home on the map; staff are to look at it. */
    suggestLocation: ({schools: [school]}, {student_user_id}: {student_user_id?: string}) =>
      suggestLocation(school!, student_user_id),
  },

  sample: ({full}) => suggestLocation(full),
}

/** Without a student it is about one whose home nobody has moved yet. */
function suggestLocation({StudentProfile, service}: School, user_id?: string) {
  const [student] = StudentProfile.where({user_id, location_review_pending: false}).filter(
    ({home_latitude}) => home_latitude !== null,
  )
  StudentProfile.change(student!, {
    parent_home_latitude: student!.home_latitude! + 0.003,
    parent_home_longitude: student!.home_longitude! + 0.002,
    parent_location_changed_at: service.clock.instant(),
    location_review_pending: true,
  })
}
