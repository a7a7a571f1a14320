import type {Page, Route} from '@playwright/test'
import {TestClient} from '../school-server/testClient'
import {hold} from './hold'
import {letPass} from './letPass'
import {expect, test} from './test'

test.use({locale: 'en'})

/** On the page of a student's plan. */
async function pay(page: Page, amount: string) {
  await page.getByRole('button', {name: 'Add payment', exact: true}).click()
  await page.getByRole('textbox', {name: 'Amount (SYP)'}).fill(amount)
  await page.getByRole('button', {name: 'Record Payment', exact: true}).click()
}

test('a family pays at the counter: in any digits, once, and the balance follows', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/tuition-plans')
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  const remaining = button('Add payment').locator('../..')

  await test.step('gives a student a plan with two installments', async () => {
    await button('Assign fees').click()
    await button('Custom plan').click()
    await button(/^Student, /).click()
    await page.getByRole('dialog').getByRole('button').filter({hasText: 'الصف الأول'}).first().click()
    await page.getByLabel('Total Amount').fill('1000')
    await page.getByLabel('Discount Amount').fill('٢٠٠٫٥')
    await expect(page.getByText('799.5 SYP')).toBeVisible()
    for (const amount of ['400', '600']) {
      await button('Add an installment').click()
      await page
        .getByLabel(/^Amount: Installment/)
        .last()
        .fill(amount)
      await button(/^Due date/)
        .last()
        .click()
      await page.getByRole('dialog').getByRole('button', {name: /^15 /}).click()
    }
    await expect(page.getByText('Total: 1000 of 1000')).toBeVisible()
    await button('Assign fees').click()
    await expect(page.getByText('Tuition plan created successfully')).toBeVisible()
  })

  await test.step('records a payment, and refuses more than is left', async () => {
    await page.getByRole('button').filter({hasText: '799.5 SYP'}).click()
    await expect(remaining).toContainText('799.5 SYP')
    await pay(page, '٣٠٠')
    await expect(page.getByText('Payment recorded successfully')).toBeVisible()
    await expect(remaining).toContainText('499.5 SYP')
    await pay(page, '499.6')
    await expect(page.getByText('Amount exceeds remaining balance')).toBeVisible()
    await button('Cancel').click()
    await button('Leave without saving').click()
  })

  await test.step('shows what a colleague records meanwhile', async () => {
    const colleague = await TestClient.signIn(school, '0911000002')
    const {plans} = await colleague.ask('{plans: tuitionPlanSearch(input: {limit: 1}) {items {id}}}')
    await colleague.ask(
      'mutation ($input: TuitionPaymentCreateInput!) {tuitionPaymentCreate(input: $input) {id}}',
      {input: {tuition_plan_id: plans.items[0].id, amount: 99.5, payment_date: '2026-09-01'}},
    )
    await expect(remaining).toContainText('400 SYP')
  })

  await test.step('does not book a payment twice whose answer is lost', async () => {
    await school.control('addFault', {on: 'TuitionPaymentCreate', times: 1, drop: 'reply'})
    await pay(page, '400')
    await expect(page.getByText(/may have been saved/)).toBeVisible()
    await button('Record Payment').click()
    await page
      .getByRole('dialog', {name: 'Is it one of these?'})
      .getByRole('button', {name: /^400 SYP/})
      .click()
    await expect(page.getByText(/^What you first sent was saved/)).toBeVisible()
    await expect(remaining).toContainText('0 SYP')
  })

  await test.step('types another discount in place of the first', async () => {
    await button('More options').click()
    await page.getByRole('menuitem', {name: 'Edit Tuition Plan'}).click()
    await page.getByLabel('Discount Amount').click()
    await page.keyboard.type('100.5')
    await button('Save').click()
    await expect(remaining).toContainText('100 SYP')
  })
})

