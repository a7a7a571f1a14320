import {expect, test} from 'vitest'
import type {AttendanceStatus} from '#/api/types.generated'
import {AttendanceBloc} from '#/features/attendance/AttendanceBloc'
import type {AttendanceRepository} from '#/features/attendance/AttendanceRepository'
import type {AttendanceMark} from '#/features/attendance/records'
import {AppException} from '#/session/AppException'

const marks: readonly AttendanceMark[] = [
  {student_user_id: 'omar', status: 'PRESENT'},
  {student_user_id: 'lina', status: 'EXCUSED_ABSENCE', notes: 'Fever'},
]
const records = (...[omar, lina, notes]: [AttendanceStatus, AttendanceStatus, string?]) => [
  {id: '1', student_user_id: 'omar', status: omar, notes: null},
  {id: '2', student_user_id: 'lina', status: lina, notes: notes ?? null},
]
const stored = records('PRESENT', 'EXCUSED_ABSENCE', 'Fever')
const lost = new AppException('No answer', {isNetwork: true, mayHaveArrived: true})

/** Sends a class. Answers with the students whose stored status is another one, or with the failure. */
function submit(answer: unknown, dayAfterwards: readonly object[] | undefined) {
  const repository = {
    recordBatch: async () => {
      if (answer instanceof Error) throw answer
      return answer
    },
    listAllAttendance: async () => {
      if (!dayAfterwards) throw new AppException('Offline', {isNetwork: true})
      return {items: dayAfterwards, total: dayAfterwards.length}
    },
  } as unknown as AttendanceRepository
  return new AttendanceBloc(repository)
    .submitAttendance('section', '2027-01-01', marks, new Set())
    .catch(() => 'failed')
}

test.each([
  ['is stored', stored, stored, []],
  ['is stored, and cannot be loaded again', stored, undefined, []],
  ['holds a student who has left', stored.slice(0, 1), stored.slice(0, 1), ['lina']],
  ['was changed by a colleague at once', stored, records('LATE', 'EXCUSED_ABSENCE', 'Fever'), ['omar']],
  ['may be stored, since its answer was lost', lost, stored, 'failed'],
  ['was refused', new AppException('Forbidden'), stored, 'failed'],
])('a class that %s', async (_, answer, dayAfterwards, outcome) => {
  expect(await submit(answer, dayAfterwards)).toEqual(outcome)
})

test('whom a colleague has marked since the page was loaded keeps that, when all others are marked together', async () => {
  const sent: unknown[] = []
  const repository = {
    recordBatch: async (_section: string, _date: string, records: readonly AttendanceMark[]) => {
      sent.push(...records)
      return stored.slice(1)
    },
    listAllAttendance: async () => ({
      items: records('LATE', 'EXCUSED_ABSENCE', 'Fever').slice(0, 1),
      total: 1,
    }),
  } as unknown as AttendanceRepository
  await new AttendanceBloc(repository).submitAttendance('section', '2027-01-01', marks, new Set(['omar']))
  expect(sent).toEqual([marks[1]])
})
