import type {Locator, Page} from '@playwright/test'
import {TestClient} from '../school-server/testClient'
import {button} from './button'
import {connect} from './connect'
import {signIn} from './signIn'
import {expect, test} from './test'

const gradesPath = '/supervisor/academic-config/grades'

/** Both work for the new school, which has a year and terms but no grades. */
const [owner, supervisor] = ['0911000001', '0911000002']

async function enterNewSchool(page: Page) {
  await page.goto('/')
  await page.getByRole('button', {name: 'القائمة', exact: true}).click()
  await page.getByRole('button', {name: 'مدرسة الربيع الجديدة'}).click()
  await expect(page.getByRole('heading', {name: 'مدرسة الربيع الجديدة'}).first()).toBeVisible()
}

/** The names of the grades in their order. */
const gradesOn = (page: Page) => page.getByRole('button', {name: /^\d+ الصف/})

const nameField = (page: Page) => page.getByRole('textbox', {name: 'الصف', exact: true})

async function addGrade(page: Page, name: string) {
  await button(page, 'إضافة صف').dblclick()
  await nameField(page).fill(name)
  await page.keyboard.press('Enter')
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(button(page, 'إضافة صف')).toBeFocused()
}

/** Drags with a finger from one thing to another. */
async function dragTo(page: Page, from: Locator, to: Locator) {
  const [start, end] = [(await from.boundingBox())!, (await to.boundingBox())!]
  const x = start.x + start.width / 2
  const screen = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    screen.send('Input.dispatchTouchEvent', {type, touchPoints: y === undefined ? [] : [{x, y}]})
  await touch('touchStart', start.y + start.height / 2)
  for (let step = 1; step <= 10; step++) {
    await touch('touchMove', start.y + start.height / 2 + ((end.y - start.y) * step) / 10)
  }
  await touch('touchEnd')
}

test('a new school gets its grades and sections, and a second supervisor sees them', async ({
  page,
  school,
  signIn: signInOn,
  browser,
}) => {
  test.slow()
  await signInOn(supervisor)
  await enterNewSchool(page)
  await page.goto(gradesPath)
  await expect(page.getByText('لا توجد صفوف بعد')).toBeVisible()

  await test.step('adds grades; one that is refused keeps what was typed', async () => {
    await button(page, 'إضافة صف').click()
    await nameField(page).fill('الصف الأول')
    await page.getByLabel('القسط الافتراضي').pressSequentially('١٢٣٫٥')
    await school.control('addFault', {on: 'GradeCreate', times: 1, refuse: 'CONFLICT'})
    await button(page, 'حفظ').click()
    await expect(page.getByRole('alert')).toContainText('تعذّر ذلك')
    await expect(nameField(page)).toHaveValue('الصف الأول')
    await button(page, 'حفظ').dblclick()
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(gradesOn(page)).toHaveText([/الصف الأول.*123\.5/])
    await addGrade(page, 'الصف الثالث')
    await addGrade(page, 'الصف الثاني')
  })

  await test.step('orders them by finger and by keyboard', async () => {
    const handles = page.getByRole('button', {name: /^تغيير الترتيب/})
    await dragTo(page, handles.nth(2), handles.nth(0))
    await expect(gradesOn(page)).toHaveText([/^1الصف الثاني/, /^2الصف الأول/, /^3الصف الثالث/])
    await handles.nth(0).focus()
    await page.keyboard.press('ArrowDown')
    await expect(gradesOn(page)).toHaveText([/^1الصف الأول/, /^2الصف الثاني/, /^3الصف الثالث/])
  })

  await test.step('adds a section, and lifts its limit again', async () => {
    await gradesOn(page).first().click()
    await button(page, 'إضافة شعبة: الصف الأول').click()
    await page.getByLabel('الشعبة').fill('أ')
    await page.getByLabel('السعة').pressSequentially('٣٠')
    await page.keyboard.press('Enter')
    await expect(page.getByText('/ 30')).toBeVisible()
    // The sheet is still on its way out.
    await expect(page.getByLabel('السعة')).toHaveCount(0)
    await button(page, 'خيارات أخرى: أ, الصف الأول').click()
    await page.getByRole('menuitem', {name: 'تعديل'}).click()
    await page.getByLabel('السعة').fill('')
    await button(page, 'حفظ').click()
    await expect(page.getByText('/ 30')).toBeHidden()
  })

  await test.step('another supervisor opens the list', async () => {
    const other = await browser.newPage({locale: 'ar', baseURL: process.env.PROGRAM_URL})
    await connect(other, school)
    await signIn(other, school, owner)
    await enterNewSchool(other)
    // The new order shows at once, but is saved only later.
    await expect(async () => {
      await other.goto(gradesPath)
      const grades = [/^1الصف الأول.*شعبة واحدة/, /^2الصف الثاني/, /^3الصف الثالث/]
      await expect(gradesOn(other)).toHaveText(grades, {timeout: 3000})
    }).toPass()
    await other.close()
  })
})

