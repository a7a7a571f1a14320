import {expect, test} from 'vitest'
import type {AutoReplyRuleRecord} from '#/features/auto-replies/AutoReplyRulesRepository'
import {formOf, ruleChange, ruleValues, withDay} from '#/features/auto-replies/autoReplyForm'

const evening = {
  on_holidays: false,
  weekdays: [4, 0],
  start_minutes: 900,
  end_minutes: 420,
  message: 'Later',
} as unknown as AutoReplyRuleRecord

test('a rule begins as one for every day, and is sent with what is filled in alone', () => {
  expect(ruleValues(formOf())).toEqual({on_holidays: false, weekdays: [0, 1, 2, 3, 4, 5, 6]})
  expect(ruleValues(formOf(evening))).toEqual({...evening, weekdays: [0, 4]})
})

test('what is emptied is emptied on the server too', () => {
  const emptied = {...formOf(evening), start: null, end: null, message: '  '}
  expect(ruleChange(emptied)).toEqual({
    on_holidays: false,
    weekdays: [0, 4],
    clear_time_range: true,
    clear_message: true,
  })
  expect(ruleChange(formOf(evening))).toEqual({...evening, weekdays: [0, 4]})
})

test('a day is taken out and put back', () => {
  const without = withDay(formOf(evening), 4)
  expect(without.days).toEqual([0])
  expect(ruleValues(withDay(without, 4)).weekdays).toEqual([0, 4])
})
