import type {School} from '../../service/School'
import type {StudentListInputFilter, StudentProfile, StudentWithoutTrip} from '../../service/schema.generated'
import {matchesSearch} from '../../service/text'
import {studentsOf} from '../academic/classes'

export function findStudents(school: School, filter: StudentListInputFilter): readonly StudentProfile[] {
  const {search, without_trip, without_tuition_plan, bus_enrolled, ...place} = filter
  const thisYear = {academic_year_id: school.currentYear?.id}
  const section = school.Section.find(place.section_id)
  const isOfOtherYear = !!section && section.academic_year_id !== school.currentYear?.id
  // A section of another year has the students of that year.
  const students = isOfOtherYear
    ? studentsOf(school, {section_id: section.id}).flatMap(({user_id}) =>
        school.StudentProfile.where({user_id}),
      )
    : school.StudentProfile.where(place)
  return students.filter(student => {
    const {user_id, user, student_number, custom_id, is_active} = student
    const ofStudent = {student_user_id: user_id, ...thisYear}
    return (
      // A search also finds students who have left the school.
      (is_active || isOfOtherYear || !!search?.trim()) &&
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
