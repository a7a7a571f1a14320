/*
 * Tests the rules for fees through the server's API, as a signed-in user would call them. The
 * create and pay helpers both return the plan with the same set of fields, so a test can follow
 * one plan from its terms through its payments. The expected figures show how discount and
 * payments spread over the installments.
 */
import {afterEach, beforeEach, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

let server: SchoolServer
let owner: TestClient
let student_user_id: string
let academic_year_id: string

// Each test starts its own server, so plans and payments of one test do not count in another. The
// student and the current year are read from the data it starts with.
beforeEach(async () => {
  server = await startSchoolServer()
  owner = await TestClient.signIn(server, '0911000001')
  const {students, years} = await owner.ask(
    '{students: studentList(input: {limit: 1}) {items {user_id}} years: academicYearList(input: {}) {items {id is_current}}}',
  )
  student_user_id = students.items[0].user_id
  academic_year_id = years.items.find((year: {is_current: boolean}) => year.is_current).id
})
afterEach(() => server.close())

const fields = `id total_amount discount_amount amount_paid payment_status overdue_amount next_due_date next_due_amount
  is_customized installments {amount status paid_amount is_covered}`

/**
 * The total is 1000 unless the terms say otherwise, so the installments of a valid schedule must
 * add up to that.
 */
const create = async (terms: object) => {
  const input = {student_user_id, academic_year_id, total_amount: 1000, ...terms}
  const {plan} = await owner.ask(
    `mutation ($input: TuitionPlanCreateInput!) {plan: tuitionPlanCreate(input: $input) {${fields}}}`,
    {input},
  )
  return plan
}

/**
 * Returns the plan as read again after the payment, because the amounts and statuses asserted
 * below follow from its payments.
 */
const pay = async (tuition_plan_id: string, amount: number) => {
  await owner.ask(
    'mutation ($input: TuitionPaymentCreateInput!) {tuitionPaymentCreate(input: $input) {id}}',
    {input: {tuition_plan_id, amount, payment_date: '2026-01-01'}},
  )
  return (
    await owner.ask(`query ($id: ID!) {plan: tuitionPlanGet(id: $id) {${fields}}}`, {id: tuition_plan_id})
  ).plan
}

const installment = (due_date: string, amount: number) => ({due_date, amount})

test('what is paid goes to the installments in the order of their days, after what the discount covers', async () => {
  // The days run backwards here on purpose of the check: money must follow the dates, while the
  // answer keeps the order given.
  const installments = [
    installment('2999-03-01', 400.3),
    installment('2999-02-01', 300),
    installment('2999-01-01', 299.7),
  ]
  // The discount of 350 covers January's 299.7 and 50.3 of February's 300. That leaves 249.7 for
  // February and 400.3 for March.
  const {id} = await create({discount_amount: 350, installments})
  // Of 449.9, February takes 249.7 and March gets the other 200.2, so 200.1 of March stays open.
  const plan = await pay(id, 449.9)
  expect(plan).toMatchObject({
    amount_paid: 449.9,
    payment_status: 'PARTIAL',
    overdue_amount: 0,
    next_due_date: '2999-03-01',
    next_due_amount: 200.1,
  })
  expect(plan.installments).toMatchObject([
    {status: 'PARTIAL', paid_amount: 200.2, is_covered: false},
    {status: 'PAID', paid_amount: 249.7, is_covered: false},
    {status: 'PAID', paid_amount: 0, is_covered: true},
  ])
  expect(await pay(id, 200.1)).toMatchObject({payment_status: 'PAID', next_due_date: null})
  // Nothing is open any more, and 0.02 is above the 0.01 that is tolerated for rounding.
  await expect(pay(id, 0.02)).rejects.toThrow()
})

test('what should have been paid by now is late', async () => {
  // Both days have passed, so the whole 1000 is due. The 700 pays the first 600 and 100 of the
  // 400: 300 is late and no later day remains.
  const {id} = await create({installments: [installment('2020-01-01', 600), installment('2020-06-01', 400)]})
  const plan = await pay(id, 700)
  expect(plan).toMatchObject({overdue_amount: 300, next_due_date: null})
  expect(plan.installments.map(({status}: {status: string}) => status)).toEqual(['PAID', 'PARTIAL'])
})

// Each case breaks one rule and keeps the others. The long schedule does add up to 1000, so its
// span is what gets it refused, and the discount is above the total by just 0.01.
test.each([
  [
    'a schedule that does not add up',
    {installments: [installment('2026-01-01', 5), installment('2026-02-01', 5)]},
  ],
  [
    'a schedule longer than a year',
    {installments: [installment('2026-01-01', 500), installment('2027-01-01', 500)]},
  ],
  ['a discount above the total', {discount_amount: 1000.01}],
  ['nothing to pay', {total_amount: 0}],
])('%s is refused', async (_, terms) => {
  await expect(create(terms)).rejects.toThrow()
})

test('a course’s fee that was chosen for a new student is paid for the course', async () => {
  const {subjectList} = await owner.ask('{subjectList(input: {limit: 1}) {items {id}}}')
  const [{id: subject_id}] = subjectList.items
  const {tuitionTemplateCreate} = await owner.ask(
    'mutation ($input: TuitionTemplateCreateInput!) {tuitionTemplateCreate(input: $input) {id}}',
    {input: {name: 'دورة', subject_id, total_amount: 1000}},
  )
  const {studentEnroll} = await owner.ask(
    `mutation ($input: StudentEnrollInput!) {
      studentEnroll(input: $input) {student {user_id} tuition_plan {id}}
    }`,
    {
      input: {
        ...{first_name: 'نور', last_name: 'العلي'},
        tuition_selections: [{template_id: tuitionTemplateCreate.id}],
      },
    },
  )
  // The student already has a plan from the fee chosen at enrolment. Joining the course must take
  // up that plan, not charge the course a second time.
  const {studentEnrollmentCreate} = await owner.ask(
    `mutation ($input: StudentEnrollmentCreateInput!) {
      studentEnrollmentCreate(input: $input) {tuition_plan {id}}
    }`,
    {input: {student_user_id: studentEnroll.student.user_id, subject_id}},
  )
  expect(studentEnrollmentCreate.tuition_plan).toEqual(studentEnroll.tuition_plan)
})
