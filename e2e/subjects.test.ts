import {expect, test} from './test'

test.use({locale: 'en'})

test('a subject is added, loses a term with its lessons, and keeps its book and the book’s file', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/subjects')
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})

  await test.step('keeps what was typed when the save fails, and takes marks in Arabic digits', async () => {
    await button('New Subject').click()
    await button(/^Grade, /).click()
    await page.getByRole('dialog').getByText('الصف الأول').click()
    await page.getByRole('textbox', {name: 'Subject'}).fill('العلوم')
    await expect(page.getByText('This grade already has a subject with this name: Full year')).toBeVisible()
    await page.getByRole('textbox', {name: 'Subject'}).fill('الشطرنج')
    await page.getByRole('textbox', {name: 'Max Grade'}).fill('٤٠')
    await button('Save').click()
    await expect(page.getByText('Passing grade cannot exceed max grade')).toBeVisible()
    await page.getByRole('textbox', {name: 'Passing Grade'}).fill('٢٠')
    await school.control('addFault', {on: 'SubjectCreate', times: 1, refuse: 'CONFLICT'})
    await button('Save').click()
    await expect(page.getByText('Server error')).toBeVisible()
    await expect(button('Save')).not.toHaveAttribute('aria-busy', 'true')
    // The subject is added all the same; sent again, it would be refused for its own name.
    await school.control('addFault', {on: 'SubjectCreate', times: 1, drop: 'reply'})
    await button('Save').click()
    await expect(page.getByText(/may have been saved/)).toBeVisible()
    await button('Save').click()
    await page
      .getByRole('dialog')
      .getByRole('button', {name: /^الشطرنج/})
      .click()
    await expect(page).toHaveURL(/subjects$/)
    await expect(page.getByText('الشطرنج')).toHaveCount(1)
    await expect(page.getByText('Passing Grade: 20')).toBeVisible()
  })

  await test.step('asks before lessons go with a term', async () => {
    await button('More options: التربية الرياضية').click()
    await page.getByRole('menuitem', {name: 'Edit'}).click()
    await button('Semester, Full year').click()
    await page.getByRole('dialog').getByText('First Term').click()
    await button('Save').click()
    await expect(page.getByText(/will be deleted for: Second Term/)).toBeVisible()
    await button('Save and delete lessons').click()
    await expect(page).toHaveURL(/subjects$/)
    await expect(page.getByText('التربية الرياضية')).toBeHidden()
  })

  await test.step('adds a book with a file', async () => {
    await button('Books: الشطرنج').click()
    await button('Add Book').click()
    await page.getByRole('textbox', {name: 'Name'}).fill('أول الطريق')
    const chooser = page.waitForEvent('filechooser')
    await button('Attach files').click()
    await page
      .getByRole('button', {name: /Document|File/})
      .first()
      .click()
    const file = {name: 'فصل ١.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4')}
    await (await chooser).setFiles(file)
    await expect(button('Save')).toBeEnabled()
    await school.control('addFault', {on: 'PUT /storage', status: 500})
    const another = page.waitForEvent('filechooser')
    await button('Attach files').click()
    await page
      .getByRole('button', {name: /Document|File/})
      .first()
      .click()
    await (await another).setFiles({...file, name: 'فصل ٢.pdf'})
    await button('Save').click()
    await expect(page.getByText('An attachment was not uploaded.')).toBeVisible()
    await button(/^Remove.*فصل ٢/).click()
    await button('Save').click()
    await expect(page.getByRole('dialog')).toBeHidden()
    await page.reload()
    await expect(page.getByText('أول الطريق')).toBeVisible()
    await expect(page.getByText('فصل ١.pdf')).toBeVisible()
  })
})

test('the first subject of an institute waits for its grade', async ({page, school, signIn}) => {
  await school.control('foundSchool', {phone: '0922000001'})
  await school.control('openFirstYear')
  await school.control('becomeInstitute')
  await signIn('0922000001')
  await page.goto('/supervisor/subjects')
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  await button('New Subject').click()
  await page.getByRole('textbox', {name: 'Subject'}).fill('English')
  await button('Save').click()
  await expect(page.getByRole('alert')).toContainText('Select grade')
  await button('Add Grade').click()
  // The address changes first: until then the form's own button is in sight.
  await expect(page.getByRole('heading', {name: 'Grades & Sections'})).toBeVisible()
  await button('Add Grade').click()
  await page.getByRole('textbox', {name: 'Grade'}).fill('Level 1')
  await button('Save').last().click()
  await expect(button(/Level 1 0 sections/)).toBeVisible()
  await button('Back').click()
  await button(/Select grade$/).click()
  await button('Level 1').click()
  await button('Save').click()
  await expect(page.getByText('English', {exact: true})).toBeVisible()
})

test('no subject of another year is offered while it is not known which is the present one', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await school.control('addFault', {on: 'AcademicYearList', status: 503})
  await page.goto('/supervisor/notifications/create')
  await page.getByRole('button', {name: 'Subject', exact: true}).click()
  await page.getByRole('button', {name: 'Select a subject'}).click()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('button', {name: 'الصف الأول', exact: true}).click()
  const retry = sheet.getByRole('button', {name: 'Retry'})
  await expect(retry).toBeVisible()
  await school.control('clearFaults')
  await retry.click()
  await expect(sheet.getByRole('button', {name: /^الرياضيات/})).toHaveCount(1)
})
