import type {Page, Request} from '@playwright/test'
import {TestClient} from '../school-server/testClient'
import {button} from './button'
import {expect, test} from './test'

const owner = '0911000001'

const field = (page: Page, name: string) => page.getByRole('textbox', {name, exact: true})

/** From the menu of an assessment. */
async function choose(page: Page, of: string, action: string) {
  const options = button(page, new RegExp(`^خيارات أخرى.*${of}`))
  // The changed row may be there before the menu goes.
  await expect(options).toHaveCount(1)
  await options.click()
  await page.getByRole('menuitem', {name: action, exact: true}).click()
}

async function openMathematics(page: Page) {
  // After a reload, the page goes on with its subject.
  await page.goto('about:blank')
  await page.goto('/supervisor/assessments')
  await button(page, 'اختر الشعبة').click()
  await button(page, /الصف الأول/).click()
  await page
    .getByRole('dialog')
    .getByRole('button', {name: /^[أ-ي]( |$)/})
    .first()
    .click()
  await button(page, /الرياضيات/).click()
}

test('a subject’s assessments are set up, made to recur and copied', async ({page, school, signIn}) => {
  await signIn(owner)
  await openMathematics(page)

  let sent: Request
  await test.step('the weights are added up while they are typed, in any digits', async () => {
    await button(page, 'إضافة تقييم').click()
    await field(page, 'اسم التقييم').fill('وظيفة')
    await field(page, 'العلامة العظمى').fill('٢٠')
    await field(page, 'الوزن (%)').fill('٥٠')
    await page.setViewportSize({width: 360, height: 640})
    await expect(page.getByText(/مجموع أوزان المادة بعد الحفظ: .90%/)).toBeInViewport({ratio: 1})
    await page.setViewportSize({width: 412, height: 892})
    await field(page, 'الوزن (%)').fill('60')
    await expect(page.getByText(/مجموع أوزان المادة بعد الحفظ: .100%/)).toBeVisible()
    await expect(page.getByText(/مجموع الأوزان ليس/)).toBeHidden()
    await school.control('addFault', {on: 'AssessmentCreate', times: 1, drop: 'reply'})
    const request = page.waitForRequest(one => one.postData()?.includes('AssessmentCreate') ?? false)
    await expect(button(page.getByRole('dialog'), 'إضافة تقييم')).toBeEnabled()
    await page.keyboard.press('Enter')
    sent = await request
    await expect(page.getByText(/قد يكون التغيير حُفظ/)).toBeVisible()
    // The list behind the form shows this assessment by then, and not yet a colleague's next one.
    await expect(page.getByText('وظيفة', {exact: true})).toHaveCount(1)
  })

  await test.step('after a lost answer its teacher knows it from one that a colleague gave the same name', async () => {
    const colleague = await TestClient.signIn(school, '0911000002')
    const {input} = sent.postDataJSON().variables
    const {assessmentCreate: other} = await colleague.ask(
      'mutation ($input: AssessmentCreateInput!) {assessmentCreate(input: $input) {id}}',
      {input: {...input, max_score: 50, weight_percent: 0}},
    )
    await page.getByRole('dialog').getByRole('button', {name: 'إضافة تقييم'}).click()
    const question = page.getByRole('dialog', {name: 'هل هو أحد هذه؟'})
    await expect(button(question, /^وظيفة/)).toHaveCount(2)
    await button(question, /^وظيفة.*العظمى: 20/).click()
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(page.getByText('وظيفة')).toHaveCount(1)
    // The colleague's is still there: they alone may think better of it.
    await colleague.ask('mutation ($id: ID!) {assessmentDelete(id: $id) {id}}', {id: other.id})
  })

  await test.step('it recurs from now on, until it is paused', async () => {
    await choose(page, 'وظيفة', 'تحويل إلى تقييم متكرر')
    await field(page, 'عدد الطلاب في كل جلسة').fill('٣')
    await school.control('addFault', {on: 'AssessmentSeriesConvert', times: 1, drop: 'reply'})
    await button(page, 'حفظ').click()
    await button(page, 'تأكيد').click()
    await expect(page.getByText(/قد يكون التغيير حُفظ/)).toBeVisible()
    await button(page, 'حفظ').click()
    await button(page.getByRole('dialog', {name: 'هل هو أحد هذه؟'}), /^وظيفة/).click()
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(page.getByText('3 طلاب في الجلسة')).toBeVisible()
    await choose(page, 'وظيفة', 'إيقاف مؤقت')
    await expect(page.getByRole('dialog')).toContainText('لكل الشُّعب')
    await button(page.getByRole('dialog'), 'إيقاف مؤقت').click()
    await expect(page.getByText('متوقف')).toBeVisible()
  })

  await test.step('what was copied once is not copied twice', async () => {
    for (const outcome of ['نُسخ', 'لم يُنسخ شيء']) {
      await choose(page, 'وظيفة', 'نسخ إلى مواد أو فصول أخرى')
      await button(page, /المادة نفسها · الفصل الأول/).click()
      await button(page, 'نسخ').click()
      await expect(page.getByText(outcome, {exact: true})).toBeVisible()
      await button(page, 'تم').click()
    }
  })
})

test('an assessment is added to the term that is shown', async ({page, signIn}) => {
  await signIn(owner)
  await openMathematics(page)
  const first = page.getByRole('radio', {name: 'الفصل الأول'})
  const form = page.getByRole('dialog')
  await first.click()
  await button(page, 'إضافة تقييم').click()
  await expect(form.getByText('الفصل الأول')).toBeVisible()
  await field(page, 'اسم التقييم').fill('اختبار سريع')
  // The types of assessment are there.
  await expect(button(form, 'إضافة تقييم')).toBeEnabled()
  await page.keyboard.press('Enter')
  await expect(form).toBeHidden()
  await expect(first).toBeChecked()
  await expect(page.getByText('اختبار سريع')).toBeVisible()
})

test('the levels of a scale keep the order they are given', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/descriptive-scales')
  await button(page, 'إضافة سلّم تقدير').click()
  await field(page, 'اسم سلّم التقدير').fill('سلوك')
  await page.keyboard.press('Enter')
  await button(page, /^سلوك/).click()
  for (const [label, score] of [
    ['جيد', ''],
    ['ممتاز', '٩٥٫٥'],
  ]) {
    await button(page, 'إضافة مستوى').click()
    await field(page, 'اسم المستوى').fill(label!)
    await field(page, 'العلامة المقابلة').fill(score!)
    await page.keyboard.press('Enter')
    await expect(page.getByRole('dialog')).toBeHidden()
  }
  await expect(page.getByText('95.5')).toBeVisible()
  const handles = button(page, /^تغيير الترتيب/)
  await expect(handles).toHaveCount(2)
  await handles.last().focus()
  await page.keyboard.press('ArrowUp')
  await expect(handles.first()).toHaveAccessibleName(/ممتاز/)
  await button(page, 'رجوع').click()
  await button(page, /^سلوك/).click()
  await expect(handles.first()).toHaveAccessibleName(/ممتاز/)
})
