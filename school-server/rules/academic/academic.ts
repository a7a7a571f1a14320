import {backwards, by, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, filledIfGiven, invalid, Refusal} from '../../service/refusals'
import type {School} from '../../service/School'
import type {Grade, Section} from '../../service/schema.generated'
import {idsOf, keepAudiences, redirectPlanned} from '../announcements/postAudience'
import {addUsualFee} from '../fees/usualFee'
import {handOnTickets} from '../messages/ticketMembers'
import {scopeOf} from '../people/scope'
import {makeCurrent, tellOfTerm} from './makeCurrent'

export const rules: Rules = {
  computed: {
    Section: {
      student_count: ({id}, {StudentEnroll}) => StudentEnroll.count({section_id: id, mode: 'GRADE'}),
    },
  },

  queries: {
    academicYearList: ({school}, {input}) =>
      page(school.AcademicYear.all, input, backwards(by('start_date'))),

    termList: ({school}, {input}) => page(school.Term.where(input.filter), input, by('start_date')),

    gradeList(call, {input}) {
      const isInScope = scopeOf(call)
      const {Grade, Section} = call.school
      const isOwn = (grade_id: string) =>
        isInScope({grade_id}) ||
        Section.where({grade_id}).some(({id}) => isInScope({grade_id, section_id: id}))
      return page(
        Grade.all.filter(({id}) => isOwn(id)),
        input,
        by('order'),
      )
    },

    gradeDeletePreview(call, {id}) {
      call.requirePermission('GRADE_DELETE')
      const grade = call.school.Grade.get(id)
      const counts = linkedToGrade(call.school, grade)
      const blockers = gradeBlockers(counts)
      return {
        grade_id: grade.id,
        name: grade.name,
        ...counts,
        blockers: blockers.map(({code}) => code),
        blocker_messages: blockers.map(({words}) => call.say(words)),
        can_delete: blockers.length === 0,
      }
    },

    sectionList(call, {input}) {
      const isInScope = scopeOf(call)
      const sections = call.school.Section.where(input.filter)
      return page(
        sections.filter(({id, grade_id}) => isInScope({grade_id, section_id: id})),
        input,
        (one, other) => one.grade.order - other.grade.order || one.order - other.order,
      )
    },

    sectionDeletePreview(call, {id}) {
      call.requirePermission('SECTION_DELETE')
      const section = call.school.Section.get(id)
      const counts = linkedToSection(call.school, section)
      const isEmpty = counts.students_count + counts.other_year_enrollments_count === 0
      return {
        section_id: section.id,
        name: section.name,
        grade_id: section.grade_id,
        academic_year_id: section.academic_year_id,
        ...counts,
        move_targets: sectionsBeside(call.school, section),
        blockers: isEmpty ? [] : [hasStudents.code],
        blocker_messages: isEmpty ? [] : [call.say(hasStudents.words)],
        can_delete_without_move: isEmpty,
      }
    },
  },

  mutations: {
    adminTermSetCurrent(call, {id}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {school} = call
      const term = school.Term.get(id)
      makeCurrent(school, term.academic_year_id, term.id)
      tellOfTerm(call)
      return term
    },

    adminTermDelete(call, {id}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {school} = call
      const term = school.Term.get(id)
      if (term.is_current) throw conflict(currentTermStays)
      if (school.Assessment.count({term_id: id}) > 0) throw conflict(termHasAssessments)
      school.ScheduleSlot.removeWhere({term_id: id})
      school.Term.remove(term)
      return true
    },

    gradeCreate(call, {input}) {
      call.requirePermission('GRADE_CREATE')
      const grade = call.school.Grade.add({...input, name: filled('name', input.name)})
      addUsualFee(call.school, grade)
      return grade
    },

    gradeUpdate(call, {input}) {
      call.requirePermission('GRADE_UPDATE')
      const {Grade} = call.school
      return Grade.change(Grade.get(input.id), {...input, name: filledIfGiven('name', input.name)})
    },

    gradeDelete(call, {id}) {
      call.requirePermission('GRADE_DELETE')
      const {school} = call
      const grade = school.Grade.get(id)
      const blockers = gradeBlockers(linkedToGrade(school, grade))
      if (blockers[0]) throw new Refusal('CONFLICT', blockers[0].words, blockers)
      school.TuitionTemplate.removeWhere({grade_id: id})
      school.StudentRoster.removeWhere({grade_id: id})
      return school.Grade.remove(grade)
    },

    sectionCreate(call, {input}) {
      call.requirePermission('SECTION_CREATE')
      const {school} = call
      const {grade_id, academic_year_id, capacity, order} = input
      school.Grade.get(grade_id)
      school.AcademicYear.get(academic_year_id)
      const last = Math.max(
        0,
        ...school.Section.where({grade_id, academic_year_id}).map(section => section.order),
      )
      return school.Section.add({
        ...input,
        name: filled('name', input.name),
        capacity: checkCapacity(capacity),
        order: order ?? last + 1,
      })
    },

    sectionUpdate(call, {input}) {
      call.requirePermission('SECTION_UPDATE')
      const {Section} = call.school
      return Section.change(Section.get(input.id), {
        ...input,
        name: filledIfGiven('name', input.name),
        capacity: checkCapacity(input.capacity),
      })
    },

    sectionDelete(call, {id, move_to_section_id}) {
      call.requirePermission('SECTION_DELETE')
      const {school} = call
      const section = school.Section.get(id)
      const target = sectionsBeside(school, section).find(other => other.id === move_to_section_id)
      if (!target && school.StudentEnroll.count({section_id: id}) > 0)
        throw conflict(hasStudents.words, hasStudents.code)
      keepAudiences(school, section.academic_year_id, ({target_section_id, target_section_ids}) =>
        idsOf(target_section_id, target_section_ids).includes(id),
      )
      if (target) handOnTickets(school, () => moveEverything(school, section, target))
      school.TeacherAssignment.removeWhere({section_id: id})
      school.ScheduleSlot.removeWhere({section_id: id})
      school.StudentRoster.removeWhere({section_id: id})
      // Keeps the section's assessments, with their marks, as those of the whole subject.
      for (const assessment of school.Assessment.where({section_id: id}))
        school.Assessment.change(assessment, {section_id: null})
      return school.Section.remove(section)
    },
  },
}

