import {expect, test} from 'vitest'
import type {AttendanceStatus} from '#/api/types.generated'
import {changedMarks, type DayRecords, isStored, type MarkEntry} from '#/features/attendance/marking'

const records: DayRecords = new Map([
  ['known', {status: 'EXCUSED_ABSENCE', notes: 'At the doctor’s'}],
  ['new word', {status: 'ON_A_TRIP' as AttendanceStatus, notes: null}],
])

test.each<[why: string, student: string, entry: MarkEntry, sent: object | undefined]>([
  ['nothing entered', 'known', {}, undefined],
  ['nobody marked', 'fresh', {}, undefined],
  ['a word that is not known goes back to nobody', 'new word', {}, undefined],
  ['chosen as it is stored', 'known', {status: 'EXCUSED_ABSENCE'}, undefined],
  ['marked', 'fresh', {status: 'PRESENT'}, {status: 'PRESENT'}],
  [
    'of the rest, but marked by a colleague meanwhile',
    'known',
    {status: 'PRESENT', isOfRest: true},
    undefined,
  ],
  ['only the note', 'known', {notes: ' Fever '}, {status: 'EXCUSED_ABSENCE', notes: 'Fever'}],
  ['the note emptied', 'known', {notes: ''}, {status: 'EXCUSED_ABSENCE', notes: ''}],
  ['a note for an absence that is none', 'known', {notes: 'Fever', status: 'LATE'}, {status: 'LATE'}],
])('%s', (_, student, entry, sent) => {
  const marks = changedMarks([student], records, new Map([[student, entry]]))
  expect(marks).toEqual(sent ? [{student_user_id: student, ...sent}] : [])
})

const fever = {status: 'EXCUSED_ABSENCE', notes: 'Fever'} as const

test.each<
  [what: string, entry: MarkEntry, record: {status: AttendanceStatus; notes: string | null}, boolean]
>([
  ['marked as it is recorded', {status: 'LATE'}, {status: 'LATE', notes: null}, true],
  ['marked otherwise', {status: 'PRESENT'}, {status: 'LATE', notes: null}, false],
  ['of the rest', {status: 'PRESENT', isOfRest: true}, {status: 'LATE', notes: null}, true],
  ['with a note that is still being typed', {notes: 'Fever '}, fever, false],
  ['with the note that is recorded', {notes: 'Fever'}, fever, true],
  [
    'with a note that went with its status',
    {status: 'LATE', notes: 'x'},
    {status: 'LATE', notes: null},
    true,
  ],
])('whether the school has a student %s', (_, entry, record, expected) => {
  expect(isStored(entry, record)).toBe(expected)
})
