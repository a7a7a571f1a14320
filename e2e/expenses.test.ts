import {TestClient} from '../school-server/testClient'
import {expect, test} from './test'

test.use({locale: 'en'})

test('what is spent shows in the month’s sums, and outlives the type it was recorded under', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  const dialog = page.getByRole('dialog')

  await test.step('adds a type and an expense, once, though the school is out of reach at first', async () => {
    await page.goto('/supervisor/expense-types')
    await button('Add a type').click()
    await page.getByRole('textbox', {name: 'Type name'}).fill('الصيانة')
    await page.keyboard.press('Enter')
    await expect(page.getByText('This type exists already')).toBeVisible()
    await page.getByRole('textbox', {name: 'Type name'}).fill('الهدايا')
    await page.keyboard.press('Enter')
    await expect(dialog).toBeHidden()

    await page.goto('/supervisor/expenses')
    // On the first days of a month there are no expenses yet, and the empty list has the same button.
    await button('Add an expense').first().click()
    await dialog.getByRole('textbox', {name: 'Amount (SYP)'}).fill('٧٥٠٫٢٥')
    await dialog.getByRole('radio', {name: 'الهدايا'}).click()
    await dialog.getByRole('textbox', {name: 'Description'}).fill('ورد ليوم المعلّم')
    await school.control('addFault', {on: 'ExpenseCreate', times: 1, status: 503})
    await page.keyboard.press('Enter')
    await expect(page.getByText(/may have been saved/)).toBeVisible()
    await school.control('addFault', {on: 'ExpenseCreate', times: 1, drop: 'reply'})
    const add = dialog.getByRole('button', {name: 'Add an expense'})
    const isLost = page.waitForEvent('requestfailed')
    await add.click()
    await isLost
    await expect(add, 'the form is free again at once').toBeEnabled()
    await add.click()
    await page
      .getByRole('dialog', {name: 'Is it one of these?'})
      .getByRole('button', {name: /^ورد ليوم المعلّم/})
      .click()
    await expect(dialog).toBeHidden()
    await expect(page.getByText('ورد ليوم المعلّم')).toHaveCount(1)
    await button('الهدايا').click()
    await expect(page.getByText('Total expenses · 1 expense').locator('..')).toContainText('750.25 SYP')
  })

  await test.step('corrects it', async () => {
    await page.getByText('ورد ليوم المعلّم').click()
    await dialog.getByRole('textbox', {name: 'Amount (SYP)'}).fill('500')
    await dialog.getByRole('button', {name: 'Save'}).click()
    await expect(page.getByText('Total expenses · 1 expense').locator('..')).toContainText('500 SYP')
  })

  await test.step('moves the expenses of a type that goes', async () => {
    await page.goto('/supervisor/expense-types')
    await button('More options: الهدايا').click()
    await page.getByRole('menuitem', {name: 'Delete'}).click()
    await dialog.getByRole('button', {name: 'Delete'}).click()
    await dialog.getByRole('radio', {name: 'الأنشطة'}).click()
    await button('Move expenses and delete').click()
    await expect(page.getByText('الهدايا')).toHaveCount(0)
  })

  await test.step('shows it in the summary', async () => {
    await page.goto('/supervisor/finance-summary')
    await page.getByRole('radio', {name: 'Expenses'}).click()
    await expect(page.getByText('ورد ليوم المعلّم')).toBeVisible()
    await expect(page.getByText('الأنشطة').first()).toBeVisible()
  })
})

