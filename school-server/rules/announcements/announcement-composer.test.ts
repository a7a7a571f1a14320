import {afterEach, beforeEach, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

let server: SchoolServer
let owner: TestClient
let teacher: TestClient

beforeEach(async () => {
  server = await startSchoolServer()
  owner = await TestClient.signIn(server, '0911000001')
  teacher = await TestClient.signIn(server, '0911000003')
})
afterEach(() => server.close())

const fields = `id is_sent scheduled_at approval_status target_scope audience_students_count due_date location
  target_grade_ids target_section_id target_sections {id} poll_options {label} attachments {in_gallery}`

const create = async (client: TestClient, input: object) => {
  const query = `mutation ($input: AnnouncementCreateInput!) {announcementCreate(input: $input) {${fields}}}`
  const plain = {title: 'رحلة', type: 'GENERAL', target_scope: 'ALL'}
  return (await client.ask(query, {input: {...plain, ...input}})).announcementCreate
}

const update = async (client: TestClient, id: string, args: string) =>
  (await client.ask(`mutation {announcementUpdate(id: "${id}", ${args}) {${fields}}}`)).announcementUpdate

async function assignments(): Promise<readonly {section_id: string; subject_id: string}[]> {
  const {teacherAssignmentList} = await teacher.ask(
    'query ($input: TeacherAssignmentListInput!) {teacherAssignmentList(input: $input) {items {section_id subject_id}}}',
    {input: {limit: 50, filter: {teacher_user_id: await teacher.ownId()}}},
  )
  return teacherAssignmentList.items
}

const sectionsTaught = async () => [...new Set((await assignments()).map(({section_id}) => section_id))]

test('teachers write to one section alone; what is for more, or of a narrow role, waits until somebody has agreed', async () => {
  const [first, ...others] = await sectionsTaught()
  const alone = await create(teacher, {target_scope: 'SECTION', target_section_id: first})
  expect(alone).toMatchObject({is_sent: true, approval_status: null})
  expect(alone.audience_students_count).toBeGreaterThan(0)
  const several = {target_scope: 'SECTION', target_section_ids: [first, others[0]]}
  expect(await create(teacher, several)).toMatchObject({is_sent: false, approval_status: 'PENDING'})
  const [{subject_id} = {subject_id: ''}] = await assignments()
  const toAllWhoLearnIt = {target_scope: 'SUBJECT', target_subject_id: subject_id}
  expect(await create(teacher, toAllWhoLearnIt)).toMatchObject({approval_status: 'PENDING'})
  await expect(create(teacher, {})).rejects.toThrow('FORBIDDEN')
  const limited = await TestClient.signIn(server, '0911000011')
  expect(await create(limited, {})).toMatchObject({is_sent: false, approval_status: 'PENDING'})
})

test('what is for later goes at its instant, and not before', async () => {
  const later = new Date(Date.now() + 3_600_000).toISOString()
  const {id, is_sent} = await create(owner, {scheduled_at: later})
  expect(is_sent).toBe(false)
  await server.control('moveClock', {seconds: 3_700})
  const {announcementGet} = await owner.ask(`{announcementGet(id: "${id}") {is_sent sent_at}}`)
  expect(announcementGet).toEqual({is_sent: true, sent_at: later})
  // A user who is still choosing another time learns that the announcement was sent.
  const evenLater = new Date(Date.now() + 9_000_000).toISOString()
  expect(await update(owner, id, `scheduled_at: "${evenLater}"`)).toMatchObject({is_sent: true})
  // Without a time zone nobody knows which instant is meant.
  await expect(create(owner, {scheduled_at: later.replace('Z', '')})).rejects.toThrow('VALIDATION_ERROR')
})

test('what is hidden waits, whoever agrees to it, and goes out when it is shown again', async () => {
  const later = new Date(Date.now() + 3_600_000).toISOString()
  const {id} = await create(owner, {scheduled_at: later})
  const target_section_ids = await sectionsTaught()
  const waiting = await create(teacher, {target_scope: 'SECTION', target_section_ids})
  const act = async (client: TestClient, action: string, post: {id: string}) =>
    Object.values(await client.ask(`mutation {announcement${action}(id: "${post.id}") {is_sent}}`))[0]
  await act(owner, 'Hide', {id})
  await act(teacher, 'Hide', waiting)
  await server.control('moveClock', {seconds: 3_700})
  expect((await owner.ask(`{announcementGet(id: "${id}") {is_sent}}`)).announcementGet).toEqual({
    is_sent: false,
  })
  expect(await act(owner, 'Approve', waiting)).toEqual({is_sent: false})
  expect(await act(owner, 'Unhide', {id})).toEqual({is_sent: true})
  expect(await act(teacher, 'Unhide', waiting)).toEqual({is_sent: true})
})

test('the gallery shows a child’s photo to those who may read what it belongs to', async () => {
  const gallery = async (client: TestClient) =>
    (await client.ask('{galleryAttachments(input: {limit: 500}) {total items {file_id}}}')).galleryAttachments
  const before = {owner: await gallery(owner), teacher: await gallery(teacher)}
  const {studentList} = await owner.ask('{studentList(input: {limit: 500}) {items {user_id section_id}}}')
  const taught = await sectionsTaught()
  const other = studentList.items.find(({section_id}: {section_id: string}) => !taught.includes(section_id))
  const files = [before.owner.items[0].file_id]
  await create(owner, {
    type: 'WARNING',
    target_scope: 'STUDENT',
    target_student_user_ids: [other.user_id],
    attachment_file_ids: files,
    gallery_file_ids: files,
  })
  expect(await gallery(owner)).toHaveProperty('total', before.owner.total + 1)
  expect(await gallery(teacher)).toHaveProperty('total', before.teacher.total)
})

test('a new audience takes the place of the old one until somebody has agreed', async () => {
  const [first, second] = await sectionsTaught()
  const several = {target_scope: 'SECTION', target_section_ids: [first, second]}
  const waiting = await create(teacher, several)
  const changed = await update(teacher, waiting.id, `target_scope: SECTION, target_section_id: "${first}"`)
  expect(changed).toMatchObject({target_section_id: first, target_sections: []})
  const sent = await create(owner, {due_date: '2026-03-05', location: 'القاعة'})
  await expect(update(owner, sent.id, 'target_scope: ALL')).rejects.toThrow('CONFLICT')
  expect(await update(owner, sent.id, 'clear_due_date: true')).toMatchObject({
    due_date: null,
    location: 'القاعة',
  })
})

test('what the school has switched off cannot be sent', async () => {
  await owner.ask('mutation {postTypeSettingUpdate(input: {type: POLL, enabled: false}) {id}}')
  await expect(create(owner, {type: 'POLL', poll_options: ['نعم', 'لا']})).rejects.toThrow('VALIDATION_ERROR')
})

test('an announcement that becomes one of another type is no longer called by the school’s own', async () => {
  const [first, second] = await sectionsTaught()
  const {schoolPostTypeList} = await owner.ask('{schoolPostTypeList {items {id}}}')
  const {id} = await create(teacher, {
    type: 'CUSTOM',
    custom_post_type_id: schoolPostTypeList.items[0].id,
    target_scope: 'SECTION',
    target_section_ids: [first, second],
  })
  const change = `mutation {announcementUpdate(id: "${id}", type: GENERAL) {type custom_post_type {id}}}`
  const {announcementUpdate} = await teacher.ask(change)
  expect(announcementUpdate).toEqual({type: 'GENERAL', custom_post_type: null})
})

test('a title that is written anew is no longer followed by its old translation', async () => {
  const {announcementSchoolList} = await owner.ask('{announcementSchoolList {items {id title title_en}}}')
  const {id} = announcementSchoolList.items.find(({title_en}: {title_en: string | null}) => title_en)
  const change = (args: string) =>
    owner.ask(`mutation {announcementUpdate(id: "${id}", ${args}) {title title_en}}`)
  const {announcementUpdate: kept} = await change('location: "القاعة"')
  expect(kept.title_en).not.toBeNull()
  const {announcementUpdate: changed} = await change('title: "On Monday"')
  expect(changed).toEqual({title: 'On Monday', title_en: null})
})
