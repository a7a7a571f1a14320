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

const send = (who: TestClient, conversation_id: string, body: string, more = {}) =>
  who.ask('mutation ($input: MessageSendInput!) {messageSend(input: $input) {id}}', {
    input: {conversation_id, body, ...more},
  })

const read = (who: TestClient, id: string) =>
  who.ask('mutation ($id: ID!) {conversationMarkRead(conversationId: $id)}', {id})

async function talkOf(who: TestClient, withWhom: TestClient): Promise<string> {
  const {userMine} = await withWhom.ask('{userMine {id}}')
  const {conversationCreate} = await who.ask(
    'mutation ($input: ConversationCreateInput!) {conversationCreate(input: $input) {id}}',
    {input: {participant_user_ids: [userMine.id]}},
  )
  return conversationCreate.id
}

test('two people have one conversation, and nobody else can read it', async () => {
  const id = await talkOf(owner, teacher)
  expect(await talkOf(teacher, owner)).toBe(id)
  const driver = await TestClient.signIn(server, '0911000004')
  const query = 'query ($input: MessageListInput!) {messageList(input: $input) {items {id}}}'
  await expect(driver.ask(query, {input: {filter: {conversation_id: id}}})).rejects.toThrow('NOT_FOUND')
  await expect(send(driver, id, 'Hello')).rejects.toThrow('NOT_FOUND')
})

test('a thread is read page by page, each message once', async () => {
  const {conversationList} = await owner.ask('{conversationList(input: {limit: 1}) {items {id}}}')
  const {id} = conversationList.items[0]
  await server.control('writeForYears', {count: 95})
  const query = `query ($input: MessageListInput!) {
    messageList(input: $input) {items {id created_at} has_more next_cursor}
  }`
  const found: string[] = []
  for (let before: string | null = null; ; ) {
    const {messageList} = await owner.ask(query, {
      input: {filter: {conversation_id: id}, limit: 30, ...(before && {before})},
    })
    found.push(...messageList.items.map((item: {id: string}) => item.id))
    if (!messageList.has_more) break
    before = messageList.next_cursor
  }
  expect(found).toHaveLength(95)
  expect(new Set(found).size).toBe(95)
})

test('what somebody has blocked nobody writes to', async () => {
  const id = await talkOf(owner, teacher)
  const block = (is_blocked: boolean) =>
    owner.ask(
      'mutation ($id: ID!, $is: Boolean!) {conversationBlockToggle(conversationId: $id, is_blocked: $is)}',
      {
        id,
        is: is_blocked,
      },
    )
  await block(true)
  await expect(send(teacher, id, 'Hello')).rejects.toThrow('CONFLICT')
  await block(false)
  await send(teacher, id, 'Hello')
})

test('a ticket closes, opens again, and asks before a colleague’s unread reply is passed over', async () => {
  const {ticketList} = await owner.ask('{ticketList(input: {statuses: [OPEN]}) {items {id}}}')
  const {id} = ticketList.items[0]
  const head = await TestClient.signIn(server, '0911000002')
  const setStatus = (who: TestClient, status: string) =>
    who.ask('mutation ($input: TicketStatusSetInput!) {ticketStatusSet(input: $input) {status}}', {
      input: {conversation_id: id, status},
    })
  await read(head, id)
  await send(head, id, 'We look into it')
  await expect(send(owner, id, 'Me too')).rejects.toThrow('UNREAD_STAFF_REPLY')
  await send(owner, id, 'Me too', {acknowledge_unread: true})

  const {ticketGet} = await owner.ask('query ($id: ID!) {ticketGet(id: $id) {participants {id role}}}', {id})
  const parent = ticketGet.participants.find(({role}: {role: string}) => role === 'PARENT')
  const remove = 'mutation ($input: TicketMemberInput!) {ticketMemberRemove(input: $input) {id}}'
  const input = {conversation_id: id, user_id: parent.id}
  await expect(owner.ask(remove, {input})).rejects.toThrow('FORBIDDEN')

  await setStatus(head, 'CLOSED')
  await expect(send(owner, id, 'Still there?', {acknowledge_unread: true})).rejects.toThrow('CONFLICT')
  await expect(setStatus(teacher, 'OPEN')).rejects.toThrow('FORBIDDEN')
  await setStatus(owner, 'OPEN')
  await read(owner, id)
  await send(owner, id, 'Open again')
})

