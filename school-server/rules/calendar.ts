/*
 * Holds the school's holidays: listing them by start date, changing them with the HOLIDAY_MANAGE
 * permission, and filling a sample school with some. Create and update both pass through
 * checkOrder before they write, so a refused range leaves the table as it was.
 */
import {addDays} from '../Clock'
import {by, page} from '../lists'
import type {Rules} from '../Rules'
import {filled, filledIfGiven, invalid} from '../refusals'

export const rules: Rules = {
  queries: {
    holidayList: ({school}, {input}) => page(school.Holiday.where(input.filter), input, by('start_date')),
  },

  mutations: {
    holidayCreate(call, {input}) {
      call.requirePermission('HOLIDAY_MANAGE')
      call.school.AcademicYear.get(input.academic_year_id)
      checkOrder(input.start_date, input.end_date)
      return call.school.Holiday.add({...input, name: filled('name', input.name)})
    },

    holidayUpdate(call, {input}) {
      call.requirePermission('HOLIDAY_MANAGE')
      const {Holiday} = call.school
      const holiday = Holiday.get(input.id)
      // A change may carry one date only. The stored date stands in for the other, so that the
      // resulting pair is checked and not just the input.
      checkOrder(input.start_date ?? holiday.start_date, input.end_date ?? holiday.end_date)
      return Holiday.change(holiday, {...input, name: filledIfGiven('name', input.name)})
    },

    holidayDelete(call, {id}) {
      call.requirePermission('HOLIDAY_MANAGE')
      const {Holiday} = call.school
      return Holiday.remove(Holiday.get(id))
    },
  },

  controls: {
    /** Makes today a holiday in all schools. */
    declareHoliday({schools}, {name = 'عطلة طارئة'}: {name?: string}) {
      for (const {Holiday, currentYear, today} of schools) {
        // A holiday belongs to an academic year, so a school without a current one is passed over.
        if (currentYear)
          Holiday.add({name, start_date: today, end_date: today, academic_year_id: currentYear.id})
      }
    },
  },

  sample({full}) {
    const academic_year_id = full.currentYear!.id
    const add = (name: string, daysFromToday: number, length: number) => {
      // Both ends belong to the holiday, hence length - 1: 11 days from day -41 end on day -31.
      const start_date = addDays(full.today, daysFromToday)
      full.Holiday.add({name, academic_year_id, start_date, end_date: addDays(start_date, length - 1)})
    }
    add('عيد المعلم', -100, 1)
    add('عطلة منتصف العام', -41, 11)
    add('عيد الأم', 9, 1)
    add('عيد الفطر', 24, 4)
    add('عيد العمال', 60, 1)
  },
}

function checkOrder(start: string, end: string) {
  // The dates are compared as text, which needs the year-month-day form. Equal dates pass and make
  // a holiday of one day.
  if (end < start)
    throw invalid('end_date', {ar: 'تاريخ النهاية قبل البداية', en: 'The end date is before the start date'})
}
