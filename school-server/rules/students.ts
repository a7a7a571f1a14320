import {newestFirst, page} from '../lists'
import type {Rules} from '../Rules'
import type {School} from '../School'
import type {StudentListInputFilter, StudentProfile, StudentWithoutTrip} from '../schema.generated'
import {scopeOf} from '../scope'
import {matchesSearch} from '../text'

export const rules: Rules = {
  computed: {
    StudentProfile: {
      notes_skills_count: ({user_id}, {Announcement}) =>
        Announcement.count({target_student_user_id: user_id, type: 'NOTES_SKILLS', is_sent: true}),
      home_positives_count: ({user_id}, {HomePositive}) => HomePositive.count({student_user_id: user_id}),
      active_cards_count: ({user_id}, {StudentCredential}) =>
        StudentCredential.count({student_user_id: user_id, is_active: true}),
      bus_students: ({user_id}, {BusStudent}) => BusStudent.where({student_user_id: user_id}),
      bus_trip_directions: ({bus_students}) => [
        ...new Set(
          bus_students.flatMap(({template_memberships}) => template_memberships.map(ride => ride.direction)),
        ),
      ],
    },
  },

  queries: {
    studentGet(call, {id}) {
      call.requirePermission('STUDENT_VIEW')
      return call.school.StudentProfile.get(id)
    },

    studentList(call, {input}) {
      call.requirePermission('STUDENT_VIEW')
      return page(findStudents(call.school, input.filter ?? {}).filter(scopeOf(call)), input, newestFirst)
    },
  },
}

/** The students that a list asks for, in the order in which they came to the school. */
export function findStudents(school: School, filter: StudentListInputFilter): readonly StudentProfile[] {
  const {search, without_trip, without_tuition_plan, bus_enrolled, ...place} = filter
  const thisYear = {academic_year_id: school.currentYear?.id}
  return school.StudentProfile.where(place).filter(student => {
    const {user_id, user, student_number, custom_id} = student
    const ofStudent = {student_user_id: user_id, ...thisYear}
    return (
      matchesSearch(search, [user.first_name, user.last_name, student_number, custom_id]) &&
      (!without_trip || lacksTrip(student, without_trip)) &&
      (!without_tuition_plan || school.TuitionPlan.count(ofStudent) === 0) &&
      (!bus_enrolled || school.StudentEnroll.count({...ofStudent, mode: 'BUS'}) > 0)
    )
  })
}

function lacksTrip({bus_trip_directions}: StudentProfile, without: StudentWithoutTrip) {
  const goes = bus_trip_directions.includes('GO_TO_SCHOOL')
  const returns = bus_trip_directions.includes('RETURN_FROM_SCHOOL')
  return {ANY: !goes && !returns, GO: !goes, RETURN: !returns, INCOMPLETE: !goes || !returns}[without]
}
