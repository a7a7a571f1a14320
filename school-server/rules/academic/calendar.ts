import {addPost} from '../../sample/addPost'
import {addDays} from '../../service/Clock'
import {by, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {filled, filledIfGiven} from '../../service/refusals'
import type {School} from '../../service/School'
import type {Announcement, CalendarAnnouncement} from '../../service/schema.generated'
import {seesPost} from '../announcements/seesPost'
import {checkDates} from './times'

export const rules: Rules = {
  queries: {
    holidayList: ({school}, {input}) => page(school.Holiday.where(input.filter), input, by('start_date')),

    announcementCalendar(call, {input: {date_from, date_to}}) {
      const {school} = call
      const isSeen = seesPost(call)
      return school.Announcement.all
        .filter(post => post.due_date && date_from <= post.due_date && post.due_date <= date_to)
        .filter(isSeen)
        .sort(by('due_date', 'start_time'))
        .map(post => calendarEntry(school, post))
    },
  },

  mutations: {
    holidayCreate(call, {input}) {
      call.requirePermission('HOLIDAY_MANAGE')
      call.school.AcademicYear.get(input.academic_year_id)
      checkDates(input.start_date, input.end_date)
      return call.school.Holiday.add({...input, name: filled('name', input.name)})
    },

    holidayUpdate(call, {input}) {
      call.requirePermission('HOLIDAY_MANAGE')
      const {Holiday} = call.school
      const holiday = Holiday.get(input.id)
      checkDates(input.start_date ?? holiday.start_date, input.end_date ?? holiday.end_date)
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
        if (currentYear)
          Holiday.add({name, start_date: today, end_date: today, academic_year_id: currentYear.id})
      }
    },
  },

  sample({full}) {
    const academic_year_id = full.currentYear!.id
    const add = (name: string, daysFromToday: number, length: number) => {
      const start_date = addDays(full.today, daysFromToday)
      full.Holiday.add({name, academic_year_id, start_date, end_date: addDays(start_date, length - 1)})
    }
    // Their days are counted from today, whatever day that is. A feast would have a date of its own.
    add('يوم النشاط المدرسي', -100, 1)
    add('عطلة منتصف العام', -41, 11)
    add('رحلة المعلّمين', 9, 1)
    add('عطلة منتصف الفصل', 24, 4)
    add('يوم تدريب المعلّمين', 60, 1)
    addDatedPosts(full)
  },
}

function calendarEntry(school: School, post: Announcement): CalendarAnnouncement {
  const category = school.AssessmentCategory.find(post.assessment_category_id)
  return {
    ...post,
    due_date: post.due_date!,
    kind_name: category?.name ?? null,
    kind_is_exam: category?.is_exam ?? false,
    subject_name: post.target_subject?.name ?? null,
  }
}

/** Coming events for everybody, and exams of one grade. */
function addDatedPosts(school: School) {
  const [quiz, exam] = [false, true].map(is_exam => school.AssessmentCategory.where({is_exam}).at(-1))
  const grade = school.Grade.all[0]!
  const mathematics = school.Subject.where({grade_id: grade.id}).find(({name}) => name === 'الرياضيات')!
  const ofGrade = {
    type: 'ASSESSMENT',
    target_scope: 'SUBJECT',
    target_subject_id: mathematics.id,
    sender_user_id: school.User.where({role: 'TEACHER'})[0]!.id,
  } as const
  const owner = {sender_user_id: school.User.all[0]!.id}
  const posts: readonly [daysFromToday: number, post: Partial<Announcement>][] = [
    [
      0,
      {
        ...owner,
        type: 'MEETING',
        title: 'اجتماع المعلّمين',
        title_en: 'Teachers’ meeting',
        start_time: '14:15',
        location: 'قاعة المسرح',
      },
    ],
    [
      1,
      {
        ...ofGrade,
        title: 'مذاكرة الجمع والطرح',
        title_en: 'Adding and subtracting',
        start_time: '08:50',
        assessment_category_id: quiz!.id,
      },
    ],
    [
      8,
      {
        ...ofGrade,
        title: 'امتحان الرياضيات',
        title_en: 'Mathematics exam',
        start_time: '10:50',
        end_time: '11:35',
        assessment_category_id: exam!.id,
      },
    ],
    [
      15,
      {
        ...owner,
        type: 'TRIP',
        title: 'زيارة المتحف الوطني',
        title_en: 'Visit to the national museum',
        start_time: '09:00',
        end_time: '13:00',
      },
    ],
  ]
  const sent_at = school.service.clock.inSeconds(-60 * 24 * 60 * 60)
  for (const [days, post] of posts) addPost(school, {sent_at, due_date: addDays(school.today, days), ...post})
}
