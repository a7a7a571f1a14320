import {expect, test} from 'vitest'
import {isPaidByDiscount, paymentStateOf, planAmountsOf} from '#/features/tuition-plans/planAmounts'

const plan = (total_amount: number, discount_amount: number, amount_paid: number, status = 'new word') =>
  ({total_amount, discount_amount, amount_paid, payment_status: status}) as Parameters<
    typeof paymentStateOf
  >[0]

test.each([
  ['paid to 99.9 %', plan(1000, 0, 999), {net: 1000, remaining: 1, percent: 99}, 'PARTIAL'],
  ['29 % is not 28', plan(1000, 0, 290), {net: 1000, remaining: 710, percent: 29}, 'PARTIAL'],
  ['fractions', plan(0.3, 0.1, 0.2), {net: 0.2, remaining: 0, percent: 100}, 'PAID'],
  ['all of it is given', plan(500, 500, 0), {net: 0, remaining: 0, percent: 0}, 'UNPAID'],
  ['more than all', plan(500, 0, 500.01), {net: 500, remaining: 0, percent: 100}, 'PAID'],
  ['the server knows better', plan(500, 500, 0, 'PAID'), {net: 0, remaining: 0, percent: 0}, 'PAID'],
])('a plan: %s', (_, given, amounts, status) => {
  expect(planAmountsOf(given)).toMatchObject(amounts)
  expect(paymentStateOf(given)).toBe(status)
})

test('the discount pays for the first installments, not for others that are covered', () => {
  const installments = [
    {amount: 200.1, is_covered: true},
    {amount: 99.9, is_covered: true},
    {amount: 100, is_covered: false},
    {amount: 400, is_covered: true},
  ] as unknown as Parameters<typeof isPaidByDiscount>[0]['installments']
  const given = {discount_amount: 400, installments}
  expect(installments.map((_, place) => isPaidByDiscount(given, place))).toEqual([true, true, false, false])
})
