import {expect, test} from 'vitest'
import {addDays} from '../../service/Clock'
import type {School} from '../../service/School'
import {autoReplyNow} from './autoReplyNow'

const sunday = '2026-03-01'

const schoolAt = (day: string, time: string) =>
  ({
    today: day,
    settings: {timezone: 'UTC'},
    service: {clock: {now: () => new Date(`${day}T${time}Z`)}},
    Holiday: {all: []},
    AutoReplyRule: {where: () => [{weekdays: [0], start_minutes: 15 * 60, end_minutes: 7 * 60}]},
  }) as unknown as School

test.for([
  [0, '16:00', true],
  [1, '06:59', true],
  [1, '07:00', false],
  [1, '16:00', false],
  [0, '03:00', false],
] as const)('a rule for Sunday, 15:00 to 07:00, %i days later at %s: %s', ([days, time, answers]) => {
  expect(autoReplyNow(schoolAt(addDays(sunday, days), time)) !== undefined).toBe(answers)
})
