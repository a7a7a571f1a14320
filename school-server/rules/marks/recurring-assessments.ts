/*
 * Manages assessments that recur. A series holds the shared settings, and each of its sessions is
 * an Assessment with the series' id, a section and a date. The queries list both and prepare one
 * section's day for marking; the mutations create, change, convert and delete them. Sessions are
 * made here only by conversion and by the sample data, both through beginOccurrence, while looking
 * at a day creates none. Marks hang on the sessions, so deleting first asks whether there are any.
 */
import {lastSchoolDays} from '../../sample/schoolDays'
import {backwards, by, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, filledIfGiven, invalid, notFound} from '../../service/refusals'
import type {School} from '../../service/School'
import type {Assessment, Subject} from '../../service/schema.generated'
import {studentIn} from '../academic/classes'
import {checkOwn, checkOwnMarks} from '../academic/teaching'
import {studentScopeOf} from '../people/scope'
import {checkMaxScore, checkPlace, checkWeight} from './checkAssessment'
import {beginOccurrence, checkSessionDay, occurrenceOn, rosterOf} from './seriesSession'

export const rules: Rules = {
  computed: {
    AssessmentSeries: {
      is_follow_up: ({weight_percent}) => weight_percent === 0,
      // Counts days, not records: three sections asked on the same day make one occurrence.
      occurrence_count: ({id}, {Assessment}) =>
        new Set(Assessment.where({series_id: id}).map(({occurrence_date}) => occurrence_date)).size,
    },
  },

  queries: {
    assessmentSeriesList(call, {input}) {
      call.requirePermission('ASSESSMENT_VIEW', 'MARK_VIEW')
      const {subject_id, term_id, include_inactive} = input
      const series = call.school.AssessmentSeries.where({subject_id, term_id})
      // Paused series are dropped before paging, so they take up no places on a page.
      return page(include_inactive ? series : series.filter(({is_active}) => is_active), input)
    },

    assessmentSeriesOccurrenceList(call, {input}) {
      call.requirePermission('ASSESSMENT_VIEW', 'MARK_VIEW')
      const {series_id, section_id} = input
      // The latest session comes first.
      const order = backwards(by<Assessment>('occurrence_date'))
      return page(call.school.Assessment.where({series_id, section_id}), input, order)
    },

    assessmentSeriesSession(call, {input}) {
      call.requirePermission('MARK_VIEW')
      const {school} = call
      const series = school.AssessmentSeries.get(input.series_id)
      const {id: section_id, grade_id} = school.Section.get(input.section_id)
      if (!studentScopeOf(call)({section_id, grade_id})) throw notFound()
      // Without a date the session is today's. The checked date is used from here on, for the
      // lookup as well as the roster.
      const date = checkSessionDay(school, series, input.date ?? school.today)
      const place = {series_id: series.id, section_id, date}
      // This may find nothing, for a session exists only once it has been begun. The reply then
      // has a null occurrence and no grades, but still the roster.
      const occurrence = occurrenceOn(school, place)
      return {
        ...place,
        ...rosterOf(school, series, place),
        is_today: date === school.today,
        series,
        occurrence: occurrence ?? null,
        grades: occurrence ? school.StudentGrade.where({assessment_id: occurrence.id}) : [],
      }
    },
  },

  mutations: {
    assessmentSeriesCreate(call, {input}) {
      call.requirePermission('ASSESSMENT_CREATE')
      const {school} = call
      const subject = checkPlace(school, input)
      checkOwn(call, subject)
      // The checks among these fields run before add is called, so a value that one of them
      // refuses leaves no series behind.
      return school.AssessmentSeries.add({
        name: filled('name', input.name),
        subject_id: subject.id,
        term_id: input.term_id,
        assessment_category_id: checkNoExam(school, input.assessment_category_id),
        max_score: seriesMaxScore(subject, input.max_score),
        weight_percent: checkWeight(input.weight_percent),
        rotation_size: checkRotation(input.rotation_size),
        is_active: true,
      })
    },

    assessmentSeriesUpdate(call, {input}) {
      call.requirePermission('ASSESSMENT_UPDATE')
      const {school} = call
      const {assessment_category_id, clear_rotation_size, max_score, weight_percent, rotation_size} = input
      const series = school.AssessmentSeries.get(input.id)
      const subject = school.Subject.get(series.subject_id)
      // Changing the weight asks for more than owning the subject: checkOwnMarks also looks at all
      // sessions of the series. Sending the weight it already has does not trigger this.
      checkOwn(call, subject)
      // A new maximum holds from the next session on.
      if (weight_percent != null && weight_percent !== series.weight_percent)
        checkOwnMarks(call, subject, school.Assessment.where({series_id: series.id}))
      // These checks are called only for their refusals; the values themselves enter through the
      // spread of input below. Fields that were not given are not checked.
      if (assessment_category_id) checkNoExam(school, assessment_category_id)
      if (max_score != null) checkMaxScore(max_score)
      if (weight_percent != null) checkWeight(weight_percent)
      // The flag outranks rotation_size and is the only way to store null for it. A missing or
      // null size is passed on as undefined.
      return school.AssessmentSeries.change(series, {
        ...input,
        name: filledIfGiven('name', input.name),
        rotation_size: clear_rotation_size ? null : (checkRotation(rotation_size) ?? undefined),
      })
    },

    /** The assessment's marks become the first session of the series, in each section. */
    assessmentSeriesConvert(call, {input}) {
      call.requirePermission('ASSESSMENT_UPDATE')
      const {school} = call
      const assessment = school.Assessment.get(input.assessment_id)
      checkOwn(call, assessment.subject)
      if (assessment.series_id) throw conflict(alreadyRecurring)
      const {name, subject_id, term_id, max_score, weight_percent} = assessment
      // The series comes first because its sessions need its id. It takes over the assessment's
      // name, maximum and weight; an exam is refused before anything is stored.
      const series = school.AssessmentSeries.add({
        name,
        subject_id,
        term_id,
        max_score,
        weight_percent,
        assessment_category_id: checkNoExam(school, assessment.assessment_category_id),
        rotation_size: checkRotation(input.rotation_size),
        is_active: true,
      })
      const date = firstDayOf(school, assessment)
      const {academic_year_id} = school.Term.get(term_id)
      const [anySection] = school.Section.where({grade_id: assessment.subject.grade_id, academic_year_id})
      for (const grade of school.StudentGrade.where({assessment_id: assessment.id})) {
        // Students who have left the class keep their marks.
        const section_id =
          studentIn(school, grade.student_user_id, academic_year_id).section_id ?? anySection!.id
        // Called once for each grade, not for each section. The loop relies on a repeated call
        // with the same series, section and date giving the same session.
        const session = beginOccurrence(school, {series_id: series.id, section_id, date})
        // The grade is moved, not copied, so its score and its grader stay as they were.
        school.StudentGrade.change(grade, {assessment_id: session.id})
      }
      // Comes last, when the marks that hung on the assessment already point to sessions.
      school.Assessment.remove(assessment)
      return series
    },

    assessmentSeriesDelete(call, {id}) {
      call.requirePermission('ASSESSMENT_DELETE')
      const {school} = call
      const series = school.AssessmentSeries.get(id)
      checkOwn(call, school.Subject.get(series.subject_id))
      const sessions = school.Assessment.where({series_id: id})
      // Sessions without marks do not stand in the way and go with the series. For a paused series
      // the message adds that it must be resumed first.
      if (sessions.some(({graded_count}) => graded_count > 0))
        throw conflict(series.is_active ? seriesHasMarks : pausedSeriesHasMarks)
      school.Assessment.removeWhere({series_id: id})
      return school.AssessmentSeries.remove(series)
    },

    assessmentSeriesOccurrenceDelete(call, {id, clear_grades}) {
      call.requirePermission('MARK_UPDATE')
      const {Assessment, StudentGrade} = call.school
      const session = Assessment.get(id)
      // The section is passed along here, unlike in the mutations on a whole series, because a
      // session belongs to one section.
      checkOwn(call, session.subject, session.section_id)
      // Marks are deleted with their session only if the caller asked for it; a session without
      // marks needs no such consent.
      if (session.graded_count > 0 && !clear_grades) throw conflict(sessionHasMarks)
      const removed = Assessment.remove(session)
      StudentGrade.removeWhere({assessment_id: id})
      return removed
    },
  },

  /** In mathematics five students are asked each lesson; in the sections of the first grades for some days now. */
  sample({full}, random) {
    const year = full.currentYear!
    const term_id = full.currentTerm!.id
    const [spoken] = full.AssessmentCategory.all
    // Drops the first of the days and turns the rest around. The position in this list decides
    // which students are asked on that day.
    const days = lastSchoolDays(full, 4).slice(1).reverse()
    for (const subject of full.Subject.where({name: 'الرياضيات', academic_year_id: year.id})) {
      const series = full.AssessmentSeries.add({
        name: 'أسئلة شفهية',
        subject_id: subject.id,
        term_id,
        assessment_category_id: spoken!.id,
        max_score: 10,
        weight_percent: 20,
        rotation_size: 5,
        is_active: true,
      })
      for (const {id: section_id} of full.Section.where({
        academic_year_id: year.id,
        grade_id: subject.grade_id,
      })) {
        const [taught] = full.TeacherAssignment.where({section_id, subject_id: subject.id})
        // Only students who were enrolled on the year's first day get sample marks.
        const students = full.StudentProfile.where({section_id, enrollment_date: year.start_date})
        for (const [index, date] of days.entries()) {
          const session = beginOccurrence(full, {series_id: series.id, section_id, date})
          // Each day takes the next five: positions 0 to 4 on the first, 5 to 9 on the second.
          // This matches the rotation_size above, and a small section simply runs out of students.
          for (const {user_id} of students.slice(index * 5, index * 5 + 5)) {
            // Halving a number from 10 to 20 gives a score from 5 to 10, within the maximum of the
            // series.
            full.StudentGrade.add({
              assessment_id: session.id,
              subject_id: subject.id,
              term_id,
              student_user_id: user_id,
              graded_by_user_id: taught!.teacher_user_id,
              numeric_score: random.between(10, 20) / 2,
            })
          }
        }
      }
    }
  },
}

