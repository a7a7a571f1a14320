import {addPhoto} from '../../sample/addPhoto'
import {attach} from '../../service/attach'
import type {Call} from '../../service/Call'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, filledIfGiven, forbidden, invalid, type Words} from '../../service/refusals'
import type {School} from '../../service/School'
import type {
  PermissionAction,
  StudentProfile,
  Subject,
  SubjectCreateInput,
  SubjectUpdateInput,
  Term,
} from '../../service/schema.generated'
import {scopeOf, studentOfUser} from '../people/scope'

export const rules: Rules = {
  computed: {
    Subject: {
      schedule_slots_count: ({id}, {ScheduleSlot}) => ScheduleSlot.count({subject_id: id}),
    },
  },

  queries: {
    subjectGet: ({school}, {id}) => school.Subject.get(id),

    subjectList(call, {input}) {
      const {term_id, student_user_id, ...filter} = input.filter ?? {}
      const isTaught = student_user_id
        ? subjectsOf(call.school, studentOfUser(call, student_user_id))
        : () => true
      const subjects = call.school.Subject.where(filter).filter(
        subject => isTaught(subject) && (!term_id || subject.term_ids.includes(term_id)),
      )
      return page(subjects, input, newestFirst)
    },

    subjectBookList(call, {input}) {
      call.requirePermission('SUBJECT_VIEW')
      return page(call.school.SubjectBook.where(input.filter), input, newestFirst)
    },
  },

  mutations: {
    subjectCreate(call, {input}) {
      requireGrade(call, 'SUBJECT_CREATE', input.grade_id)
      const {school} = call
      const terms = termsFor(school, input, input.academic_year_id) ?? []
      const name = filled('name', input.name)
      checkTerms(school, {id: '', name, grade_id: input.grade_id ?? null}, terms)
      return school.Subject.add({
        ...input,
        name,
        academic_year_id: terms[0]!.academic_year_id,
        term_ids: terms.map(({id}) => id),
        is_whole_year: input.whole_year ?? false,
        is_active: true,
      })
    },

    subjectUpdate(call, {input}) {
      const {school} = call
      const subject = school.Subject.get(input.id)
      requireGrade(call, 'SUBJECT_UPDATE', subject.grade_id)
      const terms = termsFor(school, input, subject.academic_year_id)
      const name = filledIfGiven('name', input.name)
      if (terms) {
        checkTerms(school, {...subject, name: name ?? subject.name}, terms)
        leaveTerms(school, subject, terms, input.remove_schedule_slots ?? false)
      }
      if (hidesMarks(school, subject, input)) throw invalid('grading_method', markedOtherwise)
      return school.Subject.change(subject, {
        ...input,
        name,
        term_ids: terms?.map(({id}) => id),
        is_whole_year: terms && (input.whole_year ?? false),
      })
    },

    subjectDelete(call, {id}) {
      const {school} = call
      const subject = school.Subject.get(id)
      requireGrade(call, 'SUBJECT_DELETE', subject.grade_id)
      if (school.StudentGrade.count({subject_id: id}) > 0) throw conflict(subjectHasMarks)
      if (school.StudentEnroll.count({subject_id: id}) > 0) throw conflict(subjectHasStudents)
      for (const type of goWithSubject) school[type].removeWhere({subject_id: id})
      return school.Subject.remove(subject)
    },

    subjectBookCreate(call, {input}) {
      call.requirePermission('SUBJECT_CREATE')
      const {school} = call
      const {attachment_file_ids, ...book} = input
      school.Subject.get(book.subject_id)
      return school.SubjectBook.add({
        ...book,
        title: filled('title', book.title),
        attachments: attach(school, attachment_file_ids),
      })
    },

    subjectBookUpdate(call, {input}) {
      call.requirePermission('SUBJECT_CREATE')
      const {school} = call
      return school.SubjectBook.change(school.SubjectBook.get(input.id), {
        ...input,
        title: filledIfGiven('title', input.title),
        attachments: attach(school, input.attachment_file_ids),
      })
    },

    subjectBookDelete(call, {id}) {
      call.requirePermission('SUBJECT_CREATE')
      const {SubjectBook} = call.school
      return SubjectBook.remove(SubjectBook.get(id))
    },
  },

  sample({full}) {
    for (const [index, {id, name}] of full.Subject.where({is_whole_year: true}).entries()) {
      const book = {subject_id: id, author: 'لجنة المناهج'}
      full.SubjectBook.add({...book, title: `كراسة التمارين – ${name}`})
      full.SubjectBook.add({
        ...book,
        title: `كتاب الطالب – ${name}`,
        isbn: `978-0-00-${String(100000 + index)}-0`,
        attachments: attach(full, [addPhoto(full, 900 + index)]),
      })
    }
  },
}

const goWithSubject = [
  'Assessment',
  'AssessmentSeries',
  'ScheduleSlot',
  'SubjectBook',
  'TeacherAssignment',
] as const

/** Whether marks could no longer be shown after a change of the grading method or scale. */
function hidesMarks(
  {StudentGrade, DescriptiveScaleLevel}: School,
  subject: Subject,
  {grading_method, descriptive_scale_template_id}: SubjectUpdateInput,
): boolean {
  const method = grading_method ?? subject.grading_method
  const scale = descriptive_scale_template_id ?? subject.descriptive_scale_template_id
  if (method === subject.grading_method && scale === subject.descriptive_scale_template_id) return false
  return StudentGrade.where({subject_id: subject.id}).some(({descriptive_level_id: level}) =>
    method === 'DESCRIPTIVE' ? DescriptiveScaleLevel.find(level)?.template_id !== scale : level,
  )
}