test('a section’s students move before it is deleted', async ({page, signIn}) => {
  await signIn(owner)
  const request = page.waitForRequest(one => one.postDataJSON()?.operationName === 'SectionList')
  await page.goto('/supervisor/academic-config/sections')
  expect((await request).postDataJSON().variables.input.filter, 'this year alone').not.toEqual({})
  const sections = page.getByRole('button').filter({hasText: 'الصف الأول'})
  await expect(sections).toHaveCount(3)
  await sections.first().click()
  await page.getByRole('button', {name: /^حذف/}).click()
  await expect(button(page, 'حذف')).toBeDisabled()
  await page.getByRole('button', {name: 'نقل الطلاب إلى'}).click()
  await button(page, 'ج (24)').click()
  await button(page, 'حذف').click()
  await expect(sections).toHaveCount(2)
  await expect(sections.last()).toContainText('52')
})

test('whoever has emptied a section by hand reads how its attendance is kept', async ({
  page,
  school,
  signIn,
}) => {
  const office = await TestClient.signIn(school, owner)
  const {studentList} = await office.ask(
    '{studentList(input: {limit: 1000}) {items {id section {id name grade {name}}}}}',
  )
  const inFirst = (name: string) =>
    studentList.items.filter(
      ({section}: {section: {name: string; grade: {name: string}}}) =>
        section.name === name && section.grade.name === 'الصف الأول',
    )
  const section_id = inFirst('ب')[0].section.id
  for (const {id} of inFirst('أ'))
    await office.ask('mutation ($input: StudentUpdateInput!) {studentUpdate(input: $input) {id}}', {
      input: {id, section_id},
    })
  await signIn(owner)
  await page.goto('/supervisor/academic-config/sections')
  await page.getByRole('button').filter({hasText: 'الصف الأول'}).first().click()
  await page.getByRole('button', {name: /^حذف/}).click()
  await expect(page.getByText(/^لتبقى هذه السجلات، أعد الطلاب/)).toBeVisible()
})

test('sections that were chosen from once are there at once, and not as they were before a change', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  const sheet = page.getByRole('dialog')
  const sections = sheet.getByRole('button', {name: /^[أبج] /})
  const chooseFrom = async () => {
    await button(page, 'اختر الشعبة').click()
    await button(sheet, /^الصف الأول /).click()
  }
  const followLink = (address: string) =>
    page.evaluate(address => {
      history.pushState(null, '', address)
      dispatchEvent(new PopStateEvent('popstate', {state: null}))
    }, address)
  const leave = async () => {
    await page.keyboard.press('Escape')
    await expect(sheet).toBeHidden()
  }
  await page.goto('/supervisor/attendance/batch')
  await chooseFrom()
  await expect(sections).toHaveText([/^أ/, /^ب/, /^ج/])
  await leave()

  await test.step('also while the network is silent', async () => {
    await page.route('**/graphql', () => {})
    await chooseFrom()
    await expect(sections).toHaveText([/^أ/, /^ب/, /^ج/])
    await page.unrouteAll()
    await leave()
  })

  await test.step('a section that has been deleted is not among them', async () => {
    await followLink('/supervisor/academic-config/sections')
    await page.getByRole('button').filter({hasText: 'الصف الأول'}).first().click()
    await page.getByRole('button', {name: /^حذف/}).click()
    await page.getByRole('button', {name: 'نقل الطلاب إلى'}).click()
    await button(page, /^ج \(/).click()
    await button(page, 'حذف').click()
    await expect(sheet).toBeHidden()
    await followLink('/supervisor/attendance/batch')
    await chooseFrom()
    await expect(sections).toHaveText([/^ب/, /^ج/])
  })
})

test('where a section is asked for, a school without any gets its first grade and section', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await enterNewSchool(page)
  await page.goto('/supervisor/attendance/batch')
  const sheet = page.getByRole('dialog').last()
  await button(page, 'اختر الشعبة').click()
  await button(sheet, 'إضافة شعبة').click()
  await button(sheet, 'اختر الصف').click()
  await button(sheet, 'إضافة صف').click()
  await nameField(page).fill('الروضة')
  await page.keyboard.press('Enter')
  await button(sheet, 'الروضة').click()
  await sheet.getByRole('textbox', {name: 'الشعبة'}).fill('أ')
  await page.keyboard.press('Enter')
  await button(sheet, 'أ').click()
  await expect(button(page, 'الروضة - أ')).toBeVisible()
})

test('a teacher who is quicker than the network still gets their sections to choose from', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000003')
  await school.control('addFault', {on: 'TeacherAssignmentList', times: 1, delayMs: 2000})
  await page.goto('/teacher/home')
  await button(page, 'الطلاب').click()
  await expect(page.getByRole('dialog').getByRole('button', {name: /الصف الأول/})).toBeVisible()
})

