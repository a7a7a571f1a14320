import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {NfcCardReader, type NfcScanAvailability} from '#/features/cards/NfcCardReader'
import {ScriptedCards} from '#/platform/card-reader/ScriptedCards'

vi.mock('#/platform/card-reader', () => ({nfcPlatform: undefined}))

let cards: ScriptedCards
let reader: NfcCardReader
let told: NfcScanAvailability[]
let read: string[]

beforeEach(() => {
  vi.useFakeTimers()
  cards = new ScriptedCards()
  reader = new NfcCardReader(cards)
  told = []
  read = []
})
afterEach(() => vi.useRealTimers())

const open = () =>
  reader.read(
    'Cards',
    ({tagId}) => read.push(tagId),
    availability => told.push(availability),
  )

const settle = () => vi.advanceTimersByTimeAsync(0)

test('a card that stays at the phone is read again after a while, another one at once', async () => {
  open()
  await settle()
  for (const [at, id] of [
    [0, '0a:ff:00'],
    [1000, '0AFF00'],
    [2400, '0AFF00'],
    [2600, '0AFF00'],
    [2700, '05'],
    [2800, '0AFF00'],
    [2900, ''],
  ] as const) {
    vi.setSystemTime(at)
    cards.hold(id)
  }
  expect(read).toEqual(['0AFF00', '0AFF00', '05', '0AFF00'])
})

test('a sheet that is closed while reading begins leaves no session behind', async () => {
  let begin = () => {}
  cards.starting = new Promise<void>(resolve => {
    begin = resolve
  })
  const close = open()
  await settle()
  close()
  begin()
  await settle()
  expect(cards.sessions).toBe(0)
})

test('whoever ends reading on the phone’s own panel can begin again', async () => {
  const close = open()
  await settle()
  cards.endSession()
  close()
  open()
  await settle()
  cards.hold('05')
  expect([told, read, cards.sessions]).toEqual([['ok', 'ended', 'ok'], ['05'], 1])
})

test('each sheet ends only what it has begun', async () => {
  const closeFirst = open()
  await settle()
  cards.state = 'disabled'
  const closeSecond = open()
  await settle()
  closeSecond()
  closeSecond()
  await settle()
  expect(told).toEqual(['ok', 'disabled'])
  expect(cards.sessions).toBe(1)
  closeFirst()
  await settle()
  expect(cards.sessions).toBe(0)
})
