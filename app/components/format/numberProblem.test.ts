import {expect, test} from 'vitest'
import {numberProblem} from '#/components/format/numberProblem'

const problemOf = (text: string, hasFraction = true) => numberProblem(text, {hasFraction}, 1_000_000)

test.each(['', ' ', '7.25', '7,5', '250,000', '1500.120', '0.120', '33.333', '٢٥٠٬٠٠٠', '1000000'])(
  '%j can be saved',
  text => {
    expect(problemOf(text)).toBeUndefined()
  },
)

test.each(['1.500', '١٫٥٠٠', '0,500', '1500,000', '-50', '1e3', '12 30', '50 kg', '7,', '.'])(
  '%j is not taken for a number',
  text => {
    expect(problemOf(text)).toBe('number.onlyNumber')
  },
)

test.each(['187.345', '250.000', '55000.000', '١٨٧٫٣٤٥', '1.250.000'])(
  '%j is not taken for a sum: a point between thousands would make it a thousand times smaller',
  text => {
    expect(numberProblem(text, {isSum: true}, 1e12)).toBe('number.onlyHundredths')
  },
)

test.each(['187.5', '55000.00', '187,345', '١٬٢٥٠٬٠٠٠'])('%j is a sum', text => {
  expect(numberProblem(text, {isSum: true}, 1e12)).toBeUndefined()
})

test('a limit holds for what is read, and whole numbers have no fraction', () => {
  expect(problemOf('1,000,001')).toBe('number.atMost')
  expect(problemOf('1,500', false)).toBeUndefined()
  expect(problemOf('3,5', false)).toBe('number.onlyWhole')
  expect(problemOf('1.500', false)).toBe('number.onlyWhole')
})