test('whoever is quicker than the school sees what they have saved as soon as it is there', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/tuition-plans')
  const button = (name: string) => page.getByRole('button', {name, exact: true})
  const plan = page.getByRole('button').filter({hasText: 'باسل العلي'})
  const remaining = button('Add payment').locator('../..')
  await plan.click()
  await expect(remaining).toContainText('750000 SYP')

  // They go back to the page behind the form,
  const update = await hold(page, 'TuitionPlanUpdate')
  await button('More options').click()
  await page.getByRole('menuitem', {name: 'Edit Tuition Plan'}).click()
  await page.getByLabel('Discount Amount').fill('50000')
  await button('Save').click()
  await page.goBack()
  update()
  await expect(remaining).toContainText('700000 SYP')

  // or open the page anew: a payment that did not show there would be recorded once more.
  const record = await hold(page, 'TuitionPaymentCreate')
  await pay(page, '1000')
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.goBack()
  await plan.click()
  await expect(remaining).toContainText('700000 SYP')
  record()
  await expect(remaining).toContainText('699000 SYP')
  await expect(page.getByText(/^Payment recorded successfully: .باسل العلي. · 1000/)).toBeVisible()
  await button('Add payment').click()
  await expect(page.getByRole('textbox', {name: 'Amount (SYP)'}), 'it does not come back').toHaveValue('')

  // At the next student's page they hear whose payment has failed.
  await school.control('addFault', {on: 'TuitionPaymentCreate', times: 1, refuse: 'CONFLICT'})
  const refuse = await hold(page, 'TuitionPaymentCreate')
  await page.getByRole('textbox', {name: 'Amount (SYP)'}).fill('2000')
  await button('Record Payment').click()
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.goBack()
  await page.getByRole('button').filter({hasText: 'SYP'}).filter({hasNotText: 'باسل العلي'}).first().click()
  await expect(remaining).toBeVisible()
  refuse()
  await expect(page.getByText(/باسل العلي. · 2000/)).toBeVisible()
})

test('whoever takes several payments at once reads whose were not recorded', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/tuition-plans')
  const families = ['باسل العلي', 'رغد الرفاعي']
  const plan = (family: string) => page.getByRole('button').filter({hasText: family}).first()
  const payAndLeave = async (family: string, amount: string) => {
    await plan(family).click()
    await pay(page, amount)
    await page.goBack()
    await expect(page.getByRole('dialog')).toBeHidden()
    await page.goBack()
  }
  await expect(plan(families[0]!)).toBeVisible()

  await test.step('where the line breaks', async () => {
    // Both payments wait for one answer: for which school the server acts.
    let breakLine = () => {}
    const isBroken = new Promise<void>(resolve => {
      breakLine = resolve
    })
    const fail = async (route: Route) => {
      if (!route.request().postData()?.includes('UserMine')) return route.fallback()
      await isBroken
      await route.abort()
    }
    await page.route('**/graphql', fail)
    for (const family of families) await payAndLeave(family, '1000')
    breakLine()
    await expect(page.getByRole('alert').filter({hasText: 'Check your internet'})).toHaveText(
      /باسل العلي.*\n.*رغد الرفاعي.*\nCheck your internet connection$/,
    )
    await page.unroute('**/graphql', fail)
  })

  await test.step('where the next family’s is recorded a moment later', async () => {
    await school.control('addFault', {on: 'TuitionPaymentCreate', times: 1, refuse: 'CONFLICT'})
    const answers = [await hold(page, '"amount":1001'), await hold(page, '"amount":1002')]
    for (const [place, family] of families.entries()) await payAndLeave(family, `100${place + 1}`)
    const message = page.getByRole('alert').filter({hasText: 'refused'})
    answers[0]!()
    await expect(message).toContainText(families[0]!)
    answers[1]!()
    await expect(message).toContainText(/باسل العلي.*refused\s+Payment recorded successfully: .رغد الرفاعي/s)
  })
})

