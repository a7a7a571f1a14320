/*
 * Checks how buses and their ride templates become overview rows: which rides are paired, how rows
 * are sorted, what a search finds and which rows have vacant seats. Small builders make rides and
 * buses with just the fields these functions need.
 */
import {expect, test} from 'vitest'
import {
  buildBusOverviewRows,
  filterOverviewRows,
  type OverviewBus,
  tripsWithVacantSeats,
} from '#/school/transport/busOverviewRows'

/**
 * What a test passes in more comes last and so replaces the defaults.
 */
const ride = (id: string, more: object = {}) => ({
  ...{id, name: id, direction: 'GO_TO_SCHOOL', is_active: true, scheduled_start_time: null},
  ...{paired_template_id: null, ...more},
})
const bus = (name: string, trip_templates: object[], running?: string) =>
  ({
    name,
    trip_templates,
    active_trip: running ? {template_id: running, status: 'ACTIVE'} : null,
  }) as unknown as OverviewBus
/**
 * Gives one string for each row, with the ids of its rides in order: "go back" is a single row of
 * two rides, while "go" and "back" are two rows.
 */
const namesIn = (buses: readonly OverviewBus[], query = '') =>
  filterOverviewRows(buildBusOverviewRows(buses), query).map(({templates}) =>
    templates.map(({id}) => id).join(' '),
  )

test('a ride and the one back are one row, whichever comes first; a pair of another bus is none', () => {
  const go = ride('go', {paired_template_id: 'back'})
  const back = ride('back', {paired_template_id: 'go', direction: 'RETURN_FROM_SCHOOL'})
  expect(namesIn([bus('one', [go, back])])).toEqual(['go back'])
  expect(namesIn([bus('one', [back, go])])).toEqual(['go back'])
  // The rides still name each other here, but pairs are only made within one bus.
  expect(namesIn([bus('one', [go]), bus('two', [back])])).toEqual(['go', 'back'])
})

test('what runs comes first, then what is in use by its time, and what has none last', () => {
  // The times are set against the expected order: the running ride has the latest one, 14:00, and
  // comes first, while the stopped one has the earliest, 05:00, and comes last.
  const rides = [
    ride('stopped', {is_active: false, scheduled_start_time: '05:00:00'}),
    ride('untimed'),
    ride('late', {scheduled_start_time: '08:00:00'}),
    ride('early', {scheduled_start_time: '06:30:00'}),
    ride('running', {scheduled_start_time: '14:00:00'}),
  ]
  expect(namesIn([bus('one', rides, 'running')])).toEqual(['running', 'early', 'late', 'untimed', 'stopped'])
})

test('a search finds buses and rides however they are spelled', () => {
  const buses = [bus('حافلة الأمل', [ride('أ')]), bus('two', [ride('المزة')])]
  // The query has a plain alef where the bus's name has one with a hamza. The match is on the bus,
  // whose ride is then listed.
  expect(namesIn(buses, 'الامل')).toEqual(['أ'])
  // Here the ride's own name matches, with a final heh typed for the teh marbuta.
  expect(namesIn(buses, 'المزه')).toEqual(['المزة'])
  // A query of blanks alone filters nothing.
  expect(namesIn(buses, ' ')).toHaveLength(2)
})

test('trips with vacant seats: the emptiest first, none that is full, stopped or of a bus without seats', () => {
  const seats = (capacity: number | null, name: string, students_count: number, is_active = true) => ({
    ...bus(name, [ride(name, {students_count, is_active})]),
    capacity,
  })
  // Of 30 seats "many" has 25 free and "few" has 2, so the order given here must be turned round.
  const buses = [
    seats(30, 'few', 28),
    seats(30, 'full', 30),
    seats(30, 'many', 5),
    seats(null, 'none', 3),
    seats(30, 'stopped', 0, false),
  ]
  expect(tripsWithVacantSeats(buildBusOverviewRows(buses)).map(row => row.bus.name)).toEqual(['many', 'few'])
})
