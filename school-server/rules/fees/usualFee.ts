import {by} from '../../service/lists'
import type {School} from '../../service/School'
import type {Grade, TuitionTemplate} from '../../service/schema.generated'

/** Makes the grade's usual amount a fee type of the current year, if there is one. */
export function addUsualFee(school: School, {id, name, default_payment_amount}: Grade) {
  if (!default_payment_amount || !school.currentYear) return
  school.TuitionTemplate.add({
    name,
    grade_id: id,
    academic_year_id: school.currentYear.id,
    total_amount: default_payment_amount,
    is_default: true,
    is_active: true,
  })
}

/** The fees of every student in the grade this year. Until the year has its own, those of the year before hold. */
export function usualFeesOf(school: School, grade_id: string | null | undefined): readonly TuitionTemplate[] {
  if (!grade_id) return []
  const usual = school.TuitionTemplate.where({grade_id, is_default: true, is_active: true})
  const years = usual.map(({academic_year}) => academic_year).sort(by('start_date'))
  const year = years.findLast(({start_date}) => start_date <= school.presentYear.start_date)
  return usual.filter(({academic_year_id}) => academic_year_id === year?.id)
}

/** A change of the usual fee also changes the amount in the grade's record. */
export function followUsualFee<Type extends TuitionTemplate>({Grade}: School, type: Type): Type {
  const grade = Grade.find(type.grade_id)
  if (grade && type.is_default && type.is_active && type.academic_year.is_current)
    Grade.change(grade, {default_payment_amount: type.total_amount})
  return type
}