test('a fee type that costs more changes the plans that follow it, and who has none gets one', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/tuition-templates')
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})

  await test.step('is not changed when its user goes back before saying whose fees follow', async () => {
    await button(/^قسط الحافلة/).click()
    await page.getByRole('textbox', {name: 'Total Amount'}).fill('900001')
    for (const [row, amount] of ['450000', '450001'].entries()) {
      await page
        .getByLabel(/^Amount: Installment/)
        .nth(row)
        .fill(amount)
    }
    const count = await hold(page, 'TuitionTemplateImpact')
    const isAsked = page.waitForRequest(request => !!request.postData()?.includes('TuitionTemplateImpact'))
    await button('Save').click()
    await isAsked
    await page.goBack()
    await expect(button('Add a fee type')).toBeVisible()
    count()
    await expect(page.getByText(/^The fee type was not saved/)).toBeVisible()
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(button(/^قسط الحافلة/)).toContainText(/900000\sSYP/)
  })

  await test.step('says how many plans it reaches; one that students have cannot be deleted', async () => {
    await button(/^قسط الحافلة/).click()
    await button('Delete fee type').click()
    await page.getByRole('dialog').getByRole('button', {name: 'Delete'}).click()
    await expect(page.getByText(/deactivate it instead of deleting/)).toBeVisible()
    await page.getByRole('textbox', {name: 'Total Amount'}).fill('1000000')
    await button('Save').click()
    await expect(page.getByText('Installment amounts must add up to the plan amount')).toBeVisible()
    for (const row of [0, 1]) {
      await page
        .getByLabel(/^Amount: Installment/)
        .nth(row)
        .fill('500000')
    }
    await school.control('addFault', {on: 'TuitionTemplateApply', times: 1, refuse: 'CONFLICT'})
    await button('Save').click()
    await expect(page.getByRole('dialog').getByText(/Linked plans: \d\d/)).toBeVisible()
    await button('Apply to existing plans').click()
    await expect(page.getByText(/existing plans have not been changed yet/)).toBeVisible()
    await button('Save').click()
    await button('Apply to existing plans').click()
    await expect(page.getByText(/\d plans updated/)).toBeVisible()
  })

  await test.step('gives a fee to a student who had none', async () => {
    await page.goto('/supervisor/tuition-unbilled')
    const add = page.getByRole('button', {name: /^Add a fee: /})
    const name = await add.first().getAttribute('aria-label')
    await add.first().click()
    await button(/^قسط الصف الأول/).click()
    await expect(page.getByText('Tuition plan created successfully')).toBeVisible()
    await expect(button(name!)).toBeHidden()
  })
})

