import {expect, test} from './test'

test.use({locale: 'en'})

test('somebody may comment again, and stays blocked while that cannot be saved', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/comment-blocks')
  const menus = page.getByRole('button', {name: /^More options/})
  await expect(menus).toHaveCount(2)
  const allow = async () => {
    await menus.first().click()
    await page.getByRole('menuitem', {name: 'Allow comments again'}).click()
    await page.getByRole('dialog').getByRole('button', {name: 'Allow comments again'}).click()
  }
  await school.control('addFault', {on: 'CommentBlockSet', refuse: 'CONFLICT', times: 1})
  await allow()
  await expect(page.getByRole('alert')).toBeVisible()
  await expect(menus).toHaveCount(2)
  await allow()
  await expect(menus).toHaveCount(1)
})

test('an automatic reply is made once though its answer is lost, changed and switched off', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/auto-reply-rules')
  await expect(page.getByText('3 / 20')).toBeVisible()
  await page.getByRole('button', {name: 'Add automatic reply'}).click()
  const sheet = page.getByRole('dialog')
  const days = sheet.getByRole('button', {name: /day$/})
  for (const day of await days.all()) await day.click()
  await sheet.getByRole('button', {name: 'Save'}).click()
  await expect(sheet.getByRole('alert')).toHaveText('Please enter Days')
  for (const day of await days.filter({hasNotText: /Friday|Saturday/}).all()) await day.click()
  await sheet.getByRole('textbox').fill('We are out on a trip')
  await school.control('addFault', {on: 'AutoReplyRuleCreate', status: 503, times: 1})
  await sheet.getByRole('button', {name: 'Save'}).click()
  await expect(page.getByRole('alert')).toContainText('internet', {timeout: 30_000})
  await school.control('addFault', {on: 'AutoReplyRuleCreate', drop: 'reply', times: 1})
  const save = sheet.getByRole('button', {name: 'Save'})
  await save.click()
  await expect(save).not.toHaveAttribute('aria-busy', 'true')
  await save.click()
  await page
    .getByRole('dialog', {name: 'Is it one of these?'})
    .getByRole('button', {name: /We are out/})
    .click()
  await expect(sheet).toBeHidden()
  await expect(page.getByText('4 / 20')).toBeVisible()

  // The day with which the week begins depends on the school's weekend.
  const rule = /^More options: ((Sun|Mon|Tues|Wednes|Thurs)day,? ){5}· All day$/
  const choose = async (action: string) => {
    await page.getByRole('button', {name: rule}).click()
    await page.getByRole('menuitem', {name: action}).click()
  }
  await choose('Edit')
  await expect(sheet.getByRole('textbox')).toHaveValue('We are out on a trip')
  await sheet.getByRole('textbox').fill('')
  await sheet.getByRole('button', {name: 'Save'}).click()
  await expect(page.getByText('We are out on a trip')).toBeHidden()
  await expect(page.getByText('Inactive')).toHaveCount(1)
  await choose('Deactivate')
  await expect(page.getByText('Inactive')).toHaveCount(2)
})
