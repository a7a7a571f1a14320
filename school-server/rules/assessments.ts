import type {Rules} from '../Rules'

export const rules: Rules = {
  computed: {
    Assessment: {
      graded_count: ({id}, {StudentGrade}) => StudentGrade.count({assessment_id: id}),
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

    for (const {id: section_id, grade_id} of full.Section.where({academic_year_id: year.id})) {
      for (const [index, {id: subject_id}] of full.Subject.where({grade_id}).slice(0, 5).entries()) {
        const [taught] = full.TeacherAssignment.where({section_id, subject_id})
        for (const kind of index < 2 ? [exam, test] : [exam]) {
          const {
            id: assessment_id,
            term_id,
            max_score,
          } = full.Assessment.add({...kind, section_id, subject_id})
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
  },
}
