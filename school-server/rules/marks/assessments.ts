import {by, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, filledIfGiven, forbidden, invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {Assessment, AssessmentListInputFilter} from '../../service/schema.generated'
import {checkOwn, checkOwnMarks} from '../academic/teaching'
import {checkMaxScore, checkPlace, checkWeight} from './checkAssessment'

export const rules: Rules = {
  computed: {
    Assessment: {
      graded_count: ({id}, {StudentGrade}) => StudentGrade.count({assessment_id: id}),
    },
  },

  queries: {
    assessmentCategoryList: ({school}, {input}) => page(school.AssessmentCategory.all, input, by('order')),

    assessmentList(call, {input}) {
      call.requirePermission('ASSESSMENT_VIEW', 'MARK_VIEW')
      return page(findAssessments(call.school, input.filter), input, by('created_at'))
    },
  },

  mutations: {
    assessmentCategoryCreate(call, {input}) {
      call.requirePermission('ASSESSMENT_CREATE')
      const {AssessmentCategory} = call.school
      const order = Math.max(-1, ...AssessmentCategory.all.map(category => category.order)) + 1
      return AssessmentCategory.add({
        name: filled('name', input.name),
        order: input.order ?? order,
        is_exam: input.is_exam ?? false,
        is_default: input.is_default ?? false,
      })
    },

    assessmentCategoryUpdate(call, {input}) {
      call.requirePermission('ASSESSMENT_UPDATE')
      const {AssessmentCategory} = call.school
      const category = AssessmentCategory.get(input.id)
      return AssessmentCategory.change(category, {...input, name: filledIfGiven('name', input.name)})
    },

    assessmentCategoryDelete(call, {id}) {
      call.requirePermission('ASSESSMENT_DELETE')
      const {AssessmentCategory, Assessment, AssessmentSeries} = call.school
      const category = AssessmentCategory.get(id)
      const ofCategory = {assessment_category_id: id}
      if (Assessment.count(ofCategory) + AssessmentSeries.count(ofCategory) > 0) throw conflict(categoryInUse)
      return AssessmentCategory.remove(category)
    },

    assessmentCreate(call, {input}) {
      call.requirePermission('ASSESSMENT_CREATE')
      const {school} = call
      const subject = checkPlace(school, input)
      checkOwn(call, subject)
      return school.Assessment.add({
        name: filled('name', input.name),
        subject_id: subject.id,
        term_id: input.term_id,
        section_id: input.section_id,
        assessment_category_id: school.AssessmentCategory.get(input.assessment_category_id).id,
        max_score: checkMaxScore(input.max_score ?? 100),
        weight_percent: checkWeight(input.weight_percent),
      })
    },

    assessmentUpdate(call, {input}) {
      call.requirePermission('ASSESSMENT_UPDATE')
      const {school} = call
      const assessment = school.Assessment.get(input.id)
      checkOwn(call, assessment.subject)
      const {assessment_category_id, max_score, weight_percent} = input
      if (assessment_category_id) school.AssessmentCategory.get(assessment_category_id)
      if (max_score != null) checkScoresFit(school, assessment, checkMaxScore(max_score))
      if (weight_percent != null) checkWeight(weight_percent)
      const countsAnew = (['max_score', 'weight_percent'] as const).some(
        field => input[field] != null && input[field] !== assessment[field],
      )
      if (countsAnew) checkOwnMarks(call, assessment.subject, [assessment])
      return school.Assessment.change(assessment, {
        assessment_category_id,
        max_score,
        weight_percent,
        name: filledIfGiven('name', input.name),
      })
    },

    assessmentDelete(call, {id, clear_grades}) {
      call.requirePermission('ASSESSMENT_DELETE')
      const {school, user} = call
      const assessment = school.Assessment.get(id)
      checkOwn(call, assessment.subject)
      if (assessment.graded_count > 0) {
        if (!clear_grades) throw conflict(assessmentHasMarks)
        if (user.role !== 'GENERAL_SUPERVISOR') throw forbidden()
      }
      const removed = school.Assessment.remove(assessment)
      school.StudentGrade.removeWhere({assessment_id: id})
      return removed
    },
  },

  /** Last term's exams, and the first tests of this one. */
  sample({full}, random) {
    const year = full.currentYear!
    const [lastTerm, thisTerm] = full.Term.where({academic_year_id: year.id})
    const [, testing, examining] = ['شفهي', 'مذاكرة', 'امتحان'].map((name, order) =>
      full.AssessmentCategory.add({name, order, is_default: order === 0, is_exam: order === 2}),
    )
    const exam = {
      name: 'امتحان الفصل الأول',
      assessment_category_id: examining!.id,
      term_id: lastTerm!.id,
      max_score: 100,
      weight_percent: 60,
    }
    const test = {
      name: 'المذاكرة الأولى',
      assessment_category_id: testing!.id,
      term_id: thisTerm!.id,
      max_score: 20,
      weight_percent: 20,
    }
    const students = full.StudentProfile.all.filter(
      ({enrollment_date}) => enrollment_date === year.start_date,
    )
    const talents = new Map(students.map(student => [student, random.between(50, 95)]))

    for (const {id: grade_id} of full.Grade.all) {
      for (const [index, {id: subject_id, term_ids}] of full.Subject.where({grade_id}).entries()) {
        const kinds = index < 4 ? [exam, test] : [exam]
        for (const kind of kinds.filter(({term_id}) => term_ids.includes(term_id))) {
          const {id: assessment_id, term_id, max_score} = full.Assessment.add({...kind, subject_id})
          for (const {id: section_id} of full.Section.where({academic_year_id: year.id, grade_id})) {
            const [taught] = full.TeacherAssignment.where({section_id, subject_id})
            for (const student of full.StudentProfile.where({section_id})) {
              const talent = talents.get(student)
              if (!talent) continue
              full.StudentGrade.add({
                assessment_id,
                subject_id,
                term_id,
                student_user_id: student.user_id,
                graded_by_user_id: taught!.teacher_user_id,
                numeric_score: Math.round(((talent + random.between(-10, 5)) / 100) * max_score),
              })
            }
          }
        }
      }
    }
  },
}

/** Leaves out the sessions of series, unless the filter asks for them. */
function findAssessments(school: School, filter: AssessmentListInputFilter): readonly Assessment[] {
  const {occurrences, section_id, date_from, date_to, is_exam, ...place} = filter
  return school.Assessment.where(place).filter(assessment => {
    const {series_id, occurrence_date} = assessment
    const isWanted = {EXCLUDE: !series_id, INCLUDE: true, ONLY: !!series_id}[occurrences ?? 'EXCLUDE']
    return (
      isWanted &&
      (!section_id || !assessment.section_id || assessment.section_id === section_id) &&
      (!date_from || (occurrence_date ?? '') >= date_from) &&
      (!date_to || (occurrence_date ?? '') <= date_to) &&
      (is_exam == null || assessment.assessment_category.is_exam === is_exam)
    )
  })
}

function checkScoresFit({StudentGrade}: School, {id}: Assessment, max_score: number) {
  const scores = StudentGrade.where({assessment_id: id}).map(({numeric_score}) => numeric_score ?? 0)
  if (Math.max(0, ...scores) > max_score) throw invalid('max_score', marksAbove)
}

const categoryInUse = {
  ar: 'توجد تقييمات من هذا النوع، فلا يمكن حذفه.',
  en: 'There are assessments of this type, so it cannot be deleted.',
}

const assessmentHasMarks = {ar: 'في هذا التقييم علامات.', en: 'This assessment has marks.'}

const marksAbove = {
  ar: 'نال طلاب علامات أعلى من ذلك',
  en: 'Students have marks above that',
}
