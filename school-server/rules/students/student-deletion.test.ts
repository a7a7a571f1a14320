import {afterEach, beforeEach, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

let server: SchoolServer

beforeEach(async () => {
  server = await startSchoolServer()
})
afterEach(() => server.close())

test('a deleted student takes along what the preview said, and leaves brothers, sisters and their parents', async () => {
  const owner = await TestClient.signIn(server, '0911000001')
  const parentCount = async () =>
    (await owner.ask('{schoolUserList(input: {filter: {role: PARENT}}) {total}}')).schoolUserList.total
  // Students who came today have no marks yet, nor other records that a school must keep.
  const {studentList} = await owner.ask(
    '{studentList(input: {order: {field: "enrollment_date", direction: DESC}}) {items {id user {id}}}}',
  )
  const outcomes = new Set<string>()
  const write = 'mutation ($input: AnnouncementCreateInput!) {announcementCreate(input: $input) {id}}'

  for (const {id, user} of studentList.items.slice(0, 10)) {
    const {studentDeletePreview: preview} = await owner.ask(
      'query ($id: ID!) {studentDeletePreview(id: $id) {can_delete parents_kept_count parents_to_delete {id}}}',
      {id},
    )
    expect(preview.can_delete).toBe(true)
    const outcome = preview.parents_kept_count > 0 ? 'parents stay' : 'parents go'
    if (outcomes.has(outcome)) continue
    outcomes.add(outcome)

    const note = {title: 'يقرأ بطلاقة', type: 'NOTES_SKILLS', target_scope: 'STUDENT'}
    const {announcementCreate} = await owner.ask(write, {input: {...note, target_student_user_id: user.id}})
    const before = await parentCount()
    const {studentDelete} = await owner.ask(
      'mutation ($id: ID!) {studentDelete(id: $id) {user {id} section {id}}}',
      {id},
    )
    expect(studentDelete.user.id).toBe(user.id)
    expect(await parentCount()).toBe(before - preview.parents_to_delete.length)
    const read = owner.ask('query ($id: ID!) {announcementGet(id: $id) {id}}', announcementCreate)
    await expect(read).rejects.toThrow('NOT_FOUND')
  }
  expect(outcomes.size).toBe(2)
  const remove = 'mutation ($id: ID!) {studentDelete(id: $id) {id}}'
  await expect(owner.ask(remove, {id: studentList.items.at(-1).id})).rejects.toThrow('CONFLICT')
})