function linkedToGrade(school: School, {id}: Grade) {
  const templates = school.TuitionTemplate.where({grade_id: id})
  const enrolled = school.StudentEnroll.where({grade_id: id, mode: 'GRADE'})
  const thisYear = enrolled.filter(({academic_year_id}) => academic_year_id === school.currentYear?.id)
  return {
    sections_count: school.Section.count({grade_id: id}),
    subjects_count: school.Subject.count({grade_id: id}),
    students_count: thisYear.length,
    other_year_enrollments_count: enrolled.length - thisYear.length,
    tuition_templates_count: templates.length,
    tuition_templates_with_plans_count: templates.filter(({linked_plan_count}) => linked_plan_count > 0)
      .length,
    scoped_grants_count: school.UserRole.count({grade_id: id}),
    rosters_count: school.StudentRoster.count({grade_id: id}),
  }
}

function gradeBlockers(linked: ReturnType<typeof linkedToGrade>) {
  return gradeBlockerWords.filter(({code}) => linked[code] > 0)
}

const gradeBlockerWords = [
  {
    code: 'sections_count',
    words: {ar: 'في هذا الصف شُعب. احذفها أولاً.', en: 'This grade has sections. Delete them first.'},
  },
  {
    code: 'subjects_count',
    words: {ar: 'لهذا الصف مواد. احذفها أولاً.', en: 'This grade has subjects. Delete them first.'},
  },
  {
    code: 'students_count',
    words: {ar: 'في هذا الصف طلاب. انقلهم أولاً.', en: 'This grade has students. Move them first.'},
  },
  {
    code: 'other_year_enrollments_count',
    words: {
      ar: 'سُجّل طلاب في هذا الصف في أعوام أخرى.',
      en: 'Students were enrolled in this grade in other years.',
    },
  },
  {
    code: 'tuition_templates_with_plans_count',
    words: {ar: 'ترتبط بهذا الصف أقساط طلاب.', en: 'Students’ tuition plans belong to this grade.'},
  },
] as const