/**
 * Returns the id that it was given, so that the check can stand where the value is needed.
 */
function checkNoExam({AssessmentCategory}: School, id: string): string {
  if (!AssessmentCategory.get(id).is_exam) return id
  throw invalid('assessment_category_id', {ar: 'الامتحان لا يتكرر', en: 'An exam does not recur'})
}

/** Subjects that are marked in levels have no maximum. */
const seriesMaxScore = ({grading_method}: Subject, score: number | null | undefined) =>
  grading_method === 'DESCRIPTIVE' ? 0 : checkMaxScore(score ?? 0)

/**
 * Null and undefined pass through as they are, because the update treats an absent size
 * differently from a cleared one. A size of 1 is accepted, 0 is not.
 */
function checkRotation(size: number | null | undefined): number | null | undefined {
  if (size == null || size > 0) return size
  throw invalid('rotation_size', {ar: 'يجب أن يكون العدد أكبر من صفر', en: 'This must be more than 0'})
}

/** The day on which the assessment was made, or the nearest one of its term. */
function firstDayOf(school: School, {created_at, term_id}: Assessment): string {
  const {start_date, end_date} = school.Term.get(term_id)
  const day = school.dayOf(created_at)
  // The middle of the three sorted values keeps the day within the term: a day before the start
  // sorts first and leaves start_date in the middle, and a day after the end leaves end_date
  // there. This needs date strings whose alphabetical order is their order in time.
  return [start_date, day, end_date].sort()[1]!
}

const alreadyRecurring = {ar: 'هذا التقييم متكرر.', en: 'This assessment recurs already.'}

const seriesHasMarks = {
  ar: 'في هذا التقييم المتكرر علامات. احذف جلساته أولاً.',
  en: 'This recurring assessment has marks. Delete its sessions first.',
}

/** The sessions of a paused series are not shown where marks are entered. */
const pausedSeriesHasMarks = {
  ar: 'في هذا التقييم المتكرر علامات. استأنفه واحذف جلساته من صفحة إدخال العلامات، ثم احذفه.',
  en: 'This recurring assessment has marks. Resume it, delete its sessions where marks are entered, then delete it.',
}

const sessionHasMarks = {ar: 'في هذه الجلسة علامات.', en: 'This session has marks.'}
