import type {Call} from '../../service/Call'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, invalid, notFound} from '../../service/refusals'
import type {School} from '../../service/School'
import type {ReportCard, ReportCardKind} from '../../service/schema.generated'
import {type Student, studentIn, studentsOf} from '../academic/classes'
import {countsOf, staffOf} from '../attendance/recordAttendance'
import {notify} from '../messages/notify'
import {studentOfUser, studentScopeOf} from '../people/scope'
import {parentsOf} from '../students/parentLinks'
import {type Period, rankAmong, sheetOf} from './results'

export const rules: Rules = {
  computed: {
    ReportCard: {
      mark_sheet: (card, school) =>
        (card.term_id ? liveSheet(school, card) : null) as ReportCard['mark_sheet'],
      year_mark_sheet: (card, school) =>
        (card.term_id ? null : liveSheet(school, card)) as ReportCard['year_mark_sheet'],
    },
  },

  queries: {
    reportCardList(call, {input}) {
      call.requirePermission('REPORT_CARD_VIEW', 'REPORT_CARD_PUBLISH')
      const {kinds, grade_id, section_id, ...filter} = input.filter ?? {}
      const isSeen = studentScopeOf(call)
      const cards = call.school.ReportCard.where(filter).filter(card => {
        const [student] = call.school.StudentProfile.where({user_id: card.student_user_id})
        const place = studentOn(call.school, card)
        return (
          student !== undefined &&
          isSeen(student) &&
          (!kinds || kinds.includes(card.kind)) &&
          (!grade_id || place.grade_id === grade_id) &&
          (!section_id || place.section_id === section_id)
        )
      })
      return page(cards, input, newestFirst)
    },

    reportCardGet(call, {id}) {
      call.requirePermission('REPORT_CARD_VIEW', 'REPORT_CARD_PUBLISH')
      const card = call.school.ReportCard.get(id)
      studentOfUser(call, card.student_user_id)
      return card
    },
  },

  mutations: {
    /** Makes a student's card, or updates its marks. Remarks that are not given stay. */
    reportCardGenerate(call, {input}) {
      call.requirePermission('REPORT_CARD_PUBLISH')
      const {school} = call
      const {user_id} = studentOfUser(call, input.student_user_id)
      const period = periodOf(school, input)
      return school.ReportCard.change(issue(school, user_id, period), {
        teacher_remarks: input.clear_teacher_remarks ? null : (input.teacher_remarks ?? undefined),
        supervisor_remarks: input.clear_supervisor_remarks ? null : (input.supervisor_remarks ?? undefined),
      })
    },

    reportCardPublish(call, {id, confirm_incomplete}) {
      call.requirePermission('REPORT_CARD_PUBLISH')
      const card = call.school.ReportCard.get(id)
      studentOfUser(call, card.student_user_id)
      if (card.missing_subject_count && !confirm_incomplete) throw incomplete()
      publish(call, [card], studentOn(call.school, card).section_id)
      return card
    },

    reportCardBulkGenerate(call, {input}) {
      call.requirePermission('REPORT_CARD_PUBLISH')
      const {school} = call
      const period = periodOf(school, input)
      const counts = {created: 0, updated: 0, skipped_no_marks: 0, skipped_published: 0, incomplete_count: 0}
      const figuresOf = figuresIn(school, period)
      const students = studentsFor(call, input, period)
      for (const {user_id} of students) {
        const known = cardOf(school, user_id, period)
        const {hasMarks, missing_subject_count} = figuresOf(user_id)
        if (!hasMarks) counts.skipped_no_marks++
        else if (known?.is_published && !input.include_published) counts.skipped_published++
        else {
          counts[known ? 'updated' : 'created']++
          if (missing_subject_count > 0) counts.incomplete_count++
          if (!input.dry_run) issue(school, user_id, period, figuresOf)
        }
      }
      return {...counts, total_students: students.length, dry_run: input.dry_run ?? false}
    },

    /** Publishes all cards of a section or grade, or none when one is incomplete and that was not confirmed. */
    reportCardBulkPublish(call, {input}) {
      call.requirePermission('REPORT_CARD_PUBLISH')
      const {school} = call
      const period = periodOf(school, input)
      const cards = studentsFor(call, input, period).flatMap(
        ({user_id}) => cardOf(school, user_id, period) ?? [],
      )
      const drafts = cards.filter(({is_published}) => !is_published)
      const incomplete_count = drafts.filter(({missing_subject_count}) => missing_subject_count).length
      if (incomplete_count > 0 && !input.confirm_incomplete) throw incomplete()
      publish(call, drafts, input.section_id ?? null)
      return {published: drafts.length, already_published: cards.length - drafts.length, incomplete_count}
    },
  },

  /** Last term's cards of the first sections, of which the first are published. */
  sample({full}) {
    const [lastTerm] = full.Term.where({academic_year_id: full.currentYear!.id})
    const [first, second] = full.Section.where({academic_year_id: full.currentYear!.id})
    const period = {term_id: lastTerm!.id}
    const figuresOf = figuresIn(full, period)
    for (const section of [first!, second!]) {
      for (const {user_id} of studentsOf(full, {section_id: section.id})) {
        if (!figuresOf(user_id).hasMarks) continue
        const card = issue(full, user_id, period, figuresOf)
        if (section === first) {
          full.ReportCard.change(card, {is_published: true, published_at: full.service.clock.instant()})
        }
      }
    }
  },
}

