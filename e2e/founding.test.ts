import {expect, test} from './test'

test.use({locale: 'en'})

test('a school that begins with nothing gets its first class, and moves on to its next year', async ({
  page,
  school,
  signIn,
}) => {
  await school.control('foundSchool', {phone: '0922000001'})
  await signIn('0922000001')
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  const sheet = page.getByRole('dialog').last()

  // Until somebody has opened its first year, the school is told so before any work, not after it.
  const note = page.getByText('No academic year has been opened').last()
  await page.goto('/')
  await expect(note).toBeVisible()
  await expect(page.getByText('support@school.example')).toBeVisible()
  await button('Add Student').click()
  await expect(page.getByRole('heading', {name: 'Create User (Student)'})).toBeVisible()
  await expect(note).toBeVisible()
  await expect(button('Save')).toBeDisabled()
  await school.control('openFirstYear')
  await button('Back').click()
  await expect(note).toBeHidden()

  // From the first attendance she is led to all the pages that have to be filled in before.
  await button('Mark Attendance').click()
  await button('Select section').click()
  await button('Add Section').click()
  await sheet.getByRole('textbox', {name: 'Section'}).fill('A')
  await button(/^Select grade/).click()
  await button('Add Grade').click()
  await sheet.getByRole('textbox', {name: 'Grade'}).fill('Grade 1')
  await sheet.getByRole('textbox', {name: 'Default tuition amount'}).fill('500')
  await button('Save').click()
  await button('Grade 1').click()
  await button('Create').click()
  await button('A').click()

  await button('Add Student').click()
  await expect(page.getByRole('heading', {name: 'Students', exact: true})).toBeVisible()
  await button('Add Student').click()
  await page.getByRole('textbox', {name: 'First name'}).fill('Sara')
  await page.getByRole('textbox', {name: 'Last name'}).fill('Masri')
  await button('Save').click()
  await expect(button(/^Sara Masri/)).toBeVisible()
  await button('Back').click()
  await page.getByRole('radiogroup', {name: 'Sara Masri'}).getByRole('radio', {name: 'Present'}).click()
  await button('Submit Attendance').click()
  await sheet.getByRole('button', {name: 'Submit'}).click()
  await expect(page.getByText('Attendance already recorded for this date')).toBeVisible()

  // An expense waits for its first type, with all of its typed fields.
  await page.goto('/supervisor/expenses')
  await button('Add an expense').last().click()
  await page.getByRole('textbox', {name: /^Amount/}).fill('1500')
  await expect(sheet.getByRole('button', {name: 'Add an expense'})).toBeDisabled()
  await button('Add a type').click()
  await expect(page.getByRole('heading', {name: 'Expense types'})).toBeVisible()
  await button('Add a type').last().click()
  await page.getByRole('textbox', {name: 'Type name'}).fill('Repairs')
  await button('Save').click()
  await expect(page.getByText('Repairs', {exact: true})).toBeVisible()
  await button('Back').click()
  await expect(page.getByRole('textbox', {name: /^Amount/})).toHaveValue('1500')
  await page.getByRole('textbox', {name: 'Description'}).fill('Door')
  await sheet.getByRole('button', {name: 'Add an expense'}).click()
  await expect(page.getByText('Door')).toBeVisible()

  // An announcement that would reach nobody says so: her parents are not here yet.
  await page.goto('/')
  await button('Create Notification').click()
  await button('General').click()
  await expect(page.getByText('No parents will get this')).toBeVisible()

  // Nobody is above the only grade: students who leave it leave the school.
  await page.goto('/')
  await expect(button('Students: 1')).toBeVisible()
  await expect(button('Pending Fees: 1')).toBeVisible()
  await page.getByRole('tab', {name: 'Settings'}).click()
  await button('Academic Years').click()
  await button('Academic Year Rollover').click()
  await page.getByRole('textbox', {name: 'Academic Year'}).fill('Second year')
  for (const date of ['Start Date', 'End Date']) {
    await button(date).click()
    await sheet.getByRole('button', {name: /^28 /}).click()
  }
  await button('Confirm').click()
  await expect(page.getByRole('heading', {name: 'Second year'})).toBeVisible()
  await page.goto('/')
  await expect(button('Students: 0')).toBeVisible()
})
