import {TestClient} from '../school-server/testClient'
import {button} from './button'
import {expect, test} from './test'

const owner = '0911000001'

test('from the last marks into the next year, up to its first attendance and its first payment', async ({
  page,
  signIn,
  school,
}) => {
  test.slow()
  const office = await TestClient.signIn(school, owner)
  const {academicYearList} = await office.ask(
    '{academicYearList(input: {}) {items {id name start_date is_current}}}',
  )
  const [nextYear, year] = academicYearList.items
  const period = {kind: 'YEAR', academic_year_id: year.id}
  const {studentList} = await office.ask(
    '{studentList(input: {filter: {search: "باسل العلي"}}) {items {section_id}}}',
  )
  const {section_id} = studentList.items[0]
  const issue =
    'mutation ($input: ReportCardBulkGenerateInput!) {reportCardBulkGenerate(input: $input) {created}}'
  await office.ask(issue, {input: {...period, section_id}})
  const openCard = async () => {
    await page.goto('/supervisor/report-cards')
    await page.getByRole('radio', {name: 'العام كاملاً'}).click()
    await page.getByRole('searchbox').fill('باسل العلي')
    await button(page, /^باسل العلي/)
      .first()
      .click()
    await expect(page.getByText('النتائج')).toBeVisible()
    return page.getByRole('main').last()
  }

  await signIn(owner)
  let card = ''
  await test.step('a mark is still entered, and the card is published though others are missing', async () => {
    await page.goto('/supervisor/grade-entry')
    const sheet = page.getByRole('dialog')
    await button(page, 'اختر الشعبة').click()
    await button(sheet, /^الصف الأول/).click()
    await button(sheet, /^أ( |$)/).click()
    await button(sheet, /^الرياضيات/).click()
    await button(page, /^اختر التقييم/)
      .first()
      .click()
    await button(sheet, /^المذاكرة الأولى/).click()
    await page.getByRole('textbox', {name: 'باسل العلي'}).fill('٢٠')
    await button(page, /^حفظ/).click()
    await expect(page.getByText('حُفظت العلامات')).toBeVisible()

    const shown = await openCard()
    await button(shown, 'إعادة الإصدار').first().click()
    await expect(page.getByText('تغيّرت العلامات بعد إصدار الجلاء')).toBeHidden()
    await button(page, 'نشر الجلاء').last().click()
    await button(sheet, 'نشر الجلاء').click()
    await button(sheet, 'نشر مع ذلك').click()
    await expect(shown).toContainText(/نُشر في/)
    card = await shown.innerText()
    expect(card).toMatch(/المعدل\s+.?\d/)
  })

  await test.step('the planned year is taken as it is', async () => {
    await page.goto('/supervisor/academic-config/years')
    await button(page, 'الانتقال إلى عام جديد').click()
    await button(page, new RegExp(`^${nextYear.name}`)).click()
    await button(page, 'تأكيد').click()
    await expect(page.getByText('تم الانتقال إلى العام الجديد')).toBeVisible()
    await expect(page.getByRole('heading', {name: nextYear.name})).toHaveCount(1)
  })

  await test.step('on its first day the class is marked', async () => {
    const days = (Date.parse(nextYear.start_date) - Date.now()) / 86_400_000
    await school.control('moveClock', {seconds: Math.ceil(days) * 86_400})
    await signIn(owner)
    await page.goto('/supervisor/attendance/batch')
    await button(page, 'اختر الشعبة').click()
    await button(page.getByRole('dialog'), /^الصف الثاني/).click()
    await button(page.getByRole('dialog'), /^أ/).click()
    await expect(page.getByRole('radiogroup', {name: 'باسل العلي'})).toBeVisible()
    await button(page, 'الباقون حاضرون').click()
    await button(page, 'إرسال الحضور').click()
    await button(page, 'إرسال').click()
    await expect(page.getByText(/^سُجّل الحضور/)).toBeVisible()
  })

  await test.step('last year’s debt is seen, and the new year’s fee is paid', async () => {
    await page.goto('/supervisor/students')
    await page.getByRole('searchbox').fill('باسل العلي')
    await button(page, /^باسل العلي/).click()
    await button(page, /^أقساط الطالب/).click()
    await expect(page.getByText(/^المتبقي من أعوام أخرى: 975000/)).toBeVisible()
    await button(page, 'إضافة قسط').click()
    await button(page.getByRole('dialog'), /الصف الثاني/).click()
    await button(page, /^باسل العلي/).click()
    await button(page, 'تسجيل دفعة').click()
    await page.getByRole('textbox', {name: /^المبلغ/}).fill('250000')
    await page.getByRole('dialog').getByRole('button', {name: 'تسجيل دفعة'}).click()
    await expect(page.getByText('سُجّلت الدفعة')).toBeVisible()
  })

  await test.step('last year’s card reads as on the day it was issued', async () => {
    await page.goto('/supervisor/academic-config/terms')
    // Of two terms of the year before.
    const makeCurrent = button(page, /^تعيينه فصلاً حالياً/).nth(3)
    const name = (await makeCurrent.getAttribute('aria-label'))!
    await makeCurrent.click()
    await button(page.getByRole('dialog'), /^تغيير العام فقط/).click()
    await expect(page.getByRole('button', {name})).toBeHidden()
    const shown = await openCard()
    // Its last rows are drawn a moment later.
    await expect.poll(() => shown.innerText()).toBe(card)
  })
})

test('whoever adds a student after the year’s last day is told to begin the new year first', async ({
  page,
  signIn,
  school,
}) => {
  await school.control('moveClock', {seconds: 300 * 86_400})
  await signIn(owner)
  await page.goto('/supervisor/students/create')
  await expect(
    page.getByRole('status').getByText(/^انتهى العام الدراسي .* ابدأ العام الجديد قبل إضافة طلابه/),
  ).toBeVisible()
})