test('a fee pays for what its user means, and goes on being asked for where the class changes', async ({
  page,
  school,
  signIn,
}) => {
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  const owner = await TestClient.signIn(school, '0911000001')
  const {unpaid} = await owner.ask(
    `{unpaid: studentEnrollmentList(input: {filter: {tuition_plan_missing: true, mode: GRADE}}) {items {
      id student_user_id grade {name} student {first_name last_name}}}}`,
  )
  const child = unpaid.items.find((one: {grade: {name: string}}) => one.grade.name !== 'الصف الأول')
  const name = `${child.student.first_name} ${child.student.last_name}`
  const {bus} = await owner.ask(
    'mutation ($input: StudentEnrollmentCreateInput!) {bus: studentEnrollmentCreate(input: $input) {id}}',
    {input: {student_user_id: child.student_user_id, bus: true}},
  )
  await signIn('0911000001')
  await page.goto('/supervisor/tuition-unbilled')
  const add = async (fee: string | RegExp) => {
    await button(`Add a fee: ${name}`).click()
    const sheet = page.getByRole('dialog', {name: 'Choose a fee type'})
    await expect(sheet.getByText(name)).toBeVisible()
    await expect(sheet.getByRole('button', {name: /^قسط الصف/}).first()).toContainText(child.grade.name)
    await sheet.getByRole('button', {name: fee}).click()
  }

  await test.step('another grade’s fee is asked about, and not booked by a slip', async () => {
    await add(/^قسط الصف الأول/)
    await page
      .getByRole('dialog', {name: 'Add another grade’s fee?'})
      .getByRole('button', {name: 'Cancel'})
      .click()
  })

  await test.step('what is agreed for the bus leaves the class without a fee', async () => {
    await add('Custom plan')
    await page.getByRole('textbox', {name: 'Total Amount'}).fill('5000')
    await button('Assign fees').click()
    const create = await hold(page, 'TuitionPlanCreate')
    const isAsked = page.waitForRequest(request => !!request.postData()?.includes('TuitionPlanCreate'))
    await page
      .getByRole('dialog', {name: 'What is this fee for?'})
      .getByRole('button', {name: /^Transport/})
      .click()
    await isAsked
    // Somebody who goes back during the save sees the list as it is in the end.
    await page.goBack()
    await expect(page.getByText('Transport · Full year')).toBeVisible()
    create()
    await expect(page.getByText(/^Tuition plan created successfully: .* 5000/)).toContainText(name)
    await expect(page.getByText('Transport · Full year')).toBeHidden()
    await add(new RegExp(`^قسط ${child.grade.name}`))
    await expect(button(`Add a fee: ${name}`)).toBeHidden()
  })

  await test.step('a new grade leaves the old fee, and says so', async () => {
    const {enrollments} = await owner.ask(
      `query ($id: ID!) {enrollments: studentEnrollmentList(input: {filter: {student_user_id: $id}}) {items {
        id tuition_plan_id}}}`,
      {id: child.student_user_id},
    )
    const {tuition_plan_id} = enrollments.items.find((one: {id: string}) => one.id === child.id)
    await owner.ask(
      'mutation ($id: ID!, $plan: ID!) {studentEnrollmentTuitionLink(id: $id, tuition_plan_id: $plan) {id}}',
      {id: bus.id, plan: tuition_plan_id},
    )
    await page.goto('/supervisor/students')
    await page.getByPlaceholder('Search students').fill(name)
    await button(new RegExp(`^${name}`))
      .first()
      .click()
    await button(/^Enrollments/).click()
    await button(/^More options: الصف/)
      .first()
      .click()
    await page.getByRole('menuitem', {name: 'Edit'}).click()
    await button(/^Grade, /).click()
    await page.getByRole('dialog').last().getByRole('button', {name: 'الصف الأول'}).click()
    await button('Save').click()
    const notice = page.getByRole('dialog', {name: 'The student’s fee has not changed'})
    await expect(notice).toContainText(`قسط ${child.grade.name}`)
    await notice.getByRole('button', {name: 'Close'}).click()

    await button(/^More options: Transport/).click()
    await page.getByRole('menuitem', {name: 'Remove enrollment'}).click()
    await expect(page.getByRole('checkbox', {name: 'Remove its fee too'})).toContainText(
      /Otherwise .* will be kept.*also for: .*الصف الأول/s,
    )
  })
})

test('whoever still owes for last year gets a new fee for this one', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/students')
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  const shownYear = (name: string) => page.getByRole('heading', {name: `Tuition Plans — ${name}`})
  const addFee = async (name: RegExp) => {
    await button('Add a plan').click()
    await page.getByRole('dialog').getByRole('button', {name}).first().click()
  }
  await page.getByPlaceholder('Search students').fill('ماسة اليوسف')
  await button(/^ماسة اليوسف/).click()
  await button(/^Student tuition plans/).click()
  await expect(shownYear('2026/2027')).toBeVisible()
  await expect(page.getByText(/^Remaining from other years: \d+\sSYP \(.2025/)).toBeVisible()

  // She has the fee of her own grade.
  await addFee(/^قسط الصف/)
  await page
    .getByRole('dialog', {name: 'Add another grade’s fee?'})
    .getByRole('button', {name: 'Add a fee'})
    .click()
  await expect(page.getByText('Tuition plan created successfully')).toBeVisible()
  await expect(shownYear('2026/2027')).toBeVisible()

  // A fee type of the new year brings its due dates with it, also to a plan for last year.
  await button('2025/2026').click()
  await addFee(/2026\/2027/)
  await expect(page.getByText(/its due dates belong to .2026/)).toBeVisible()
  await button('Assign fees').click()
  await expect(shownYear('2025/2026')).toBeVisible()
})