test('what waits is counted for everybody until somebody has answered it', async () => {
  const head = await TestClient.signIn(server, '0911000002')
  const {ticketList} = await owner.ask('{ticketList(input: {statuses: [OPEN]}) {items {id}}}')
  const {id} = ticketList.items[0]
  const setStatus = (status: string) =>
    head.ask('mutation ($input: TicketStatusSetInput!) {ticketStatusSet(input: $input) {status}}', {
      input: {conversation_id: id, status},
    })
  /** Both people's tickets and alerts, against those at the beginning. */
  const waiting = async () => {
    const answers = await Promise.all(
      [owner, head].map(who => who.ask('{notificationBadgeCounts {messages_unread_tickets alerts_unread}}')),
    )
    return answers.flatMap(({notificationBadgeCounts: {messages_unread_tickets, alerts_unread}}) => [
      messages_unread_tickets - (begin[0] ?? 0),
      alerts_unread - (begin[1] ?? 0),
    ])
  }
  let begin: readonly number[] = []
  await read(owner, id)
  await read(head, id)
  begin = await waiting()
  const parentWrites = (body: string) => server.control('messageAsParent', {id, status: null, body})

  await parentWrites('Which bus?')
  expect(await waiting()).toEqual([1, 1, 1, 1])
  await read(owner, id)
  expect(await waiting()).toEqual([0, 0, 1, 1])
  await send(head, id, 'The blue one')
  expect(await waiting()).toEqual([0, 0, 0, 0])

  await setStatus('SOLVED')
  await parentWrites('It did not come')
  const {ticketGet} = await owner.ask('query ($id: ID!) {ticketGet(id: $id) {status}}', {id})
  expect(ticketGet.status).toBe('OPEN')
  expect(await waiting()).toEqual([1, 1, 1, 1])
  await setStatus('CLOSED')
  expect(await waiting()).toEqual([0, 0, 0, 0])
})

test('what is written about a child reaches the parents who are linked, and somebody at all', async () => {
  const {studentList} = await owner.ask('{studentList(input: {limit: 1}) {items {user_id student_number}}}')
  const [{user_id: student_user_id, student_number}] = studentList.items
  const linked = async () => {
    const query = `query ($input: ParentStudentListInput!) {
      parentStudentList(input: $input) {items {id parent {id first_name last_name}}}
    }`
    const {parentStudentList} = await owner.ask(query, {input: {filter: {student_user_id}}})
    return parentStudentList.items
  }
  const create = async (body: string) => {
    const mutation = `mutation ($input: TicketCreateInput!) {
      ticketCreate(input: $input) {id participants {id role}}
    }`
    const {ticketCreate} = await owner.ask(mutation, {input: {student_user_id, body}})
    return ticketCreate
  }
  const find = async (search: string) => {
    const query = 'query ($input: TicketListInput) {ticketList(input: $input) {items {id}}}'
    const {ticketList} = await owner.ask(query, {input: {search}})
    return ticketList.items.map(({id}: {id: string}) => id)
  }
  const remove = (id: string) => owner.ask('mutation ($id: ID!) {parentStudentRemove(id: $id) {id}}', {id})

  const {id} = await create('He forgot his coat')
  const [father, mother] = await linked()
  const name = `${father.parent.first_name} ${father.parent.last_name}`
  expect(await find(name)).toContain(id)
  expect(await find(student_number)).toContain(id)

  await remove(father.id)
  const {ticketGet} = await owner.ask('query ($id: ID!) {ticketGet(id: $id) {participants {id role}}}', {id})
  const parents = ticketGet.participants.filter(({role}: {role: string}) => role === 'PARENT')
  expect(parents).toEqual([{id: mother.parent.id, role: 'PARENT'}])
  await send(owner, id, 'It is in the office')
  await remove(mother.id)
  await expect(send(owner, id, 'It is still here')).rejects.toThrow('No parent is left on this ticket')
  await expect(create('He forgot his bag')).rejects.toThrow('No parent is linked')
})