test('an amount is booked as its user reads it, or not at all', async ({page, school, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/expenses')
  const dialog = page.getByRole('dialog')
  const amount = dialog.getByRole('textbox', {name: 'Amount (SYP)'})
  const ways: readonly (readonly [typed: string, booked: number | undefined])[] = [
    ['250,000', 250_000],
    ['٢٥٠،٠٠٠', 250_000],
    ['۱٬۲۵۰٬۰۰۰', 1_250_000],
    ['75 000', 75_000],
    ['7,5', 7.5],
    ['٧٥٠٫٢٥', 750.25],
    ['1,500.50', 1500.5],
    ['1.500', undefined],
    ['187.345', undefined],
    ['1500,000', undefined],
    ['12 30', undefined],
  ]
  for (const [index, [typed, booked]] of ways.entries()) {
    await page.getByRole('button', {name: 'Add an expense'}).first().click()
    await dialog.getByRole('radio').first().click()
    await dialog.getByRole('textbox', {name: 'Description'}).fill(`Way ${index}`)
    await amount.pressSequentially(typed)
    const save = dialog.getByRole('button', {name: 'Add an expense'})
    await save.click()
    if (booked === undefined) {
      await save.click()
      await expect(dialog.getByText(/^(Enter a number, such as|No more than two digits)/)).toBeVisible()
      await expect(amount).toHaveValue(typed)
      await page.getByRole('button', {name: 'Cancel'}).click()
      await page.getByRole('button', {name: 'Leave without saving'}).click()
    }
    await expect(dialog).toBeHidden()
  }
  const owner = await TestClient.signIn(school, '0911000001')
  const {expenseList} = await owner.ask('{expenseList(input: {limit: 100}) {items {amount description}}}')
  const isNew = ({description}: {description: string}) => description.startsWith('Way')
  const sums = expenseList.items.filter(isNew).map(({amount}: {amount: number}) => amount)
  expect(sums.sort()).toEqual(ways.flatMap(([, booked]) => booked ?? []).sort())
})

test('whoever has chosen a type that a colleague deletes is asked for another', async ({
  page,
  school,
  signIn,
}) => {
  const colleague = await TestClient.signIn(school, '0911000002')
  const add = 'mutation {expenseTypeCreate(input: {name: "الهدايا"}) {id}}'
  const {id} = (await colleague.ask(add)).expenseTypeCreate
  await signIn('0911000001')
  await page.goto('/supervisor/expenses')
  await page.getByRole('button', {name: 'Add an expense'}).first().click()
  const dialog = page.getByRole('dialog')
  const save = dialog.getByRole('button', {name: 'Add an expense'})
  const gifts = dialog.getByRole('radio', {name: 'الهدايا'})
  await dialog.getByRole('textbox', {name: 'Amount (SYP)'}).fill('500')
  await dialog.getByRole('textbox', {name: 'Description'}).fill('ورد ليوم المعلّم')
  await gifts.click()
  await colleague.ask('mutation ($id: ID!) {expenseTypeDelete(id: $id) {id}}', {id})
  await save.click()
  await expect(page.getByText(/^Server error/)).toBeVisible()
  await expect(gifts).toHaveCount(0)
  await save.click()
  await expect(page.getByText('Choose an expense type')).toBeVisible()
  await dialog.getByRole('radio').first().click()
  await save.click()
  await expect(page.getByText('ورد ليوم المعلّم')).toBeVisible()
})

test('an empty list says so too when its sums cannot be loaded', async ({page, school, signIn}) => {
  await school.control('foundSchool', {phone: '0922000001'})
  await signIn('0922000001')
  await school.control('addFault', {on: 'ExpenseSummary', status: 503})
  await page.goto('/supervisor/expenses')
  await expect(page.getByText('No expenses in this period')).toBeVisible()
  const notice = page.getByRole('alert').filter({has: page.getByRole('button', {name: 'Retry'})})
  await expect(notice).toBeVisible()
  await school.control('clearFaults')
  await notice.getByRole('button').click()
  await expect(notice).toBeHidden()
})

test('a summary that cannot be loaded says so once, and a single tap brings all of it', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  for (const on of ['FinanceSummary', 'FinanceIncomeList', 'ExpenseList'])
    await school.control('addFault', {on, status: 503})
  await page.goto('/supervisor/finance-summary')
  const retry = page.getByRole('button', {name: 'Retry'})
  await expect(retry).toHaveCount(1)
  await school.control('clearFaults')
  await retry.click()
  await expect(page.getByText(/^[1-9]\d+\sSYP$/).first()).toBeVisible()
  await expect(page.getByText(/^—\sSYP$/)).toHaveCount(0)
})
