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

interface Row {
  student_user_id: string
  points_count: number
  completed: boolean
}

const rosterOf = async (client: TestClient, id: string) => {
  const {challengeRoster} = await client.ask(
    `{challengeRoster(announcement_id: "${id}") {max_points rows {student_user_id points_count completed}}}`,
  )
  return challengeRoster as {max_points: number; rows: Row[]}
}

const add = (client: TestClient, id: string, student: string) =>
  client.ask(
    `mutation {challengePointAdd(input: {announcement_id: "${id}", student_user_id: "${student}"}) {id}}`,
  )

const challengeNamed = async (client: TestClient, title: string): Promise<string> => {
  const list = 'announcementSchoolList(input: {limit: 500, filter: {type: POINTS_CHALLENGE}})'
  const {announcementSchoolList} = await client.ask(`{${list} {items {id title_en}}}`)
  return announcementSchoolList.items.find((post: {title_en: string}) => post.title_en === title).id
}

test('the last point completes a challenge, and there is none beyond it', async () => {
  const id = await challengeNamed(teacher, 'Reader of the month')
  const {max_points, rows} = await rosterOf(teacher, id)
  const {student_user_id, points_count} = rows.find(row => !row.completed)!
  const standing = async () =>
    (await rosterOf(teacher, id)).rows.find(row => row.student_user_id === student_user_id)
  for (let given = points_count; given < max_points; given++) {
    expect(await standing()).toMatchObject({points_count: given, completed: false})
    await add(teacher, id, student_user_id)
  }
  expect(await standing()).toMatchObject({points_count: max_points, completed: true})
  await expect(add(teacher, id, student_user_id)).rejects.toThrow('CONFLICT')

  const progress = `{challengeProgress(student_user_id: "${student_user_id}") {
    announcement {id} completed points {id awarded_by {first_name}}
  }}`
  const {challengeProgress} = await owner.ask(progress)
  const {completed, points} = challengeProgress.find(
    ({announcement}: {announcement: {id: string}}) => announcement.id === id,
  )
  expect(completed).toBe(true)
  expect(points).toHaveLength(max_points)
  await owner.ask(`mutation {challengePointDelete(id: "${points.at(-1).id}")}`)
  expect(await standing()).toMatchObject({points_count: max_points - 1, completed: false})
})

test('a stopped challenge takes no points, and teachers see their own students alone', async () => {
  const stopped = await challengeNamed(teacher, 'The tidiest desk')
  const {rows} = await rosterOf(teacher, stopped)
  await expect(add(teacher, stopped, rows[0]!.student_user_id)).rejects.toThrow('CONFLICT')

  const {studentList} = await owner.ask('{studentList(input: {limit: 500}) {items {user_id}}}')
  const own = await teacher.ask('{studentList(input: {limit: 500}) {items {user_id}}}')
  const known = new Set(own.studentList.items.map(({user_id}: {user_id: string}) => user_id))
  const stranger = studentList.items.find(({user_id}: {user_id: string}) => !known.has(user_id)).user_id
  for (const query of [
    `{challengeProgress(student_user_id: "${stranger}") {points_count}}`,
    `{studentBehaviorSummary(student_user_id: "${stranger}") {total}}`,
    `{homePositiveList(input: {student_user_id: "${stranger}"}) {total}}`,
  ]) {
    await expect(teacher.ask(query)).rejects.toThrow('NOT_FOUND')
  }
})