const liveSheet = (school: School, card: ReportCard) =>
  sheetOf(school, card.student_user_id, periodOf(school, card))

/** The student with the class of the card's year. */
const studentOn = (school: School, card: ReportCard) =>
  studentIn(school, card.student_user_id, yearOf(school, periodOf(school, card)))

const yearOf = ({Term}: School, period: Period) =>
  'term_id' in period ? Term.get(period.term_id).academic_year_id : period.academic_year_id

interface PeriodInput {
  readonly kind?: ReportCardKind | null
  readonly term_id?: string | null
  readonly academic_year_id?: string | null
}

function periodOf(school: School, {kind, term_id, academic_year_id}: PeriodInput): Period {
  if (term_id && kind !== 'YEAR') return {term_id: school.Term.get(term_id).id}
  if (academic_year_id && kind !== 'TERM') {
    return {academic_year_id: school.AcademicYear.get(academic_year_id).id}
  }
  throw invalid('term_id', {ar: 'اختر فصلاً أو عاماً', en: 'Choose a term or a year'})
}

const cardOf = ({ReportCard}: School, student_user_id: string, period: Period): ReportCard | undefined =>
  ReportCard.where({student_user_id, ...period})[0]

function studentsFor(
  call: Call,
  {section_id, grade_id}: {section_id?: string | null; grade_id?: string | null},
  period: Period,
): readonly Student[] {
  const {school} = call
  if (!section_id && !grade_id) {
    throw invalid('section_id', {ar: 'اختر شعبة أو صفاً', en: 'Choose a section or a grade'})
  }
  const isSeen = studentScopeOf(call)
  const place = section_id ? {section_id} : {grade_id: grade_id!, academic_year_id: yearOf(school, period)}
  const students = studentsOf(school, place).filter(isSeen)
  if (students.length === 0 && section_id && !isSeen(school.Section.get(section_id))) throw notFound()
  return students
}

/** Works out the figures on a student's card, all but the place, and only once for each student. */
function figuresIn(school: School, period: Period) {
  const {start_date, end_date} =
    'term_id' in period ? school.Term.get(period.term_id) : school.AcademicYear.get(period.academic_year_id)
  const reckon = (student_user_id: string) => {
    const {
      overall_percentage: gpa,
      missing_subject_count,
      subjects,
    } = sheetOf(school, student_user_id, period)
    const days = school.Attendance.where({student_user_id}).filter(
      ({date}) => date >= start_date && date <= end_date,
    )
    return {
      gpa,
      missing_subject_count,
      attendance_percentage: days.length > 0 ? countsOf(days).attendance_percentage : null,
      hasMarks: gpa !== null || subjects.some(({result_level}) => result_level),
    }
  }
  const known = new Map<string, ReturnType<typeof reckon>>()
  return (user_id: string) => {
    const figures = known.get(user_id) ?? reckon(user_id)
    known.set(user_id, figures)
    return figures
  }
}

/** The class when a card was first issued: its place is one among these students, even after others have joined. */
const classOf = new WeakMap<ReportCard, readonly string[]>()

/** Makes a student's card, or updates its marks. */
function issue(
  school: School,
  student_user_id: string,
  period: Period,
  figuresOf = figuresIn(school, period),
): ReportCard {
  const {ReportCard} = school
  const kind = 'term_id' in period ? 'TERM' : 'YEAR'
  const card = cardOf(school, student_user_id, period) ?? ReportCard.add({...period, kind, student_user_id})
  ReportCard.change(card, figuresOf(student_user_id))
  const {section_id} = studentIn(school, student_user_id, yearOf(school, period))
  const classmates =
    classOf.get(card) ?? (section_id ? studentsOf(school, {section_id}).map(({user_id}) => user_id) : [])
  classOf.set(card, classmates)
  // The new marks may change the places of classmates. Cards that are out of date themselves stay as they are.
  for (const user_id of classmates) {
    const other = cardOf(school, user_id, period)
    if (!other || other.gpa !== figuresOf(user_id).gpa) continue
    const averages = classOf.get(other)!.map(id => figuresOf(id).gpa)
    const rank_in_section = rankAmong(averages, other.gpa)
    ReportCard.change(other, {rank_in_section, total_students: averages.length})
  }
  return card
}

/** Shows the cards to parents, and tells them and the section's staff. */
function publish({school, user}: Call, cards: readonly ReportCard[], section_id: string | null) {
  if (cards.length === 0) return
  const published_at = school.service.clock.instant()
  for (const card of cards) school.ReportCard.change(card, {is_published: true, published_at})
  const parents = new Set(cards.flatMap(({student_user_id}) => parentsOf(school, student_user_id)))
  notify(school, [...staffOf(school, section_id, user), ...parents], {
    title: {ar: 'صدور الجلاء المدرسي', en: 'Report card published'},
    category: 'REPORT_CARD',
    event: 'reportcard.published',
    entity_type: 'report_card',
    entity_id: cards[0]!.id,
    sender: user,
  })
}

const incomplete = () =>
  conflict(
    {ar: 'في الجلاء مواد تنقصها علامات.', en: 'Marks are missing in some subjects of the card.'},
    'REPORT_CARD_INCOMPLETE',
  )
