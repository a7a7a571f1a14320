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

const state = 'id title approval_status is_sent rejection_reason'
const mutate = async (client: TestClient, operation: string) =>
  Object.values(await client.ask(`mutation {${operation} {${state}}}`))[0]

/** The teacher's post that waits for approval. */
async function waiting() {
  const {announcementSentList} = await teacher.ask(`{announcementSentList {items {${state}}}}`)
  return announcementSentList.items.find(
    (post: {approval_status: string}) => post.approval_status === 'PENDING',
  )
}

test('what was refused waits again once it is mended, and is sent when somebody else agrees', async () => {
  const {id} = await waiting()
  await expect(mutate(teacher, `announcementApprove(id: "${id}")`)).rejects.toThrow('FORBIDDEN')
  await expect(mutate(owner, `announcementReject(id: "${id}", reason: " ")`)).rejects.toThrow('VALIDATION')
  const refused = {approval_status: 'REJECTED', is_sent: false, rejection_reason: 'متى؟'}
  expect(await mutate(owner, `announcementReject(id: "${id}", reason: "متى؟")`)).toMatchObject(refused)
  await expect(mutate(owner, `announcementApprove(id: "${id}")`)).rejects.toThrow('CONFLICT')

  const mended = await mutate(teacher, `announcementUpdate(id: "${id}", title: "واجب الأحد")`)
  expect(mended).toMatchObject({approval_status: 'PENDING', rejection_reason: null})
  const sent = {title: 'واجب الأحد', approval_status: 'APPROVED', is_sent: true}
  expect(await mutate(owner, `announcementApprove(id: "${id}")`)).toMatchObject(sent)
  const {announcementRevisionList} = await owner.ask(
    `{announcementRevisionList(input: {filter: {announcement_id: "${id}"}}) {items {title editor {first_name}}}}`,
  )
  expect(announcementRevisionList.items.at(-1)).toEqual({title: 'واجب الأحد', editor: {first_name: 'رنا'}})
  await expect(mutate(teacher, `announcementDelete(id: "${id}")`)).rejects.toThrow('CONFLICT')
})

test('parents’ answers and reading add up in the reports', async () => {
  const {announcementSentList} = await teacher.ask(
    '{announcementSentList(input: {filter: {type: POLL}}) {items {id audience_students_count}}}',
  )
  const {id, audience_students_count} = announcementSentList.items[0]
  const report = async () =>
    await teacher.ask(`{
    announcementSeenReport(id: "${id}") {total_students seen_students items {seen}}
    announcementResponseReport(id: "${id}") {
      responded_count option_counts {count} items {responded selected_option_ids}
    }
    announcementGet(id: "${id}") {seen_students_count response_summary {response_count}}
  }`)
  const before = await report()
  await server.control('answerAsParent', {post_id: id, options: [2]})
  const after = await report()
  const counts = ({announcementResponseReport: of}: typeof after) =>
    of.option_counts.map(({count}: {count: number}) => count)
  expect(counts(after)).toEqual(counts(before).map((count: number, place: number) => count + +(place === 2)))
  const {announcementSeenReport: seen, announcementResponseReport: responses, announcementGet: post} = after
  expect(seen.total_students).toBe(audience_students_count)
  expect(seen.items.filter((item: {seen: boolean}) => item.seen)).toHaveLength(seen.seen_students)
  expect(post.seen_students_count).toBe(seen.seen_students)
  expect(responses.items.filter((item: {responded: boolean}) => item.responded)).toHaveLength(
    post.response_summary.response_count,
  )
})

test('comments are for those whom the post concerns, and decided on by who wrote it and by supervisors', async () => {
  const {announcementSchoolList} = await teacher.ask('{announcementSchoolList {items {id title_en}}}')
  const {id} = announcementSchoolList.items.find(
    (post: {title_en: string}) => post.title_en === 'Planting day',
  )
  const comments = async (client: TestClient) => {
    const list = `announcementReplyList(input: {filter: {announcement_id: "${id}"}})`
    const {announcementReplyList} = await client.ask(`{${list} {items {id status}}}`)
    return announcementReplyList.items
  }
  const all = await comments(owner)
  const hidden = all.find(({status}: {status: string}) => status === 'HIDDEN')
  const postFor = async (client: TestClient) =>
    (await client.ask(`{announcementGet(id: "${id}") {reply_count updated_at}}`)).announcementGet
  const {reply_count, updated_at} = await postFor(teacher)
  expect(reply_count).toBe(all.length - 1)
  expect(await comments(teacher)).toHaveLength(reply_count)
  const reply = `announcementReplyCreate(input: {announcement_id: "${id}", body: "أهلاً"}) {id}`
  await expect(teacher.ask(`mutation {${reply}}`)).rejects.toThrow('FORBIDDEN')
  const unhide = `mutation {announcementReplyUnhide(id: "${hidden.id}") {id}}`
  await expect(teacher.ask(unhide)).rejects.toThrow('FORBIDDEN')
  await owner.ask(unhide)
  expect(await comments(teacher)).toHaveLength(all.length)
  // `updated_at` stays, by which an approval tells whether the announcement was changed.
  await owner.ask(`mutation {${reply} announcementSeen(id: "${id}") {id}}`)
  expect(await postFor(teacher)).toEqual({reply_count: all.length + 1, updated_at})
})

test('the heads hear of what parents write below the announcements of a teacher who has left', async () => {
  const {userMine} = await teacher.ask('{userMine {id}}')
  const {announcementSentList} = await teacher.ask('{announcementSentList {items {id is_sent}}}')
  const {id} = announcementSentList.items.find(({is_sent}: {is_sent: boolean}) => is_sent)
  await owner.ask('mutation ($id: ID!) {schoolUserDelete(id: $id)}', userMine)
  await server.control('commentAsParent', {post_id: id, body: 'متى الامتحان؟'})
  const {schoolNotificationList} = await owner.ask(
    '{schoolNotificationList(input: {limit: 1}) {items {notification {entity_id body}}}}',
  )
  expect(schoolNotificationList.items).toEqual([{notification: {entity_id: id, body: 'متى الامتحان؟'}}])
})

test('what is deleted is no news any more', async () => {
  const news = async () => {
    const {schoolNotificationList} = await teacher.ask(
      '{schoolNotificationList(input: {limit: 500}) {items {notification {title entity_id}}}}',
    )
    return schoolNotificationList.items.map(({notification}: {notification: object}) => notification)
  }
  const before = await news()
  const create = 'mutation ($input: AnnouncementCreateInput!) {announcementCreate(input: $input) {id}}'
  const input = {title: 'عطلة غداً', type: 'GENERAL', target_scope: 'ALL'}
  const {announcementCreate} = await owner.ask(create, {input})
  const excuse = await server.control('excuseAsParent', {student_user_id: await ownStudent()})
  const entities = (await news()).map(({entity_id}: {entity_id: string}) => entity_id)
  expect(entities).toEqual(expect.arrayContaining([announcementCreate.id, excuse]))

  await mutate(owner, `announcementDelete(id: "${announcementCreate.id}")`)
  await owner.ask('mutation ($id: ID!) {absenceExcuseDelete(id: $id) {id}}', {id: excuse})
  expect(await news()).toEqual(before)
})

async function ownStudent(): Promise<string> {
  const {studentList} = await teacher.ask('{studentList(input: {limit: 1}) {items {user_id}}}')
  return studentList.items[0].user_id
}
