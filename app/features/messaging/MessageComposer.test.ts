import {beforeEach, expect, test, vi} from 'vitest'
import '#/platform/testBrowser'
import {SnackbarCubit} from '#/components/floating/snackbar'
import {MessageComposer, type WrittenMessage} from '#/features/messaging/MessageComposer'
import type {MessagingRepository} from '#/features/messaging/MessagingRepository'
import type {ThreadMessage} from '#/features/messaging/records'
import {BrowserFile} from '#/platform/local-files/index.web'
import {AttachmentUploadCubit} from '#/school/files/AttachmentUploadCubit'
import type {AttachmentUploadService} from '#/school/files/AttachmentUploadService'
import {ApiException, AppException} from '#/session/AppException'
import {service} from '#/shell/service'

/** The server's messages, and whether its answers come through. */
let thread: ThreadMessage[]
let isConnected: boolean
/** The code with which it refuses messages. */
let refusal: string | undefined

let count = 0

const messageOf = (body: string, fileIds: readonly string[]) =>
  ({
    id: `message-${++count}`,
    created_at: new Date().toISOString(),
    body,
    attachments: fileIds.map(file_id => ({file_id})),
  }) as unknown as ThreadMessage

const answer = <Result>(result: Result) => {
  if (!isConnected) throw new AppException('No connection', {mayHaveArrived: true})
  return result
}

const repository = {
  sendMessage: async (_: string, {body, fileIds}: {body: string; fileIds: readonly string[]}) => {
    if (refusal) throw new ApiException('Refused', {code: refusal, detailCode: refusal})
    const message = messageOf(body, fileIds)
    thread = [...thread, message]
    return answer(message)
  },
  listMessages: async () => answer({messages: thread, nextCursor: null, hasMore: false}),
} as unknown as MessagingRepository

const uploads = {
  uploadFile: async ({name}: {name: string}) => name,
} as unknown as AttachmentUploadService

function open(written?: WrittenMessage) {
  const attachments = new AttachmentUploadCubit(5, uploads)
  return new MessageComposer('1', written, repository, attachments)
}

const plan = {
  files: [new BrowserFile(new Blob(['plan']), 'plan.pdf')],
  manner: {inGallery: false, asDocument: true, photoQuality: 'HIGH', videoQuality: 'MEDIUM_720P'},
} as const

const bodies = () => thread.map(({body}) => body)

function send(composer: MessageComposer, text: string) {
  composer.write(text)
  composer.send()
  return vi.runAllTimersAsync()
}

beforeEach(() => {
  vi.useFakeTimers()
  thread = []
  isConnected = true
  refusal = undefined
  return () => vi.useRealTimers()
})

test('what came back although it had arrived does not go out again within the next message', async () => {
  const composer = open()
  isConnected = false
  await send(composer, 'At ten')
  expect(composer.state.text).toBe('At ten')
  isConnected = true
  await send(composer, 'At ten\nin the hall')
  expect(bodies()).toEqual(['At ten', 'in the hall'])
  await send(composer, 'At ten')
  expect(bodies()).toEqual(['At ten', 'in the hall', 'At ten'])
  expect(composer.state).toMatchObject({text: '', outgoing: []})
})

test('a message that comes back while a caption is written waits behind the photo', async () => {
  const composer = open()
  isConnected = false
  composer.write('Lost')
  composer.send()
  composer.write('Our')
  await vi.runAllTimersAsync()
  thread = []
  isConnected = true
  composer.attachments.addFiles(plan.files, plan.manner)
  composer.sendWhenUploaded('Our garden', 'Our')
  await vi.runAllTimersAsync()
  expect(bodies()).toEqual(['Our garden'])
  expect(composer.state.text).toBe('Lost')
})

test.each([
  ['arrived', {text: 'And bring it', drafts: []}],
  ['never arrived', {text: 'Here\nAnd bring it', drafts: [{fileId: 'plan.pdf', status: 'done'}]}],
])('the program ends while a message with a file is sent, and it %s', async (end, left) => {
  await send(open(), 'Here')
  const composer = open()
  composer.note(thread)
  composer.attachments.addFiles(plan.files, plan.manner)
  await vi.runAllTimersAsync()
  isConnected = false
  composer.write('Here')
  composer.send()
  composer.write('And bring it')
  const kept = JSON.parse(JSON.stringify(composer.unsent))
  await vi.runAllTimersAsync()

  if (end !== 'arrived') thread = thread.slice(0, 1)
  const next = open(kept)
  next.note(thread)
  expect({text: next.state.text, drafts: next.attachments.state.drafts}).toMatchObject(left)
})

test('whoever is taken off a conversation can copy their text, and is not warned of it later', async () => {
  const composer = open()
  await send(composer, 'At ten')
  refusal = 'NOT_FOUND'
  await send(composer, 'In the hall')
  expect([composer.state.text, composer.unsent]).toEqual(['In the hall', undefined])
  expect(service(SnackbarCubit).state.bar?.text).toBe('msg.excluded')
  refusal = undefined
  composer.note(thread)
  expect(composer.unsent).toMatchObject({text: 'In the hall'})
})

test('a colleague’s unread reply is asked about in the conversation, and told to those who have left it', async () => {
  const composer = open()
  const leave = composer.show()
  refusal = 'UNREAD_STAFF_REPLY'
  await send(composer, 'At ten')
  expect(composer.state).toMatchObject({text: '', isQuestioned: true})
  composer.answer(false)
  leave()
  await send(composer, 'At ten')
  expect(composer.state).toMatchObject({text: 'At ten', isQuestioned: false})
  expect(service(SnackbarCubit).state.bar?.text).toBe('msg.notSent')
})

test('the program ends while a file is uploaded: nothing is sent without it until it is added again', async () => {
  const composer = open()
  composer.show()
  composer.attachments.addFiles(plan.files, plan.manner)
  const next = open(JSON.parse(JSON.stringify(composer.unsent)))
  next.show()
  await send(next, 'Here is the plan')
  expect(service(SnackbarCubit).state.bar?.text).toBe('attach.failed')
  next.attachments.addFiles(plan.files, plan.manner)
  await vi.runAllTimersAsync()
  expect(next.unsent).toMatchObject({text: 'Here is the plan', files: [{fileId: 'plan.pdf'}]})
  expect(next.unsent?.files).toHaveLength(1)
})