test('in an institute a student learns one subject more, and pays for it', async ({page, school, signIn}) => {
  await school.control('becomeInstitute')
  await signIn('0911000001')
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  const pick = (text: string) =>
    page.getByRole('dialog').last().getByRole('button').filter({hasText: text}).first().click()

  await test.step('says what the subject costs', async () => {
    await page.goto('/supervisor/tuition-templates')
    await expect(page.getByText('No fee types yet')).toBeVisible()
    await button('Add a fee type').click()
    await button(/^Subject/).click()
    await pick('الموسيقا')
    await page.getByRole('textbox', {name: 'Fee type name'}).fill('دورة الموسيقا')
    await page.getByRole('textbox', {name: 'Total Amount'}).fill('75000')
    await button('Save').click()
    await expect(button(/^دورة الموسيقا/)).toBeVisible()
  })

  await test.step('enrolls a student in it', async () => {
    await page.goto('/supervisor/students-tab')
    await button(/^باسل العلي/).click()
    await button(/^Enrollments/).click()
    await button('Add enrollment').click()
    await page.getByRole('radio', {name: 'Subject'}).click()
    await page
      .getByRole('dialog')
      .getByRole('button', {name: /^Subject/})
      .click()
    await pick('الموسيقا')
    await button('Save').click()
    await expect(page.getByText('No fee', {exact: true})).toBeVisible()
  })

  await test.step('bills it', async () => {
    await page.goto('/supervisor/tuition-unbilled')
    await button('Add a fee: باسل العلي').click()
    await pick('دورة الموسيقا')
    await expect(page.getByText('Tuition plan created successfully')).toBeVisible()
    await expect(button('Add a fee: باسل العلي')).toBeHidden()
    await page.goto('/supervisor/tuition-plans')
    await expect(page.getByRole('main').getByText('دورة الموسيقا')).toBeVisible()
  })
})

test('a page that is left open overnight says what has fallen due since', async ({page, school, signIn}) => {
  await page.clock.install()
  await signIn('0911000001')
  await page.goto('/supervisor/tuition-plans')
  const plan = (standing: RegExp) =>
    page.getByRole('button', {name: new RegExp(`Remaining 600000 SYP.*${standing.source}`)})
  await expect(plan(/Next due/).first()).toBeVisible()
  await expect(plan(/Overdue: 600000/)).toHaveCount(0)

  // The second half is due in ten days.
  const days = 11 * 24 * 60 * 60
  await school.control('moveClock', {seconds: days})
  await page.clock.fastForward(days * 1000)
  await expect(plan(/Overdue: 600000/).first()).toBeVisible()
})

test('whose program ended in the middle of a payment is asked before it is recorded twice', async ({
  page,
  signIn,
}) => {
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  const amount = page.getByRole('textbox', {name: 'Amount (SYP)'})
  const openPlanAndPay = async () => {
    await page.goto('/supervisor/tuition-plans')
    await page
      .getByRole('button', {name: /باسل العلي/})
      .first()
      .click()
    await button('Add payment').click()
    await expect(amount).toHaveValue('')
    await amount.fill('5')
    await button('Record Payment').click()
  }
  page.on('dialog', question => question.accept())
  // The school gets the payment, and its answer never comes.
  const arrival = new Promise<void>(resolve =>
    page.route('**/graphql', async route => {
      if (!route.request().postData()?.includes('TuitionPaymentCreate')) return route.fallback()
      await route.fetch()
      resolve()
    }),
  )
  await signIn('0911000001')
  await openPlanAndPay()
  await arrival
  await openPlanAndPay()
  await expect(page.getByRole('dialog', {name: 'Is it one of these?'})).toBeVisible()
})

