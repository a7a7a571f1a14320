import {invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {Subject} from '../../service/schema.generated'

/** Refuses a term in which the subject is not taught. */
export function checkPlace(school: School, place: {subject_id: string; term_id: string}): Subject {
  const subject = school.Subject.get(place.subject_id)
  if (!subject.term_ids.includes(place.term_id)) throw invalid('term_id', notTaughtThen)
  return subject
}

export function checkMaxScore(score: number): number {
  if (score > 0) return score
  throw invalid('max_score', {
    ar: 'يجب أن تكون العلامة العظمى أكبر من صفر',
    en: 'The maximum must be more than 0',
  })
}

export function checkWeight(percent: number): number {
  if (percent >= 0 && percent <= 100) return percent
  throw invalid('weight_percent', {ar: 'الوزن بين 0 و100', en: 'The weight is between 0 and 100'})
}

const notTaughtThen = {
  ar: 'لا تُدرَّس المادة في هذا الفصل',
  en: 'The subject is not taught in this term',
}
