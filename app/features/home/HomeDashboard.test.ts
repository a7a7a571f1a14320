/*
 * Tests what the home pages count, ask for and group. The dashboard runs against a repository of
 * counting mocks, while the teacher's day runs through the real repositories with only the GraphQL
 * call replaced, so their filters and the number of requests are checked as well. The two builders
 * at the end are plain functions and need no mocks. The same day object is the request in one test
 * and the expected result in another, which ties the builder to the repository.
 */
import {expect, test, vi} from 'vitest'
import {CalendarRepository} from '#/features/calendar/CalendarRepository'
import {buildTeacherDayRequest} from '#/features/home/buildTeacherDayRequest'
import {groupTeachingAssignments} from '#/features/home/groupTeachingAssignments'
import {HomeDashboardBloc} from '#/features/home/HomeDashboardBloc'
import {HomeDashboardRepository} from '#/features/home/HomeDashboardRepository'
import type {TeacherAssignmentItem} from '#/school/teacher-assignments/TeacherAssignmentsRepository'
import {TimetableRepository} from '#/school/timetable/TimetableRepository'
import type {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {initialSessionState, type SessionUser} from '#/session/SessionState'

const everything = {
  academicYearId: 'year',
  invitableRoles: ['SUPERVISOR', 'TEACHER'],
  canViewStudents: true,
  canViewSections: true,
  canViewTuition: true,
}
/**
 * The opposite of everything: no year, no roles and no permissions, so no figure may be asked for.
 */
const nothing = {
  academicYearId: undefined,
  invitableRoles: [],
  canViewStudents: false,
  canViewSections: false,
  canViewTuition: false,
}

function openDashboard() {
  // The order of these keys is the order of the numbers in asked(): students, staff, sections,
  // pending tuition plans. Moving one changes the meaning of each expected list.
  const repository = {
    countStudents: vi.fn(async () => 480),
    countStaff: vi.fn(async () => 31),
    countSections: vi.fn(async (year: string) => (year === 'year' ? 18 : 0)),
    countPendingTuitionPlans: vi.fn(async () => 7),
  }
  const dashboard = new HomeDashboardBloc(repository as unknown as HomeDashboardRepository)
  const asked = () => Object.values(repository).map(count => count.mock.calls.length)
  return {dashboard, repository, asked}
}

test('each figure is counted as soon as it may be, and no sooner and no more often', async () => {
  const {dashboard, asked} = openDashboard()
  await dashboard.loadOverview(nothing)
  expect(asked()).toEqual([0, 0, 0, 0])
  // Counts the students alone. The full request after it must add only the other three, and its
  // repetition nothing, which gives [1, 1, 1, 1].
  await dashboard.loadOverview({...nothing, canViewStudents: true})
  await dashboard.loadOverview(everything)
  await dashboard.loadOverview(everything)
  expect(asked()).toEqual([1, 1, 1, 1])
  expect(dashboard.state).toMatchObject({students: 480, staff: 31, sections: 18, pendingTuition: 7})
  // Another year makes only sections and tuition plans out of date, so students and staff stay at
  // 1. The forced load afterwards raises all four, though its request holds nothing new for
  // students and staff.
  await dashboard.loadOverview({...everything, academicYearId: 'next'})
  expect(asked()).toEqual([1, 1, 2, 2])
  await dashboard.loadOverview(everything, {isForced: true})
  expect(asked()).toEqual([2, 2, 3, 3])
})

test('a figure that could not be counted is counted again by an equal request', async () => {
  const {dashboard, repository, asked} = openDashboard()
  // Only the first call fails. The load must still resolve and note the failure under staff, and
  // the second one repeats that figure alone: [1, 2, 1, 1].
  repository.countStaff.mockRejectedValueOnce(new Error('no connection'))
  await dashboard.loadOverview(everything)
  expect(dashboard.state.loads.staff?.status).toBe('failure')
  await dashboard.loadOverview(everything)
  expect(dashboard.state.staff).toBe(31)
  expect(asked()).toEqual([1, 2, 1, 1])
})

/**
 * A Tuesday. The mock below expects day_of_week to be TUESDAY, and a later test uses 2 as the
 * weekend day, so another date needs both changed.
 */
const today = '2026-03-03'
const holiday = (start_date: string, end_date: string) => ({
  id: start_date,
  name: 'عيد',
  start_date,
  end_date,
})
const day = {
  today,
  userId: 'me',
  termId: 'term',
  sectionIds: ['a', 'b'],
  isSchoolDay: true,
}

// Cases without a number of requests expect 3: one for the holidays and one for each of the two
// sections. A holiday does not save requests, but a weekend or an empty list of sections does. An
// end date equal to today still counts as holiday. The string 'none' stands where a list belongs,
// and the lessons must appear in spite of it.
test.each([
  {title: 'own lessons of all sections by their hour', request: day, slots: [1, 2, 4]},
  {title: 'none on a weekend', request: {...day, isSchoolDay: false}, slots: [], requests: 0},
  {title: 'none without sections', request: {...day, sectionIds: []}, slots: [], requests: 0},
  {
    title: 'none on the last day of a holiday',
    holidays: [holiday('2020-01-01', today)],
    name: 'عيد',
    slots: [],
  },
  {title: 'all after a holiday', holidays: [holiday('2020-01-01', '2020-01-03')], slots: [1, 2, 4]},
  {title: 'all when the holidays cannot be had', holidays: 'none', slots: [1, 2, 4]},
])('a teacher’s day: $title', async ({request = day, holidays = [], name, slots, requests = 3}) => {
  // Unsorted and spread over two sections on purpose: 4 and 1 from a and 2 from b must come out as
  // 1, 2, 4, and slot 3 must go as it is another teacher's.
  const lessons: Record<string, [number, string][]> = {
    a: [
      [4, 'me'],
      [1, 'me'],
      [3, 'somebody else'],
    ],
    b: [[2, 'me']],
  }
  const runGraphQLQuery = vi.fn(async ({name}, {input}) => {
    if (name === 'HolidayList') {
      expect(input.filter, 'also those filed under another year').toBeUndefined()
      return {items: holidays, total: holidays.length}
    }
    expect(input.filter).toMatchObject({term_id: 'term', day_of_week: 'TUESDAY'})
    const items = lessons[input.filter.section_id]!.map(([slot_number, teacher_user_id]) => ({
      id: `${input.filter.section_id}${slot_number}`,
      slot_number,
      teacher_user_id,
    }))
    return {items, total: items.length}
  })
  const api = {runGraphQLQuery} as unknown as GraphQLApiEndpoint
  const repository = new HomeDashboardRepository(
    api,
    new TimetableRepository(api),
    new CalendarRepository(api),
  )
  const answer = await repository.loadTeacherDay(request)
  expect(answer.slots.map(({slot_number}) => slot_number)).toEqual(slots)
  expect(answer.holidayName).toBe(name)
  expect(runGraphQLQuery).toHaveBeenCalledTimes(requests)
})

test('a teacher’s day is asked for once all is known that it depends on, and again when that changes', () => {
  // Section a occurs twice but must be asked for once, so the expected sectionIds are a and b.
  const assignments = [{section_id: 'a'}, {section_id: 'b'}, {section_id: 'a'}] as TeacherAssignmentItem[]
  const known = {
    ...initialSessionState,
    user: {id: 'me'} as SessionUser,
    academicContextLoaded: true,
    currentAcademicYearId: 'year',
    currentAcademicYear: {start_date: '2025-09-01', end_date: today},
    currentTermId: 'term',
    schoolContextLoaded: true,
    weekendDays: [5, 6],
    teacherAssignments: assignments,
    teacherAssignmentsLoaded: true,
  }
  // Each flag is switched off alone, with the rest known: one part still loading is enough for
  // there to be no request.
  for (const part of ['academicContextLoaded', 'schoolContextLoaded', 'teacherAssignmentsLoaded']) {
    expect(buildTeacherDayRequest({...known, [part]: false}, today)).toBeUndefined()
  }
  expect(buildTeacherDayRequest(known, today)).toEqual(day)
  // This year ended the day before today, whereas the one in known ends today and still counts as
  // school time. The last day is thus included.
  const isOver = {start_date: '2025-09-01', end_date: '2026-03-02'}
  // Days off do not hold the request back; it is built with isSchoolDay false, which the
  // repository answers without asking the server.
  for (const dayOff of [{weekendDays: [2]}, {currentAcademicYear: isOver}]) {
    expect(buildTeacherDayRequest({...known, ...dayOff}, today)).toEqual({...day, isSchoolDay: false})
  }
})

test('what a teacher teaches stands by subject and grade, section 9 before section 10', () => {
  // Besides the order, these rows cover untidy names: '9 ' and '9' must become one section, while
  // a blank section and an empty subject drop out. An empty grade is kept, as Physics shows.
  // Subjects and grades stay in the order in which they first occur, so Grade 2 comes before Grade
  // 1; only the sections are sorted.
  const assignments = [
    ['Maths', 'Grade 2', '10'],
    ['Maths', 'Grade 1', 'B'],
    ['Physics', '', '1'],
    ['Maths', 'Grade 2', '9 '],
    ['Maths', 'Grade 1', 'A1'],
    ['Maths', 'Grade 2', '9'],
    ['Maths', 'Grade 2', ' '],
    ['', 'Grade 2', '9'],
  ].map(([subject, grade, section]) => ({
    subject: {name: subject},
    section: {name: section, grade: {name: grade}},
  })) as unknown as TeacherAssignmentItem[]
  expect(groupTeachingAssignments(assignments)).toEqual([
    {
      subjectName: 'Maths',
      groups: [
        {gradeName: 'Grade 2', sectionNames: ['9', '10']},
        {gradeName: 'Grade 1', sectionNames: ['A1', 'B']},
      ],
    },
    {subjectName: 'Physics', groups: [{gradeName: '', sectionNames: ['1']}]},
  ])
})
