/*
 * Lists the grades a caller may see and saves a batch of marks for one assessment or for one
 * session of a recurring series. A save finds its target through placeOf, lets checkGrades test
 * the whole list, and only then starts to write. A session is created late: placeOf hands back a
 * begin function, which the save calls after the checks and only if some row carries a mark. The
 * reply to a save goes through the same gradesSeen as the list query, so both apply one rule of
 * visibility.
 */
import type {Call} from '../../service/Call'
import {by, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, forbidden, invalid, Refusal, type Words} from '../../service/refusals'
import type {School} from '../../service/School'
import type {
  Assessment,
  StudentGrade,
  StudentGradeBatchSaveInputGrades,
  StudentGradeListInputFilter,
  Subject,
} from '../../service/schema.generated'
import {studentIn} from '../academic/classes'
import {subjectsOf} from '../academic/teaching'
import {notifyAnew} from '../messages/notify'
import {studentScopeOf} from '../people/scope'
import {beginOccurrence, checkSessionDay, occurrenceOn} from './seriesSession'

export const rules: Rules = {
  queries: {
    studentGradeList(call, {input}) {
      call.requirePermission('MARK_VIEW')
      return page(gradesSeen(call, input.filter), input, by('created_at'))
    },
  },

  mutations: {
    /** Saves all marks or, when one of them cannot be right, none. */
    studentGradeBatchSave(call, {input}) {
      call.requirePermission('MARK_CREATE', 'MARK_UPDATE')
      const {school} = call
      const {subject, max_score, present, begin} = placeOf(school, input)
      checkGrades(call, subject, max_score, input.grades)

      const counts = {created_count: 0, updated_count: 0, unchanged_count: 0, removed_count: 0}
      // If every row clears, begin is not called, so clearing marks of a session that does not
      // exist leaves marked undefined and creates nothing. An empty list never gets this far,
      // because checkGrades refuses it.
      const marked = input.grades.some(({clear}) => !clear) ? begin() : present
      for (const {student_user_id, clear, numeric_score, descriptive_level_id, notes} of input.grades) {
        const known = marked && school.StudentGrade.where({assessment_id: marked.id, student_user_id})[0]
        if (clear) {
          if (known) school.StudentGrade.remove(known)
          // Clearing a mark that is not there counts as unchanged. Each row raises exactly one
          // counter, so the four add up to the length of the list.
          counts[known ? 'removed_count' : 'unchanged_count']++
          continue
        }
        // Absent fields become null, the form in which this mutation stores them, so that the
        // strict comparison further down compares like with like.
        const mark = {
          notes,
          numeric_score: numeric_score ?? null,
          descriptive_level_id: descriptive_level_id ?? null,
          graded_by_user_id: call.user.id,
          graded_at: school.service.clock.instant(),
        }
        if (!known) {
          // A row that is not a clear has made begin run above, so marked is set here. Subject and
          // term are copied from the assessment onto the grade.
          const {id: assessment_id, subject_id, term_id} = marked!
          school.StudentGrade.add({...mark, assessment_id, subject_id, term_id, student_user_id})
          counts.created_count++
        } else if (
          known.numeric_score === mark.numeric_score &&
          known.descriptive_level_id === mark.descriptive_level_id
        ) {
          counts.unchanged_count++
        } else {
          school.StudentGrade.change(known, mark)
          counts.updated_count++
        }
      }
      if (marked) tellStaff(call, marked)
      // For a session that never began, the reply holds a null assessment and no grades.
      return {
        ...counts,
        assessment: marked ?? null,
        grades: marked ? gradesSeen(call, {assessment_id: marked.id}) : [],
      }
    },
  },
}

/** The marks of students whom the caller may see, or marks in that subject. */
function gradesSeen(call: Call, filter: Partial<StudentGradeListInputFilter>): readonly StudentGrade[] {
  const {StudentGrade, StudentProfile, Subject} = call.school
  const isSeen = studentScopeOf(call)
  const isOwn = ownStudentsOf(call)
  // Either ground is enough. A student without a profile fails the first, since some over an empty
  // list is false, but can still be seen through the subject.
  return StudentGrade.where(filter).filter(
    ({student_user_id, subject_id}) =>
      StudentProfile.where({user_id: student_user_id}).some(isSeen) ||
      isOwn(Subject.get(subject_id), student_user_id),
  )
}

/** Tells which students the caller marks in a subject, also when the subject's year is over. */
function ownStudentsOf(call: Call): (subject: Subject, user_id: string) => boolean {
  const isOwn = subjectsOf(call)
  return (subject, user_id) => {
    // The section is looked up in the subject's own year, and in the present year only for a
    // subject that has none. A student without a section in that year belongs to no one here.
    const year = subject.academic_year_id ?? call.school.presentYear.id
    const {section_id} = studentIn(call.school, user_id, year)
    return section_id !== null && isOwn(subject, section_id)
  }
}

