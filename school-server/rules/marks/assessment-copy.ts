import type {Rules} from '../../service/Rules'
import type {School} from '../../service/School'
import type {
  Assessment,
  AssessmentCopySkipReason,
  AssessmentCopyStatus,
  AssessmentSeries,
  Subject,
} from '../../service/schema.generated'
import {subjectsOf} from '../academic/teaching'
import {checkPlace} from './checkAssessment'

export const rules: Rules = {
  mutations: {
    assessmentCopy(call, {input}) {
      call.requirePermission('ASSESSMENT_CREATE')
      const {school} = call
      const source = {subject_id: input.source_subject_id, term_id: input.source_term_id}
      checkPlace(school, source)
      const isOwn = subjectsOf(call)
      const singles = school.Assessment.these(input.assessment_ids)
      const series = school.AssessmentSeries.these(input.series_ids)

      const targets = input.targets.map(({subject_id, term_id}) => {
        const subject = school.Subject.find(subject_id)
        const target = {subject_id, term_id: term_id ?? source.term_id}
        const refusal = refusalOf(subject, target, source, isOwn)
        if (refusal || !subject) {
          return {subject_id, term_id: term_id ?? null, status: refusal!, copied_count: 0, skipped: []}
        }
        const skipped: {name: string; reason: AssessmentCopySkipReason}[] = []
        const copy = <Item extends Assessment | AssessmentSeries>(item: Item, add: () => unknown) => {
          const reason = reasonToSkip(school, item, subject, target.term_id)
          if (reason) skipped.push({name: item.name, reason})
          else add()
        }
        for (const item of singles) copy(item, () => school.Assessment.add({...planOf(item), ...target}))
        for (const item of series) {
          const {rotation_size, is_active} = item
          copy(item, () =>
            school.AssessmentSeries.add({...planOf(item), ...target, rotation_size, is_active}),
          )
        }
        const copied_count = singles.length + series.length - skipped.length
        const status: AssessmentCopyStatus =
          copied_count === 0 ? 'NOTHING_COPIED' : skipped.length > 0 ? 'PARTIAL' : 'COPIED'
        return {...target, status, copied_count, skipped}
      })
      return {copied_total: targets.reduce((total, {copied_count}) => total + copied_count, 0), targets}
    },
  },
}

interface Place {
  readonly subject_id: string
  readonly term_id: string
}

function refusalOf(
  subject: Subject | undefined,
  target: Place,
  source: Place,
  isOwn: (subject: Subject) => boolean,
): AssessmentCopyStatus | undefined {
  if (!subject) return 'NOT_FOUND'
  if (target.subject_id === source.subject_id && target.term_id === source.term_id) return 'SAME_AS_SOURCE'
  if (!isOwn(subject)) return 'OUT_OF_SCOPE'
  if (!subject.term_ids.includes(target.term_id)) return 'TERM_INVALID'
  return undefined
}

/** The fields of an assessment that are copied: its marks are not. */
const planOf = ({
  name,
  assessment_category_id,
  max_score,
  weight_percent,
}: Assessment | AssessmentSeries) => ({
  name,
  assessment_category_id,
  max_score,
  weight_percent,
})

function reasonToSkip(
  {Assessment, AssessmentSeries}: School,
  {name, assessment_category, max_score}: Assessment | AssessmentSeries,
  {id: subject_id, grading_method}: Subject,
  term_id: string,
): AssessmentCopySkipReason | undefined {
  const place = {subject_id, term_id}
  const singles = Assessment.where(place).filter(({series_id}) => !series_id)
  if ([...singles, ...AssessmentSeries.where(place)].some(other => other.name === name)) return 'NAME_EXISTS'
  if (assessment_category.is_exam && singles.some(other => other.assessment_category.is_exam)) {
    return 'EXAM_EXISTS'
  }
  return grading_method === 'NUMERIC' && max_score === 0 ? 'MAX_SCORE_REQUIRED' : undefined
}