function linkedToSection(school: School, {id, academic_year_id}: Section) {
  const enrolled = school.StudentEnroll.where({section_id: id})
  const sameYear = enrolled.filter(enrollment => enrollment.academic_year_id === academic_year_id)
  return {
    students_count: sameYear.length,
    other_year_enrollments_count: enrolled.length - sameYear.length,
    attendance_count: school.Attendance.count({section_id: id}),
    teacher_assignments_count: school.TeacherAssignment.count({section_id: id}),
    schedule_slots_count: school.ScheduleSlot.count({section_id: id}),
    scoped_grants_count: school.UserRole.count({section_id: id}),
    rosters_count: school.StudentRoster.count({section_id: id}),
    assessments_count: school.Assessment.count({section_id: id}),
    sent_posts_count: school.Announcement.count({target_section_id: id, is_sent: true}),
  }
}

const hasStudents = {
  code: 'SECTION_HAS_STUDENTS',
  words: {
    ar: 'في هذه الشعبة طلاب. اختر شعبة لنقلهم إليها.',
    en: 'This section has students. Choose where they move.',
  },
}

/** Where a section's students can go: the other sections of its grade and year. */
const sectionsBeside = (school: School, {id, grade_id, academic_year_id}: Section) =>
  school.Section.where({grade_id, academic_year_id}).filter(section => section.id !== id)

/** Moves the records of a section's students, and the supervisors who are limited to that section. */
function moveEverything(school: School, from: Section, to: Section) {
  const {StudentProfile, StudentEnroll, StudentRoster, Attendance, Assessment, UserRole} = school
  const moving = [StudentProfile, StudentEnroll, StudentRoster, Attendance, Assessment, UserRole] as const
  for (const records of moving) {
    for (const record of records.where({section_id: from.id}))
      records.change(record as never, {section_id: to.id})
  }
  redirectPlanned(school, from.id, to.id)
  // Joins two sessions of one series on one day.
  for (const session of Assessment.where({section_id: to.id})) {
    const {series_id, occurrence_date, max_score} = session
    const [first] = series_id ? Assessment.where({series_id, section_id: to.id, occurrence_date}) : []
    if (!first || first === session) continue
    for (const mark of school.StudentGrade.where({assessment_id: session.id})) {
      // A student who changed sections that day may have a mark in both sessions: the later one counts.
      const {student_user_id, numeric_score, updated_at} = mark
      const [other] = school.StudentGrade.where({assessment_id: first.id, student_user_id})
      if (other && other.updated_at > updated_at) continue
      if (other) school.StudentGrade.remove(other)
      // The maximum may have been changed between the two sessions.
      const score = numeric_score && numeric_score * (first.max_score / max_score)
      school.StudentGrade.change(mark, {assessment_id: first.id, numeric_score: score})
    }
    school.StudentGrade.removeWhere({assessment_id: session.id})
    Assessment.remove(session)
  }
}

function checkCapacity(capacity: number | null | undefined) {
  if (capacity && capacity < 0)
    throw invalid('capacity', {ar: 'السعة لا تكون سالبة', en: 'The capacity cannot be negative'})
  return capacity
}

const currentTermStays = {
  ar: 'هذا هو الفصل الحالي. اختر فصلاً آخر أولاً.',
  en: 'This is the current term. Choose another first.',
}

const termHasAssessments = {ar: 'في هذا الفصل تقييمات مسجّلة.', en: 'This term has assessments.'}