test('news of payments loads what is on the screen, and the list under it once when somebody comes back', async ({
  page,
  school,
  signIn,
}) => {
  const asked: string[] = []
  page.on('request', request => asked.push(request.postDataJSON()?.operationName))
  const count = (name: string) => asked.filter(other => other === name).length
  await signIn('0911000001')
  await page.goto('/supervisor/tuition-plans')
  await page.getByRole('button', {name: /SYP/}).first().click()
  await expect(page.getByRole('button', {name: 'Add payment'})).toBeVisible()

  for (const _ of ['first', 'second']) {
    asked.length = 0
    await school.control('tellStaff', {category: 'FEES'})
    await expect.poll(() => count('TuitionPlanGet'), 'asks for the plan on the screen').toBeGreaterThan(0)
  }
  expect(count('TuitionPlanSummary')).toBe(0)
  await page.getByRole('button', {name: 'Back', exact: true}).click()
  await expect.poll(() => count('TuitionPlanSummary')).toBe(1)

  // The page by which the cash box is counted loads new payments.
  await page.goto('/supervisor/finance-summary')
  await expect(page.getByText(/\d\sSYP/).first()).toBeVisible()
  asked.length = 0
  await school.control('tellStaff', {category: 'FEES'})
  await expect.poll(() => [count('FinanceSummary'), count('FinanceIncomeList')]).toEqual([1, 1])
})

