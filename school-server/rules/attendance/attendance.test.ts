import {afterEach, beforeEach, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

let server: SchoolServer
let teacher: TestClient

beforeEach(async () => {
  server = await startSchoolServer()
  teacher = await TestClient.signIn(server, '0911000003')
})
afterEach(() => server.close())

const students = `{
  studentList(input: {limit: 100}) {items {user_id section_id}}
  attendanceDaily {date totals {total} not_recorded_count}
}`

const cards = `{
  studentCredentialList(input: {is_active: true, limit: 500}) {items {value student_user_id}}
}`

const record = `mutation ($input: AttendanceBatchRecordInput!) {
  attendanceBatchRecord(input: $input) {student_user_id status notes}
}`

const scan = `mutation ($value: String!) {
  attendanceScanRecord(input: {kind: NFC_UID, value: $value}) {outcome warning previous_status}
}`

test('a day has one record for each student of the section, whoever marks them and how often', async () => {
  const {studentList, attendanceDaily} = await teacher.ask(students)
  const {date} = attendanceDaily
  const section_id = studentList.items[0].section_id
  const [own, stranger] = [true, false].map(
    isOwn =>
      studentList.items.find((student: {section_id: string}) => (student.section_id === section_id) === isOwn)
        .user_id,
  )
  const mark = async (...records: object[]) =>
    (await teacher.ask(record, {input: {section_id, date, records}})).attendanceBatchRecord

  expect(
    await mark(
      {student_user_id: own, status: 'EXCUSED_ABSENCE', notes: 'Fever'},
      {student_user_id: stranger, status: 'PRESENT'},
    ),
  ).toEqual([{student_user_id: own, status: 'EXCUSED_ABSENCE', notes: 'Fever'}])
  const again = {student_user_id: own, status: 'EXCUSED_ABSENCE'}
  expect(await mark(again)).toMatchObject([{notes: 'Fever'}])
  expect(await mark({...again, status: 'LATE'})).toMatchObject([{status: 'LATE', notes: null}])

  const list = `query ($id: ID!, $date: String) {
    attendanceList(input: {filter: {student_user_id: $id, date_from: $date, date_to: $date}}) {total}
  }`
  expect((await teacher.ask(list, {id: own, date})).attendanceList.total).toBe(1)
  await expect(mark({student_user_id: own, status: 'PRESENT'})).resolves.toHaveLength(1)
  const input = {section_id, date: '2999-01-01', records: []}
  await expect(teacher.ask(record, {input})).rejects.toThrow('VALIDATION_ERROR')
})

test('a card marks its student as present, once, and takes an absence back', async () => {
  const owner = await TestClient.signIn(server, '0911000001')
  const {studentCredentialList} = await owner.ask(cards)
  const {studentList, attendanceDaily} = await teacher.ask(students)
  const sectionOf = new Map<string, string>(
    studentList.items.map(({user_id, section_id}: Record<string, string>) => [user_id, section_id]),
  )
  const card = studentCredentialList.items.find((one: {student_user_id: string}) =>
    sectionOf.has(one.student_user_id),
  )
  const foreign = studentCredentialList.items.find(
    (one: {student_user_id: string}) => !sectionOf.has(one.student_user_id),
  )
  const input = {
    section_id: sectionOf.get(card.student_user_id),
    date: attendanceDaily.date,
    records: [{student_user_id: card.student_user_id, status: 'UNEXCUSED_ABSENCE'}],
  }
  await teacher.ask(record, {input})
  const outcomes = []
  for (const value of [card.value, card.value, foreign.value, '08123456', '04ZZ'])
    outcomes.push((await teacher.ask(scan, {value})).attendanceScanRecord)
  expect(outcomes).toEqual([
    {outcome: 'OK', warning: 'STATUS_OVERWRITTEN', previous_status: 'UNEXCUSED_ABSENCE'},
    {outcome: 'ALREADY_RECORDED', warning: null, previous_status: 'PRESENT'},
    {outcome: 'OUT_OF_SCOPE', warning: null, previous_status: null},
    {outcome: 'RANDOM_UID', warning: null, previous_status: null},
    {outcome: 'INVALID_VALUE', warning: null, previous_status: null},
  ])
})

test('whoever joins a class today was not missing there yesterday', async () => {
  const owner = await TestClient.signIn(server, '0911000001')
  const {studentList, attendanceDaily} = await teacher.ask(students)
  const yesterday = new Date(Date.parse(attendanceDaily.date) - 86_400_000).toISOString().slice(0, 10)
  const missing = async () => {
    const daily = (day: string) => `attendanceDaily(date: "${day}") {not_recorded_count}`
    const days = await owner.ask(`{today: ${daily(attendanceDaily.date)} yesterday: ${daily(yesterday)}}`)
    return [days.today.not_recorded_count, days.yesterday.not_recorded_count]
  }
  const [today, before] = (await missing()) as [number, number]
  await owner.ask(
    'mutation ($id: ID!) {studentEnroll(input: {first_name: "نور", last_name: "العلي", section_id: $id}) {student {id}}}',
    {id: studentList.items[0].section_id},
  )
  expect(await missing()).toEqual([today + 1, before])
})
