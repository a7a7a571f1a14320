import {expect, test} from 'vitest'
import type {BusTripDirection} from '#/api/types.generated'
import {formatEtaText} from '#/features/bus-trip/etaText'
import {buildRouteStops} from '#/features/bus-trip/routeStops'
import {pickStopPrompt} from '#/features/bus-trip/stopPrompts'
import type {TripManifestEntry} from '#/school/transport/records'
import {textsOf} from '#/shell/texts/Texts'
import ar from '../../../assets/language/ar.json'
import en from '../../../assets/language/en.json'

const english = textsOf('en', en)

test.each([
  [0, 'Less than a minute', 'أقل من دقيقة'],
  [59, 'Less than a minute', 'أقل من دقيقة'],
  [89, 'About 1 min', 'نحو دقيقة'],
  [90, 'About 2 min', 'نحو دقيقتين'],
  [3569, 'About 59 min', 'نحو 59 دقيقة'],
  [3570, 'About 1 hr', 'نحو ساعة'],
  [5400, 'About 1 hr 30 min', 'نحو ساعة و30 دقيقة'],
  [7200, 'About 2 hr', 'نحو ساعتين'],
  [3 * 3600 + 300, 'About 3 hr 5 min', 'نحو 3 ساعات و5 دقائق'],
  [11 * 3600, 'About 11 hr', 'نحو 11 ساعة'],
])('%i seconds are said as people say them', (seconds, inEnglish, inArabic) => {
  expect(formatEtaText(seconds, english)).toBe(inEnglish)
  expect(formatEtaText(seconds, textsOf('ar', ar))).toBe(inArabic)
})

const bus = {latitude: 33.5, longitude: 36.3}
/** A degree of latitude is about 110.9 km long there. */
const north = (metres: number) => bus.latitude + metres / 110_905

type Student = readonly [name: string, status: string, metresAway?: number, stopOrder?: number]

const manifestOf = (students: readonly Student[]) =>
  students.map(([first_name, status, metres, stop_order = null]) => ({
    status,
    stop_order,
    eta_seconds: 600,
    student: {id: first_name, first_name, last_name: ' '},
    bus_student: {
      home_latitude: metres === undefined ? null : north(metres),
      home_longitude: metres === undefined ? null : bus.longitude,
    },
  })) as unknown as readonly TripManifestEntry[]

test('the stops follow their order, and students without one come last', () => {
  const route = buildRouteStops(
    'GO_TO_SCHOOL',
    manifestOf([
      ['C', '', 0, 3],
      ['X', ''],
      ['A', '', 0, 1],
    ]),
  )
  expect(route.map(({name}) => name)).toEqual(['A', 'C', 'X'])
})

const go = 'GO_TO_SCHOOL'
const back = 'RETURN_FROM_SCHOOL'

test.each<[string, BusTripDirection, boolean, readonly Student[], string | undefined, string?]>([
  [
    'far away',
    go,
    false,
    [
      ['A', 'IN_BUS', 0],
      ['B', 'READY', 301],
    ],
    'Next: B',
    'About 10 min',
  ],
  [
    'a stop without a place is passed over',
    go,
    false,
    [
      ['A', 'READY'],
      ['B', 'READY', 900],
    ],
    'Next: B',
    'About 10 min',
  ],
  [
    'only a stop without a place is left',
    go,
    false,
    [
      ['A', 'READY'],
      ['B', 'IN_BUS', 900],
    ],
    'Next: A',
  ],
  ['near', go, false, [['B', 'NOTIFIED', 300]], 'Get ready to stop at B'],
  [
    'near, and nobody told',
    go,
    false,
    [['B', 'NOT_NOTIFIED', 200]],
    "Approaching B's home — send the parent an alert",
  ],
  [
    'near, and parents are told by themselves',
    go,
    true,
    [['B', 'NOT_NOTIFIED', 200]],
    'Get ready to stop at B',
  ],
  ['there', go, false, [['B', 'NOT_NOTIFIED', 80]], 'Stopped at B — record: boarded or no-show'],
  [
    'all are aboard',
    go,
    false,
    [
      ['A', 'IN_BUS', 0],
      ['B', 'NO_SHOW', 0],
    ],
    'Head to the school to finish the trip',
    'About 25 min',
  ],
  [
    'a word nobody knows yet',
    go,
    false,
    [['B', 'DREAMING', 80]],
    'Stopped at B — record: boarded or no-show',
  ],
  [
    'before leaving school',
    back,
    false,
    [
      ['A', 'IN_BUS', 0],
      ['B', 'NOT_NOTIFIED', 900],
    ],
    'Record each student before departure: boarded or not coming',
  ],
  [
    'near home, and nobody told',
    back,
    false,
    [['A', 'IN_BUS', 200]],
    "Approaching A's home — send the parent an alert",
  ],
  ['at home', back, false, [['A', 'NOTIFIED', 50]], "Stopped at A's home — record the drop-off"],
  ['all are home', back, false, [['A', 'ARRIVED', 0]], undefined],
])('the driver is told what is next: %s', (_, direction, notifiesItself, students, message, trailing) => {
  const route = buildRouteStops(direction, manifestOf(students))
  const prompt = pickStopPrompt({direction, route, bus, notifiesItself, schoolEtaSeconds: 1500}, english)
  expect(prompt?.message.replace(/[\u2068\u2069]/g, '')).toBe(message)
  expect(prompt?.trailing).toBe(trailing)
})