test('a payment that was recorded wrongly is put right or taken back; its plan goes once nothing is paid', async ({
  page,
  school,
  signIn,
}) => {
  const office = await TestClient.signIn(school, '0911000001')
  const {plans} = await office.ask(
    '{plans: tuitionPlanSearch(input: {limit: 1}) {items {student_user_id academic_year_id}}}',
  )
  const {plan} = await office.ask(
    'mutation ($input: TuitionPlanCreateInput!) {plan: tuitionPlanCreate(input: $input) {id}}',
    {input: {...plans.items[0], total_amount: 1000, installments: []}},
  )
  await office.ask(
    'mutation ($input: TuitionPaymentCreateInput!) {tuitionPaymentCreate(input: $input) {id}}',
    {input: {tuition_plan_id: plan.id, amount: 300, payment_date: '2026-09-01', receipt_number: '17'}},
  )

  await signIn('0911000001')
  await page.goto('/supervisor/tuition-plans')
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  const dialog = page.getByRole('dialog')
  const remaining = button('Add payment').locator('../..')
  const ownPlan = button(/Net Amount 1000 SYP/)
  const payment = button(/#17/)
  const removePlan = async () => {
    await button('More options').click()
    await page.getByRole('menuitem', {name: 'Delete'}).click()
    await dialog.getByRole('button', {name: 'Delete', exact: true}).click()
  }
  await ownPlan.click()
  await expect(remaining).toContainText('700 SYP')

  await test.step('may become the whole amount, and not more', async () => {
    await payment.click()
    const amount = page.getByRole('textbox', {name: 'Amount (SYP)'})
    await amount.fill('1000.5')
    await button('Save').click()
    await expect(page.getByText('Amount exceeds remaining balance')).toBeVisible()
    await amount.fill('1000')
    await button('Save').click()
    await expect(remaining).toContainText(/\D0\sSYP/)
    await expect(payment).toContainText('1000 SYP')
  })

  await test.step('leaves the balance once it is taken back', async () => {
    await removePlan()
    await expect(page.getByText(/Payments stand against this plan/)).toBeVisible()
    await payment.click()
    await button('Delete Payment').click()
    await dialog.getByRole('button', {name: 'Delete', exact: true}).click()
    await expect(remaining).toContainText('1000 SYP')
    await removePlan()
    await expect(button('Tuition fee types')).toBeVisible()
    await expect(ownPlan).toHaveCount(0)
  })
})

test('a family pays in parts of its own, and hears of what is late as often as the school wants', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/tuition-plans')
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  const amounts = page.getByLabel(/^Amount: Installment/)
  const isCustomized = page.getByRole('main').getByText('Customized')

  await test.step('asks for the school’s interval in any digits, up to a year', async () => {
    await button('Overdue tuition reminders').click()
    const days = page.getByLabel('Number of days')
    await expect(days).toHaveValue('7')
    await days.fill('٣٦٦')
    await button('Save').click()
    await expect(page.getByText('Enter a number of days between 0 and 365')).toBeVisible()
    await days.fill('١٤')
    await button('Save').click()
    await expect(days).toBeHidden()
    await button('Overdue tuition reminders').click()
    await expect(days).toHaveValue('14')
    await button('Cancel').click()
  })

  await test.step('leaves a plan with its fee type when nothing was changed', async () => {
    await button(/قسط الصف الأول/)
      .first()
      .click()
    await button('Edit: Installment schedule').click()
    await expect(amounts).toHaveCount(4)
    await button('Save').click()
    await expect(amounts).toHaveCount(0)
    await expect(isCustomized).toBeHidden()
  })

  await test.step('takes one part more once each has its day and they add up', async () => {
    await button('Edit: Installment schedule').click()
    await amounts.last().fill('300000')
    await button('Add an installment').click()
    await expect(button(/^Due date/).last()).toBeFocused()
    await amounts.last().fill('١٠٠٠٠٠')
    await button('Save').click()
    await expect(page.getByText('Set a due date for every installment')).toBeVisible()
    await button(/^Due date/)
      .last()
      .click()
    await page.getByRole('dialog').last().getByRole('button', {name: /^15 /}).click()
    await button('Save').click()
    await expect(page.getByText('Installment amounts must add up to the plan amount')).toBeVisible()
    await amounts.last().fill('200000')
    await button('Save').click()
    await expect(amounts).toHaveCount(0)
    await expect(page.getByText('200000 SYP', {exact: true})).toBeVisible()
    await expect(isCustomized).toBeVisible()
  })

  await test.step('says so when a new amount is saved without its parts, and takes it back', async () => {
    await button('More options').click()
    await page.getByRole('menuitem', {name: 'Edit Tuition Plan'}).click()
    await page.getByLabel('Total Amount').fill('2100000')
    await amounts.last().fill('300000')
    await school.control('addFault', {on: 'TuitionPlanScheduleSet', times: 1, refuse: 'CONFLICT'})
    await button('Save').click()
    await expect(page.getByText(/but its installments are not/)).toBeVisible()
    // Somebody who thinks better of it gets the old amount back.
    await page.getByLabel('Total Amount').fill('2000000')
    await amounts.last().fill('200000')
    await button('Save').click()
    await expect(page.getByText('Tuition plan updated successfully')).toBeVisible()
    await expect(page.getByRole('main').getByText('2000000 SYP').first()).toBeVisible()
  })
})

test('why something could not be loaded is said once: in its place, or at the foot where it has none', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await school.control('addFault', {on: 'TuitionPlanSearch', drop: 'request'})
  await page.goto('/supervisor/tuition-plans')
  const reason = page.getByText('Check your internet connection')
  await expect(page.getByRole('button', {name: 'Retry'})).toBeVisible()
  // A message would be there by now.
  await letPass(page, 500)
  await expect(reason).toHaveCount(1)
  await school.control('addFault', {on: 'SchoolSettings', drop: 'request'})
  await page.getByRole('button', {name: 'Overdue tuition reminders'}).click()
  await expect(reason).toHaveCount(2)
})
