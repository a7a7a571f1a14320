import {afterAll, beforeAll, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from './SchoolServer'
import {TestClient} from './testClient'

let server: SchoolServer

beforeAll(async () => {
  server = await startSchoolServer()
})
afterAll(() => server.close())

const studentList = `query ($input: StudentListInput!) {studentList(input: $input) {total items {id section_id}}}`

test('a list is filtered, paged and counted over HTTP', async () => {
  const owner = await TestClient.signIn(server, '٠٩١١ ٠٠٠ ٠٠١')
  const everybody = await owner.ask(studentList, {input: {limit: 1}})
  const [{section_id}] = everybody.studentList.items
  const filter = {section_id}

  const seen = new Set<string>()
  for (let offset = 0; ; offset += 10) {
    const {studentList: page} = await owner.ask(studentList, {input: {limit: 10, offset, filter}})
    for (const student of page.items) seen.add(student.id)
    if (page.items.length < 10) {
      expect(seen.size).toBe(page.total)
      break
    }
  }
  expect(seen.size).toBeLessThan(everybody.studentList.total)
})

test.for([
  ['/map', 'gzip, deflate', 'gzip'],
  ['/map', 'identity', null],
  ['/nothing', 'gzip, deflate', null],
] as const)('%s for a program that takes %s is sent as %s', async ([path, accepted, encoding]) => {
  const answer = await fetch(server.url + path, {headers: {'accept-encoding': accepted}})
  expect(answer.headers.get('content-encoding')).toBe(encoding)
  expect(await answer.json()).toBeTypeOf('object')
})

test.for([
  ['0911000003', 'a teacher creates no grades'],
  ['0911000006', 'a parent has no business here'],
  ['0911000008', 'a suspended supervisor does nothing'],
  ['0911000011', 'a limited supervisor does only what her role allows'],
])('%s: %s', async ([phone]) => {
  const client = await TestClient.signIn(server, phone!)
  const createGrade = 'mutation ($input: GradeCreateInput!) {gradeCreate(input: $input) {id}}'
  await expect(client.ask(createGrade, {input: {name: 'صف', order: 1}})).rejects.toThrow('FORBIDDEN')
})

test('a supervisor of some grades sees only these and their students', async () => {
  const owner = await TestClient.signIn(server, '0911000001')
  const {schoolUserList} = await owner.ask(
    '{schoolUserList(input: {filter: {role: SUPERVISOR}, limit: 100}) {items {auth {phone}}}}',
  )
  const supervisor = await TestClient.signInWithCode(server, schoolUserList.items.at(-1).auth.phone)
  const {sectionList, studentList} = await supervisor.ask(`{
    sectionList(input: {limit: 100}) {items {grade_id}}
    studentList(input: {limit: 500}) {items {grade_id}}
  }`)
  for (const {items} of [sectionList, studentList]) {
    expect(new Set(items.map(({grade_id}: {grade_id: string}) => grade_id)).size).toBe(4)
  }
})

test('one account acts for one of its schools at a time', async () => {
  const client = await TestClient.signIn(server, '0911000005')
  const school = async () => (await client.ask('{schoolSettings {id}}')).schoolSettings.id
  const first = await school()
  const {authMembershipsMine: memberships} = await client.ask('{authMembershipsMine {user_id school {id}}}')
  const other = memberships.find((membership: {school: {id: string}}) => membership.school.id !== first)

  const switchTo = 'mutation ($user_id: ID!) {authActiveMembershipSwitch(user_id: $user_id) {school_id}}'
  await client.ask(switchTo, {user_id: other.user_id})
  expect(await school()).toBe(other.school.id)
  await expect(client.ask(switchTo, {user_id: 'user-1'})).rejects.toThrow('NOT_FOUND')
})

test('a file goes up, is confirmed, and comes down in parts until its address expires', async () => {
  const owner = await TestClient.signIn(server, '0911000001')
  const bytes = new TextEncoder().encode('0123456789')
  const announced = {filename: 'notes.txt', mime_type: 'text/plain', size_bytes: bytes.length}
  const {file_id, upload_url} = await owner.post('/files/upload-url', announced).then(answer => answer.json())
  expect((await owner.post(`/files/${file_id}/confirm`)).status).toBe(409)

  expect((await fetch(upload_url, {method: 'PUT', body: bytes})).status).toBe(200)
  // Confirmed twice, as by a program that lost the first answer.
  expect((await owner.post(`/files/${file_id}/confirm`)).status).toBe(200)
  expect((await owner.post(`/files/${file_id}/confirm`)).status).toBe(200)

  const {url} = await owner.get(`/files/${file_id}/url`).then(answer => answer.json())
  const whole = await fetch(url)
  const etag = whole.headers.get('etag')!
  expect(await whole.text()).toBe('0123456789')
  const rest = await fetch(url, {headers: {range: 'bytes=7-', 'if-match': etag}})
  expect([rest.status, rest.headers.get('content-range'), await rest.text()]).toEqual([
    206,
    'bytes 7-9/10',
    '789',
  ])
  const beyond = await fetch(url, {headers: {range: 'bytes=10-'}})
  expect([beyond.status, beyond.headers.get('content-range')]).toEqual([416, 'bytes */10'])

  await server.control('replaceFile', {file_id, text: 'changed'})
  expect((await fetch(url, {headers: {range: 'bytes=3-', 'if-match': etag}})).status).toBe(412)
  await server.control('moveClock', {seconds: 3600})
  expect((await fetch(url)).status).toBe(403)
})

test.for([
  ['commentAsParent', 'NOTIFICATION_NEW', 'announcements_unread'],
  ['messageAsParent', 'MESSAGE_NEW', 'messages_unread'],
])('%s reaches the owner’s open program', async ([control, event, badge]) => {
  const owner = await TestClient.signIn(server, '0911000001')
  const unread = async () =>
    (await owner.ask(`{notificationBadgeCounts {${badge}}}`)).notificationBadgeCounts[badge!]
  const before = await unread()
  const stream = await owner.get('/notifications/stream')
  const reader = stream.body!.pipeThrough(new TextDecoderStream()).getReader()

  await server.control(control!)
  let heard = ''
  while (!heard.includes('data:')) heard += (await reader.read()).value
  expect(heard).toContain(`data: {"type":"${event}"}\n`)
  expect(await unread()).toBe(before + 1)
  await reader.cancel()
})

test('a post written for later is seen once its time has come', async () => {
  const owner = await TestClient.signIn(server, '0911000001')
  const photos = async () => (await owner.ask('{galleryAttachments {total}}')).galleryAttachments.total
  const before = await photos()
  await server.control('moveClock', {seconds: 24 * 60 * 60})
  expect(await photos()).toBe(before + 1)
})
