import {page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import type {School} from '../../service/School'
import type {StudentLocationListInput, StudentProfile} from '../../service/schema.generated'
import {notify} from '../messages/notify'
import {fullNameOf} from '../people/fullNameOf'
import {officeOf, studentOfUser, studentScopeOf} from '../people/scope'
import {busesOfCrew} from '../transport/buses'
import {findStudents} from './findStudents'
import {parentsOf} from './parentLinks'

/** The day on which a student's parents were last asked for their home's location. */
const askedOn = new WeakMap<School, Map<string, string>>()
const daysOf = (school: School) => {
  const days = askedOn.get(school) ?? new Map<string, string>()
  askedOn.set(school, days)
  return days
}

export const rules: Rules = {
  computed: {
    StudentProfile: {
      parent_app_active: ({user_id}, school) => parentsOf(school, user_id).some(({auth}) => auth),
      location_request_sent_today: ({user_id}, school) => daysOf(school).get(user_id) === school.today,
    },
  },

  queries: {
    studentLocationList(call, {input}) {
      call.requirePermission('BUS_VIEW', 'BUS_STUDENT_ASSIGN', 'BUS_TRIP_OPERATE')
      const found = findStudents(call.school, input?.filter ?? {}).filter(
        student => studentScopeOf(call)(student) && isAskedFor(student, input ?? {}),
      )
      return page(found, input)
    },
  },

  mutations: {
    /** Points that are not sent stay. A decision on a parent's suggestion ends its review. */
    studentHomeLocationSet(call, {input: {student_user_id, review_outcome, ...points}}) {
      call.requirePermission('BUS_STUDENT_ASSIGN', 'BUS_MANAGE', 'BUS_TRIP_OPERATE')
      const {school, user} = call
      const student = studentOfUser(call, student_user_id)
      const {home_latitude, home_longitude} = points
      school.StudentProfile.change(student, {
        ...points,
        staff_location_changed_at: school.service.clock.instant(),
        ...(review_outcome && {location_review_pending: false}),
      })
      for (const rider of school.BusStudent.where({student_user_id}))
        school.BusStudent.change(rider, {home_latitude, home_longitude})
      if (review_outcome) {
        notify(school, parentsOf(school, student_user_id), {
          title: {
            ar: `راجعت المدرسة موقع منزل ${fullNameOf(student.user)}`,
            en: `The school has reviewed the home location of ${fullNameOf(student.user)}`,
          },
          ...aboutPlace(student),
          event: 'bus.location_reviewed',
          sender: user,
        })
      }
      return student
    },

    /** Parents are asked once a day. */
    studentLocationRequestNotify(call, {input: {student_user_ids}}) {
      call.requirePermission('BUS_STUDENT_ASSIGN', 'BUS_MANAGE')
      const {school, user} = call
      const students = student_user_ids.map(id => studentOfUser(call, id))
      const due = students.filter(student => !student.location_request_sent_today)
      const requested = due.map(({user_id}) => user_id)
      const skipped = student_user_ids.filter(id => !requested.includes(id))
      for (const student of due) {
        daysOf(school).set(student.user_id, school.today)
        notify(school, parentsOf(school, student.user_id), {
          title: {
            ar: `حدّدوا موقع منزل ${fullNameOf(student.user)}`,
            en: `Please set the home location of ${fullNameOf(student.user)}`,
          },
          ...aboutPlace(student),
          event: 'bus.location_request',
          sender: user,
        })
      }
      return {
        requested_student_user_ids: requested,
        skipped_student_user_ids: skipped,
        requested_count: requested.length,
        skipped_count: skipped.length,
      }
    },
  },

  controls: {
    /** A parent moves a student's home on the map, and the staff have to review that. */
    suggestLocation: ({schools: [school]}, {student_user_id}: {student_user_id?: string}) =>
      suggest(school!, nextWithHome(school!, student_user_id)),
  },

  /**
   * Some parents have moved, and some want their child brought elsewhere than home. Other riders have no known home,
   * and a few have no place on a trip yet.
   */
  sample({full}) {
    const isKnown = ({home_latitude}: StudentProfile) => home_latitude !== null
    const students = full.StudentProfile.all.filter(isKnown)
    const homeless = full.StudentProfile.all.filter(student => !isKnown(student))
    const waiting = [...homeless.filter((_, index) => index % 3 > 0), ...students.slice(-14)]
    for (const {user_id: student_user_id} of waiting)
      full.StudentEnroll.add({mode: 'BUS', student_user_id, academic_year_id: full.currentYear!.id})
    const ways: readonly Suggestion[] = [
      {home: 1},
      {home: 1, elsewhere: 1},
      {elsewhere: 1},
      {home: -1},
      {home: 0.4},
    ]
    const {clock} = full.service
    for (const [index, way] of ways.entries()) {
      const student = students[index * 13]!
      if (index === 3) full.StudentProfile.change(student, {return_latitude: 33.519, return_longitude: 36.29})
      suggest(full, student, way, clock.inSeconds(-3600 * (2 + index * 19)))
    }
  },
}

function isAskedFor(student: StudentProfile, input: StudentLocationListInput) {
  const {home_latitude: latitude, home_longitude: longitude} = student
  const {min_latitude, max_latitude, min_longitude, max_longitude} = input
  const isWithin = (value: number | null, least?: number | null, most?: number | null) =>
    (least ?? most ?? undefined) === undefined ||
    (value !== null && value >= (least ?? value) && value <= (most ?? value))
  return (
    (!input.only_missing_location || latitude === null) &&
    (!input.only_pending_review || student.location_review_pending) &&
    (!input.only_unassigned || student.bus_trip_directions.length === 0) &&
    isWithin(latitude, min_latitude, max_latitude) &&
    isWithin(longitude, min_longitude, max_longitude)
  )
}

const aboutPlace = ({id, user_id}: StudentProfile) =>
  ({
    category: 'BUS',
    entity_type: 'student_profile',
    entity_id: id,
    target_student_user_id: user_id,
  }) as const

/** The given student, else one whose home waits for no review. */
function nextWithHome(school: School, user_id?: string) {
  const [student] = school.StudentProfile.where({user_id, location_review_pending: false}).filter(
    ({home_latitude}) => home_latitude !== null,
  )
  return student!
}

/** How far a parent moves the home, or the place to which the bus brings the student, in some hundred metres. */
interface Suggestion {
  readonly home?: number
  readonly elsewhere?: number
}

function suggest(
  school: School,
  student: StudentProfile & {readonly id: string},
  {home, elsewhere}: Suggestion = {home: 1},
  parent_location_changed_at = school.service.clock.instant(),
) {
  const {home_latitude, home_longitude} = student
  school.StudentProfile.change(student, {
    ...(home && {
      parent_home_latitude: home_latitude! + 0.003 * home,
      parent_home_longitude: home_longitude! + 0.002 * home,
    }),
    ...(elsewhere && {
      parent_return_latitude: home_latitude! - 0.005 * elsewhere,
      parent_return_longitude: home_longitude! + 0.004 * elsewhere,
    }),
    parent_location_changed_at,
    location_review_pending: true,
  })
  const drivers = school.User.where({role: 'DRIVER'}).filter(driver => {
    const own = busesOfCrew(school, driver)
    return student.bus_students.some(({bus_id}) => own.has(bus_id))
  })
  notify(school, [...officeOf(school, student, 'BUS_STUDENT_ASSIGN'), ...drivers], {
    title: {
      ar: `موقع منزل بانتظار الموافقة: ${fullNameOf(student.user)}`,
      en: `Home location to review: ${fullNameOf(student.user)}`,
    },
    ...aboutPlace(student),
    event: 'bus.location_review',
    at: parent_location_changed_at,
  })
}
