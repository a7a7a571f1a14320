import type {IconShape} from '#/components/Icon'
import type {TileColor} from '#/components/TilePicture'
import {booksIcon} from '#/icons/booksIcon'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {contactlessPaymentIcon} from '#/icons/contactlessPaymentIcon'
import {handCoinsIcon} from '#/icons/handCoinsIcon'
import {handHeartIcon} from '#/icons/handHeartIcon'
import {identificationCardIcon} from '#/icons/identificationCardIcon'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {phoneCallIcon} from '#/icons/phoneCallIcon'
import {smileyIcon} from '#/icons/smileyIcon'
import {stackIcon} from '#/icons/stackIcon'
import {tableIcon} from '#/icons/tableIcon'
import {trophyIcon} from '#/icons/trophyIcon'
import {usersFourIcon} from '#/icons/usersFourIcon'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {type StudentSummary, studentDisplayName} from '#/school/students/records'
import {hasPermission, schoolManagementOn} from '#/session/permissions'
import {SessionCubit} from '#/session/SessionCubit'
import {isCurrentUserTeacher, isSupervisorInContext, type SessionState} from '#/session/SessionState'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {runSingleFlight} from '#/state/runSingleFlight'

/** The numbers that a profile has loaded besides the student's record. */
interface StudentCounts {
  readonly parents: number | undefined
  readonly contacts: number | undefined
  readonly behaviorPosts: number | undefined
  readonly challenges: number | undefined
}

/** The button for one of the pages about a student. */
export type StudentDoor = readonly [
  isOpen: boolean,
  label: TextKey,
  icon: IconShape,
  color: TileColor,
  open: (student: StudentSummary) => unknown,
  /** The number of its records; undefined while that is not known. */
  count?: (student: StudentSummary, counts: StudentCounts) => number | undefined,
]

/** The doors that the signed-in user may open. */
export function studentDoors(session: SessionState): readonly StudentDoor[] {
  const isTeacher = isCurrentUserTeacher(session)
  const isSupervisor = isSupervisorInContext(session)
  const mayEdit = hasPermission(session, 'STUDENT_UPDATE')
  const manages = schoolManagementOn(session)
  const isAcademic = mayEdit || isSupervisor || isTeacher
  const teaches = isAcademic && manages
  const {homePositivesEnabled, studentCardsEnabled, currentTermId} = session
  const hasMarks = teaches && hasPermission(session, 'MARK_VIEW')
  const hasAttendance = teaches && hasPermission(session, 'ATTENDANCE_VIEW')
  const hasTuition = teaches && !isTeacher && hasPermission(session, 'TUITION_VIEW')

  const record =
    (path: RecordPath): StudentDoor[4] =>
    student =>
      service(Router).push(path, student)
  const named =
    (path: NamedPath): StudentDoor[4] =>
    student =>
      service(Router).push(path, nameOf(student))
  const openMarkSheet: StudentDoor[4] = student =>
    service(Router).push('/supervisor/students/mark-sheet', {...nameOf(student), termId: currentTermId})

  const doors: readonly StudentDoor[] = [
    [true, 'student.data', identificationCardIcon, 'brand', record('/supervisor/students/data')],
    [true, 'enroll.title', stackIcon, 'indigo', record('/supervisor/students/enrollments')],
    [manages, 'Subjects', booksIcon, 'warmAccent', record('/supervisor/students/subjects')],
    [
      mayEdit,
      'Parents',
      usersFourIcon,
      'brand',
      record('/supervisor/students/parents'),
      (_, {parents}) => parents,
    ],
    [
      mayEdit,
      'Emergency Contacts',
      phoneCallIcon,
      'warmAccent',
      record('/supervisor/students/emergency-contacts'),
      (_, {contacts}) => contacts,
    ],
    [
      isSupervisor && studentCardsEnabled,
      'Student cards',
      contactlessPaymentIcon,
      'indigo',
      record('/supervisor/students/cards'),
      student => student.active_cards_count,
    ],
    [
      isAcademic,
      'Behavior',
      smileyIcon,
      'warmAccent',
      named('/supervisor/student-behavior'),
      (_, {behaviorPosts}) => behaviorPosts,
    ],
    [
      isAcademic,
      'notes.skills.title',
      notePencilIcon,
      'brand',
      named('/supervisor/student-notes-skills'),
      student => student.notes_skills_count,
    ],
    [
      teaches && homePositivesEnabled,
      'homePositives.title',
      handHeartIcon,
      'warmAccent',
      named('/supervisor/students/home-positives'),
      student => student.home_positives_count,
    ],
    [
      teaches,
      'studentChallenges.title',
      trophyIcon,
      'warmAccent',
      named('/supervisor/students/challenges'),
      (_, {challenges}) => challenges,
    ],
    [hasAttendance, 'Attendance', calendarCheckIcon, 'success', named('/supervisor/attendance/history')],
    [hasMarks, 'Mark Sheet', tableIcon, 'indigo', openMarkSheet],
    [hasTuition, 'Student tuition plans', handCoinsIcon, 'success', openStudentTuitionPlans],
  ]
  return doors.filter(([isOpen]) => isOpen)
}

type RecordPath = `/supervisor/students/${
  | 'data'
  | 'enrollments'
  | 'subjects'
  | 'parents'
  | 'emergency-contacts'
  | 'cards'}`

type NamedPath =
  | '/supervisor/student-behavior'
  | '/supervisor/student-notes-skills'
  | '/supervisor/students/home-positives'
  | '/supervisor/students/challenges'
  | '/supervisor/attendance/history'

const nameOf = (student: StudentSummary) => ({
  studentUserId: student.user_id,
  studentName: studentDisplayName(student),
})

/** The year's name has to be loaded first. */
const openStudentTuitionPlans = (student: StudentSummary) =>
  runSingleFlight('student-tuition', student.user_id, async () => {
    const academicYearId = service(SessionCubit).state.currentAcademicYearId ?? ''
    const calendar = service(AcademicCalendarCubit)
    const page = service(Router).current
    await calendar.ensureYearsLoaded()
    if (service(Router).current !== page) return
    const academicYearName = calendar.state.years.find(({id}) => id === academicYearId)?.name ?? ''
    void service(Router).push('/supervisor/tuition-plans', {
      academicYearId,
      academicYearName,
      ...nameOf(student),
    })
  })
