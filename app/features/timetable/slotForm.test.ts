import {expect, test} from 'vitest'
import {
  changesOf,
  draftOf,
  newSlot,
  nextSlot,
  overlaps,
  problemOf,
  type SlotDraft,
  settled,
  teacherOfSubject,
} from '#/features/timetable/slotForm'
import type {BellSchedule} from '#/school/timetable/bellSchedule'
import type {ScheduleSlotEntry} from '#/school/timetable/TimetableBloc'

const period = (number: number, start_time: string, end_time: string) => ({number, start_time, end_time})
const bells: BellSchedule = {
  periods: [period(1, '08:00', '08:45'), period(2, '08:50', '09:35'), period(3, '09:40', '10:25')],
  day_overrides: [{day_of_week: 'THURSDAY', periods: [period(1, '08:00', '08:30')]}],
}
const noBells: BellSchedule = {periods: [], day_overrides: []}

const slot = {
  id: 'slot',
  term_id: 'term',
  day_of_week: 'SUNDAY',
  slot_number: 2,
  start_time: '08:50',
  end_time: '09:35',
  subject_id: 'physics',
  teacher_user_id: 'rana',
  room: '12',
} as unknown as ScheduleSlotEntry

const timesOf = ({period, start, end}: SlotDraft) => [period, start, end]

test('a new lesson goes to the next free period, at the times of its bell', () => {
  const sunday = newSlot('term', 'SUNDAY', 1)
  expect(timesOf(settled(sunday, new Set(), bells))).toEqual([1, '08:00', '08:45'])
  expect(timesOf(settled(sunday, new Set([1, 2]), bells))).toEqual([3, '09:40', '10:25'])
  expect(timesOf(settled({...sunday, day: 'THURSDAY'}, new Set(), bells))).toEqual([1, '08:00', '08:30'])
  expect(timesOf(settled({...sunday, period: 20}, new Set([20]), bells))).toEqual([1, '08:00', '08:45'])
  const set = {...sunday, start: '07:30', end: '08:00', hasOwnTimes: true}
  expect(timesOf(settled(set, new Set([1]), bells))).toEqual([2, '07:30', '08:00'])
})

test.each<[string, Partial<SlotDraft>, unknown[]]>([
  ['that stays', {room: 'Lab'}, [2, '09:00', '09:35']],
  ['moved to another period', {period: 3}, [3, '09:40', '10:25']],
  ['moved to another day', {day: 'MONDAY'}, [3, '09:40', '10:25']],
  ['moved to where no bell rings', {day: 'THURSDAY', period: 2}, [3, '09:00', '09:35']],
  ['whose times are set by hand', {day: 'MONDAY', start: '09:10', hasOwnTimes: true}, [3, '09:10', '09:35']],
])(
  'a lesson %s has the times of its place, also when the bell rings otherwise by now',
  (_, change, times) => {
    const stored = draftOf({...slot, start_time: '09:00'})
    // A colleague has put another lesson in its place.
    expect(timesOf(settled({...stored, ...change}, new Set([2]), bells, stored))).toEqual(times)
  },
)

test.each([
  ['08:50', '09:35', true],
  ['09:30', '10:15', true],
  ['09:35', '10:20', false],
  ['', '', false],
])('from %j to %j there is another lesson: %j', (start, end, isSo) => {
  const lesson = {...newSlot('term', 'SUNDAY', 5), start, end}
  expect(overlaps(lesson, [slot], undefined)).toBe(isSo)
  expect(overlaps(lesson, [slot], slot.id)).toBe(false)
})

test.each([
  ['at the next bell', bells, [2], [3, '09:40', '10:25']],
  ['right after the last one where there is no bell', noBells, [2], [3, '09:35', '10:20']],
  ['at an unknown time where a period lies between', noBells, [2, 3], [4, '', '']],
])('the lesson after a saved one begins %s', (_, schedule, taken, times) => {
  const next = nextSlot(draftOf(slot), new Set(taken), schedule)
  expect(timesOf(next)).toEqual(times)
  expect(next).toMatchObject({day: 'SUNDAY', room: '12', subjectId: undefined, teacherId: undefined})
})

test.each<[string, Partial<SlotDraft>, object | undefined]>([
  ['nothing', {room: ' 12 '}, undefined],
  [
    'the day',
    {day: 'MONDAY'},
    {day_of_week: 'MONDAY', slot_number: 2, start_time: '08:50', end_time: '09:35'},
  ],
  ['no teacher and no room', {teacherId: undefined, room: ' '}, {clear_teacher: true, clear_room: true}],
  ['another teacher', {teacherId: 'sami'}, {teacher_user_id: 'sami'}],
])('a form that changes %s sends that alone, and a place as a whole', (_, change, sent) => {
  expect(changesOf(slot, {...draftOf(slot), ...change})).toEqual(sent)
})

test.each<[readonly string[], string | undefined, string | undefined]>([
  [['rana'], 'sami', 'rana'],
  [['rana', 'huda'], 'sami', undefined],
  [['rana', 'huda'], 'huda', 'huda'],
  [[], 'sami', 'sami'],
])('of a subject that %j teach, with %s chosen before, the teacher is %s', (assigned, chosen, teacher) => {
  expect(teacherOfSubject(assigned, chosen)).toBe(teacher)
})

test.each<[Partial<SlotDraft>, object | undefined]>([
  [{}, undefined],
  [{start: '10:00'}, {warning: 'slotForm.endBeforeStart'}],
  [{start: ''}, {missing: 'Start Time'}],
  [{subjectId: undefined}, {missing: 'Subject'}],
  [{teacherId: 'sami'}, {warning: 'Assign the teacher to the subject before saving'}],
  [{subjectId: 'art', teacherId: 'huda'}, undefined],
  [{subjectId: 'art'}, {warning: 'Assign the teacher to the subject before saving'}],
])('a lesson changed to %j: %j', (change, problem) => {
  // Rana is not linked to physics, but the stored lesson has her: it can be saved again.
  expect(problemOf({...draftOf(slot), ...change}, slot, ['huda'])).toEqual(problem)
})