/** The assessment that is marked. A session of a series begins only with its first mark. */
function placeOf(
  school: School,
  {assessment_id, series_session}: {assessment_id?: string | null; series_session?: SessionInput | null},
): {subject: Subject; max_score: number; present: Assessment | undefined; begin: () => Assessment} {
  // A session takes precedence when the input names both a session and an assessment.
  if (series_session) {
    const series = school.AssessmentSeries.get(series_session.series_id)
    if (!series.is_active) throw conflict(seriesPaused)
    checkSessionDay(school, series, series_session.date)
    const present = occurrenceOn(school, series_session)
    // The maximum of a session that exists outranks that of its series: if the series goes from 10
    // to 20, a session begun with 10 is still checked against 10.
    return {
      subject: school.Subject.get(series.subject_id),
      max_score: (present ?? series).max_score,
      present,
      begin: () => beginOccurrence(school, series_session),
    }
  }
  const assessment = school.Assessment.get(assessment_id ?? '')
  const {subject, max_score} = assessment
  // An ordinary assessment exists already, so begin merely returns it and the save can treat both
  // kinds alike.
  return {subject, max_score, present: assessment, begin: () => assessment}
}

interface SessionInput {
  readonly series_id: string
  readonly section_id: string
  readonly date: string
}

/** Names every row that is wrong, by its place in the list. */
function checkGrades(
  call: Call,
  subject: Subject,
  max_score: number,
  grades: readonly StudentGradeBatchSaveInputGrades[],
) {
  const {school} = call
  const isOwn = ownStudentsOf(call)
  const isOwnStudent = ({student_user_id}: StudentGradeBatchSaveInputGrades) =>
    isOwn(subject, student_user_id)
  // Without a single student of their own the caller is refused outright, which also covers an
  // empty list. With at least one, foreign rows are reported one by one below.
  if (!grades.some(isOwnStudent)) throw forbidden()
  const wrong = grades.flatMap((grade, index) => {
    if (!isOwnStudent(grade)) return [{field: `grades.${index}.student_user_id`, words: hasLeft}]
    // A row that clears needs no valid mark, but its student was still checked above.
    const words = grade.clear ? undefined : whatIsWrong(school, subject, max_score, grade)
    // The third row of a numeric subject, for example, is reported as grades.2.numeric_score.
    return words ? [{field: `grades.${index}.${markField[subject.grading_method]}`, words}] : []
  })
  // The first wrong row supplies the main message; the complete list goes along with it.
  if (wrong.length > 0) throw new Refusal('VALIDATION_ERROR', wrong[0]!.words, wrong)
  // Three rows for two students give a set of 2, which is less than 3. Without this check the
  // later row would overwrite the earlier one in the same save.
  if (new Set(grades.map(({student_user_id}) => student_user_id)).size < grades.length) {
    throw invalid('grades', {ar: 'لطالب واحد علامتان', en: 'One student has two marks'})
  }
}

const markField = {DESCRIPTIVE: 'descriptive_level_id', NUMERIC: 'numeric_score'}

function whatIsWrong(
  school: School,
  {grading_method, descriptive_scale_template_id}: Subject,
  max_score: number,
  {numeric_score, descriptive_level_id}: StudentGradeBatchSaveInputGrades,
): Words | undefined {
  if (grading_method === 'DESCRIPTIVE') {
    // The maximum plays no part for levels; the level has to belong to the subject's own scale.
    const level = school.DescriptiveScaleLevel.find(descriptive_level_id)
    return level?.template_id === descriptive_scale_template_id ? undefined : noLevel
  }
  // Both ends are included: with a maximum of 20, 0 and 20 pass while 20.5 does not. A missing
  // score is refused too.
  if (numeric_score != null && numeric_score >= 0 && numeric_score <= max_score) return undefined
  return {ar: `العلامة بين 0 و${max_score}`, en: `The mark is between 0 and ${max_score}`}
}

/** Tells the other general supervisors of new marks. */
function tellStaff({school, user}: Call, {name, subject, id}: Assessment) {
  // A supervisor who enters marks is not notified of them.
  const heads = school.User.where({role: 'GENERAL_SUPERVISOR'}).filter(head => head.id !== user.id)
  const about = `${subject.name} – ${name}`
  notifyAnew(school, heads, {
    title: {ar: `علامات جديدة: ${about}`, en: `New marks: ${about}`},
    category: 'GRADE',
    event: 'grade.entered',
    entity_id: id,
    sender: user,
  })
}

const hasLeft = {ar: 'لم يعد الطالب في هذه الشعبة', en: 'The student is no longer in this section'}

const noLevel = {ar: 'المستوى ليس من سلّم المادة', en: 'The level is not one of the subject’s scale'}

const seriesPaused = {ar: 'هذا التقييم المتكرر متوقف.', en: 'This recurring assessment is paused.'}