const markedOtherwise = {
  ar: 'للمادة علامات لن تظهر بهذه الطريقة. أبقِ طريقة التقييم كما هي.',
  en: 'The subject has marks that could not be shown this way. Keep its grading method and scale.',
}

const subjectHasMarks = {
  ar: 'للمادة علامات، فلا يمكن حذفها. لإنهائها مع فصل، عدّل المادة وأزل منها الفصول التالية.',
  en: 'The subject has marks, so it cannot be deleted. To end it with a term, edit it and remove the later terms.',
}

const subjectHasStudents = {
  ar: 'سُجّل طلاب في هذه المادة. أزل تسجيلهم فيها أولاً.',
  en: 'Students are enrolled in this subject. Remove their enrollments in it first.',
}

/** Tells which subjects a student has this year: those of the grade, and those chosen for this student. */
function subjectsOf(school: School, {grade_id, user_id}: StudentProfile): (subject: Subject) => boolean {
  const academic_year_id = school.currentYear?.id
  const chosen = school.StudentEnroll.where({student_user_id: user_id, mode: 'SUBJECT', academic_year_id})
  const chosenIds = new Set(chosen.map(({subject_id}) => subject_id))
  const ofGrade = new Set(grade_id ? school.Subject.where({grade_id, academic_year_id}) : [])
  return subject => ofGrade.has(subject) || chosenIds.has(subject.id)
}

/** Some supervisors are limited to a few grades. */
function requireGrade(call: Call, permission: PermissionAction, grade_id: string | null | undefined) {
  call.requirePermission(permission)
  if (!scopeOf(call)({grade_id: grade_id ?? null})) throw forbidden()
}

/** The terms that the input names: a whole year's, or some; undefined when the input does not change them. */
function termsFor(
  {Term, currentYear}: School,
  {whole_year, term_ids, term_id}: SubjectCreateInput | SubjectUpdateInput,
  academic_year_id: string | null | undefined,
): readonly Term[] | undefined {
  if (whole_year) return Term.where({academic_year_id: academic_year_id ?? currentYear?.id})
  const ids = term_ids ?? (term_id ? [term_id] : undefined)
  return ids?.map(id => Term.get(id))
}

function checkTerms(
  school: School,
  {id, name, grade_id}: Pick<Subject, 'id' | 'name' | 'grade_id'>,
  terms: readonly Term[],
) {
  if (terms.length === 0) throw wrongTerms('SUBJECT_TERMS_REQUIRED')
  if (terms.some(term => term.academic_year_id !== terms[0]!.academic_year_id)) {
    throw wrongTerms('SUBJECT_TERMS_YEAR_MISMATCH')
  }
  const namesakes = school.Subject.where({grade_id, name}).filter(subject => subject.id !== id)
  if (namesakes.some(({term_ids}) => terms.some(term => term_ids.includes(term.id)))) {
    throw wrongTerms('SUBJECT_TERMS_CONFLICT')
  }
}

/** Takes a subject out of terms in which nothing of it was graded. Its lessons there go only with `removeLessons`. */
function leaveTerms(school: School, subject: Subject, terms: readonly Term[], removeLessons: boolean) {
  for (const term_id of subject.term_ids.filter(id => !terms.some(term => term.id === id))) {
    const left = {subject_id: subject.id, term_id}
    if (school.StudentGrade.count(left) > 0) throw wrongTerms('SUBJECT_TERM_HAS_GRADES')
    if (school.Assessment.count(left) > 0) throw wrongTerms('SUBJECT_TERM_HAS_ASSESSMENTS')
    if (school.ScheduleSlot.count(left) > 0 && !removeLessons) throw wrongTerms('SUBJECT_TERM_HAS_SCHEDULE')
    school.ScheduleSlot.removeWhere(left)
  }
}

const termWords = {
  SUBJECT_TERMS_REQUIRED: {ar: 'اختر فصلاً واحداً على الأقل.', en: 'Choose at least one term.'},
  SUBJECT_TERMS_YEAR_MISMATCH: {ar: 'الفصول من أعوام مختلفة.', en: 'The terms belong to different years.'},
  SUBJECT_TERMS_CONFLICT: {
    ar: 'توجد مادة بالاسم نفسه في هذا الصف وهذا الفصل.',
    en: 'This grade has a subject of the same name in this term.',
  },
  SUBJECT_TERM_HAS_GRADES: {
    ar: 'للمادة علامات في الفصل المحذوف.',
    en: 'The subject has marks in the removed term.',
  },
  SUBJECT_TERM_HAS_ASSESSMENTS: {
    ar: 'للمادة تقييمات في الفصل المحذوف.',
    en: 'The subject has assessments in the removed term.',
  },
  SUBJECT_TERM_HAS_SCHEDULE: {
    ar: 'للمادة حصص في الفصل المحذوف.',
    en: 'The subject has lessons in the removed term.',
  },
} satisfies Record<string, Words>

const wrongTerms = (code: keyof typeof termWords) => invalid('term_ids', termWords[code], code)
