import {afterEach, beforeEach, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

let server: SchoolServer
let owner: TestClient

beforeEach(async () => {
  server = await startSchoolServer()
  owner = await TestClient.signIn(server, '0911000001')
})
afterEach(() => server.close())

test('a field’s new name shows on every student, and its values go with it', async () => {
  const valuesOf = async () => {
    const {studentList} = await owner.ask('{studentList(input: {limit: 1}) {items {custom_fields {name}}}}')
    return studentList.items[0].custom_fields
  }
  const {studentCustomFieldList} = await owner.ask('{studentCustomFieldList {id}}')
  const [{id}] = studentCustomFieldList
  await owner.ask(
    'mutation ($input: StudentCustomFieldUpdateInput!) {studentCustomFieldUpdate(input: $input) {id}}',
    {input: {id, name: 'المدينة'}},
  )
  expect(await valuesOf()).toEqual([{name: 'المدينة'}])
  await owner.ask('mutation ($id: ID!) {studentCustomFieldDelete(id: $id)}', {id})
  expect(await valuesOf()).toEqual([])
})

test('a school has 20 fields at most, and only those who set it up change them', async () => {
  const create = (client = owner, number = 0) =>
    client.ask(
      `mutation {studentCustomFieldCreate(input: {name: "حقل ${number}", field_type: TEXT}) {sort_order}}`,
    )
  await expect(create(await TestClient.signIn(server, '0911000003'))).rejects.toThrow('FORBIDDEN')
  for (let number = 5; number <= 20; number++) {
    expect((await create(owner, number)).studentCustomFieldCreate).toEqual({sort_order: number})
  }
  await expect(create()).rejects.toThrow('CONFLICT')
})