test('another term becomes the current one; only a term that nothing hangs on can go', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  // Without the years nobody would be asked.
  await school.control('addFault', {on: 'AcademicYearList', delayMs: 1000})
  await page.goto('/supervisor/academic-config/terms')
  const current = page.getByText('الحالي', {exact: true})
  const removals = page.getByRole('button', {name: 'حذف الفصل'})
  const choices = page.getByRole('button', {name: 'تعيينه فصلاً حالياً'})
  const remove = async (place: number) => {
    await removals.nth(place).click()
    await button(page, 'تأكيد').click()
  }
  await expect(removals).toHaveCount(6)
  await choices.last().click()
  // Another year would be without students and lessons.
  const sheet = page.getByRole('dialog')
  await button(sheet, /^الانتقال إلى عام جديد/).click()
  await expect(page.getByText('سيتخرجون')).toBeVisible()
  await page.goBack()
  const name = (await choices.last().getAttribute('aria-label'))!
  await choices.last().click()
  await button(sheet, /^تغيير العام فقط/).click()
  await expect(sheet).toBeHidden()
  await expect(button(page, name)).toBeHidden()
  await expect(choices).toHaveCount(5)
  await expect(current).toHaveCount(1)
  // The way back is a change of the year as well.
  await choices.nth(3).click()
  await sheet.press('Escape')
  await remove(5)
  await expect(page.getByRole('alert')).toContainText('هذا هو الفصل الحالي')
  await remove(4)
  await expect(removals).toHaveCount(5)

  // The session has learnt of it too: the new year has no sections yet.
  await page.goto('/supervisor/academic-config/sections')
  await expect(page.getByText('لا توجد شُعب').first()).toBeVisible()
})

test('the school goes into its next year', async ({page, signIn}) => {
  await signIn(owner)
  const years = page.waitForResponse(
    answer => answer.request().postData()?.includes('AcademicYearList') ?? false,
  )
  await page.goto('/supervisor/academic-config/rollover')
  await expect(page).toHaveURL('/supervisor/academic-config/years')
  const {data} = await (await years).json()
  const current = data.academicYearList.items.find((year: {is_current: boolean}) => year.is_current)

  await page.goto(`/supervisor/academic-config/rollover?year=${current.id}`)
  await expect(page.getByText('سيتخرجون')).toBeVisible()
  await page.getByLabel('العام الدراسي').fill('العام الجديد')
  await button(page, 'تأكيد').click()
  await expect(page.getByRole('alert')).toContainText('تاريخ البدء')
  for (const [field, month] of [
    ['تاريخ البدء', 1],
    ['تاريخ الانتهاء', 2],
  ] as const) {
    await page.getByRole('button', {name: field}).click()
    for (let step = 0; step < month; step++) await button(page, 'الشهر التالي').click()
    await page.getByRole('button', {name: /^15 /}).click()
  }
  await button(page, 'تأكيد').click()
  await expect(page).toHaveURL('/supervisor/academic-config/years')
  await expect(page.getByRole('heading', {name: 'العام الجديد'})).toBeVisible()
})

test('whoever takes the school into its next year after a colleague is told which year it is', async ({
  page,
  school,
  signIn,
}) => {
  const colleague = await TestClient.signIn(school, supervisor)
  const {academicYearList} = await colleague.ask('{academicYearList(input: {}) {items {id is_current}}}')
  const {id} = academicYearList.items.find((year: {is_current: boolean}) => year.is_current)
  await signIn(owner)
  await page.goto(`/supervisor/academic-config/rollover?year=${id}`)
  await page.getByRole('button', {name: /قادم/}).click()
  await colleague.ask(
    'mutation ($input: AcademicYearRolloverInput!) {academicYearRollover(input: $input) {id}}',
    {input: {current_academic_year_id: id, name: 'عام الزميل'}},
  )
  await button(page, 'تأكيد').click()
  await expect(page.getByText('المدرسة الآن في العام الدراسي عام الزميل.')).toBeVisible()
  await expect(page).toHaveURL('/supervisor/academic-config/years')
})

test('last year’s sections stand apart, and nobody can be brought into them', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto(gradesPath)
  await gradesOn(page).first().click()
  const students = page.getByRole('button', {name: /^عرض الطلاب/})
  await expect(students).toHaveCount(3)
  await button(page, 'الأعوام الأخرى').click()
  await button(page, /^خيارات أخرى: أ, \d{4}/).click()
  await expect(students).toHaveCount(3)
  await page.getByRole('menuitem', {name: 'حذف'}).click()
  await expect(page.getByRole('dialog')).toContainText(/أ\s—\sالصف الأول — \d{4}\/\d{4}/)
})
