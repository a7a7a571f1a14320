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

test('what a deleted colleague recorded can be read, nobody writes to them, and a new one can have the phone number', async () => {
  const person = {first_name: 'ندى', last_name: 'سعد', phone: '0988123123', password: 'school-demo'}
  const join = async () => {
    const input = {...person, role: 'GENERAL_SUPERVISOR'}
    const {schoolUserCreate} = await owner.ask(
      'mutation ($input: SchoolUserCreateInput!) {schoolUserCreate(input: $input) {id}}',
      {input},
    )
    return schoolUserCreate.id
  }
  const id = await join()
  const colleague = await TestClient.signIn(server, person.phone)
  const {tuitionPlanSearch} = await owner.ask(
    '{tuitionPlanSearch(input: {filter: {payment_status: UNPAID}, limit: 1}) {items {id}}}',
  )
  const tuition_plan_id = tuitionPlanSearch.items[0].id
  await colleague.ask(
    'mutation ($input: TuitionPaymentCreateInput!) {tuitionPaymentCreate(input: $input) {id}}',
    {input: {tuition_plan_id, amount: 1, payment_date: '2027-01-01'}},
  )

  const {conversationCreate} = await owner.ask(
    'mutation ($id: ID!) {conversationCreate(input: {participant_user_ids: [$id]}) {id}}',
    {id},
  )
  await owner.ask('mutation ($id: ID!) {schoolUserDelete(id: $id)}', {id})
  const {tuitionPaymentList} = await owner.ask(
    `query ($input: TuitionPaymentListInput!) {
      tuitionPaymentList(input: $input) {items {recorded_by {first_name}}}
    }`,
    {input: {filter: {tuition_plan_id}}},
  )
  expect(tuitionPaymentList.items).toEqual([{recorded_by: {first_name: 'ندى'}}])
  await expect(colleague.ask('{userMine {id}}')).rejects.toThrow('UNAUTHENTICATED')
  await expect(
    owner.ask(
      'mutation ($id: ID!) {messageSend(input: {conversation_id: $id, body: "؟"}) {id}}',
      conversationCreate,
    ),
  ).rejects.toThrow('Nobody else is left')
  await join()
})
