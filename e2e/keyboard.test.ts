import type {Page} from '@playwright/test'
import {demoPassword} from '../school-server/sample/demoAccounts'
import {button} from './button'
import {letPass} from './letPass'
import {heardOn, listenToPage} from './listenToPage'
import {tabTo} from './tabTo'
import {expect, test} from './test'

// Nothing here is clicked, tapped or filled in.
test.use({hasTouch: false})

const dialog = (page: Page, name: string) => page.getByRole('dialog', {name, exact: true})

async function pressOn(page: Page, name: string | RegExp) {
  await tabTo(button(page, name))
  await page.keyboard.press('Enter')
}

test.describe('in English', () => {
  test.use({locale: 'en'})

  test('a teacher signs in and takes the attendance of a class', async ({page}) => {
    await page.goto('/login-password')
    await tabTo(page.getByRole('textbox', {name: 'Email or phone number'}))
    await page.keyboard.type('0911000003')
    await page.keyboard.press('Enter')
    await page.keyboard.press('Enter')
    const password = page.getByRole('textbox', {name: 'Password'})
    await expect(password).toHaveAccessibleDescription('Please enter Password')
    await expect(password).toBeFocused()
    await page.keyboard.type(demoPassword)
    await page.keyboard.press('Enter')
    await expect(page.getByRole('tab', {name: 'Home'})).toBeVisible()

    await page.goto('/supervisor/attendance/batch')
    await pressOn(page, 'Select section')
    await expect(dialog(page, 'Select grade')).toBeFocused()
    await pressOn(page, /الصف الأول/)
    await expect(dialog(page, 'الصف الأول')).toBeFocused()
    await pressOn(page, /^ج/)
    await expect(button(page, 'الصف الأول - ج')).toBeFocused()

    const students = page.getByRole('main').getByRole('radiogroup')
    await expect(students.nth(22)).toBeVisible()
    const letter = (place: number, name: string) => students.nth(place).getByRole('radio', {name})
    await tabTo(letter(0, 'Present'))
    await page.keyboard.press('Tab')
    await expect(letter(1, 'Present')).toBeFocused()
    await page.keyboard.press('ArrowLeft')
    await expect(letter(1, 'Absent')).toBeChecked()
    await page.keyboard.press('Shift+Tab')
    await page.keyboard.press('Tab')
    await expect(letter(1, 'Absent')).toBeFocused()

    await pressOn(page, 'Submit Attendance')
    await expect(dialog(page, 'Submit Attendance')).toHaveAccessibleDescription(/^Are you sure/)
    await pressOn(page, 'Submit')
    await expect(button(page, 'Nothing to submit')).toBeFocused()
  })

  test('a payment is recorded and taken back, and one is never sent to the page’s beginning', async ({
    page,
    signIn,
  }) => {
    await signIn('0911000001')
    await page.goto('/supervisor/tuition-plans')
    await pressOn(page, /باسل العلي/)
    await pressOn(page, 'Add payment')
    await expect(page.getByRole('textbox', {name: /^Amount/})).toBeFocused()
    await page.keyboard.type('1000')
    await pressOn(page, 'Record Payment')
    await expect(button(page, 'Add payment')).toBeFocused()
    await pressOn(page, /Cash.*\b1000 SYP/)
    await pressOn(page, 'Delete Payment')
    await expect(dialog(page, 'Confirm Delete')).toHaveAccessibleDescription(/SYP.*delete this payment/)
    await pressOn(page, 'Delete')
    await expect(button(page, /Cash.*\b1000 SYP/)).toHaveCount(0)
    await expect(page.getByRole('main').getByRole('button').and(page.locator(':focus'))).toBeVisible()
  })

  test('a question over a sheet keeps the keyboard, and gives it back to the sheet', async ({
    page,
    signIn,
  }) => {
    await signIn('0911000001')
    await page.goto('/supervisor/contact')
    await pressOn(page, /تغيير موقف الحافلة/)
    await pressOn(page, 'Staff on this ticket')
    await pressOn(page, /^Remove: /)
    const question = dialog(page, 'Remove')
    await expect(question).toBeFocused()
    await page.keyboard.press('Shift+Tab')
    await expect(question.getByRole('button').last()).toBeFocused()
    await page.keyboard.press('Enter')
    await expect(button(page, /^Remove: /)).toHaveCount(0)
    await page.keyboard.press('Tab')
    await expect(dialog(page, 'Staff on this ticket').locator(':focus')).toBeVisible()
  })
})

test('whoever asks parents for their vote is led to what is missing', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/notifications/create')
  await pressOn(page, 'عام')
  await pressOn(page, 'استطلاع')
  await expect(button(page, 'استطلاع')).toBeFocused()
  await pressOn(page, 'صف أو شعبة')
  await expect(dialog(page, 'اختر الصف')).toBeFocused()
  await pressOn(page, /الصف الأول/)
  await expect(dialog(page, 'اختر الشعبة')).toBeFocused()
  await pressOn(page, /^أ/)
  await expect(button(page, /^الصف الأول — أ/).first()).toBeFocused()

  await pressOn(page, 'إرسال الإعلان')
  await expect(page.getByRole('textbox', {name: 'العنوان'})).toBeFocused()
  await page.keyboard.type('أي يوم يناسبكم؟')
  await pressOn(page, 'إرسال الإعلان')
  await expect(page.getByRole('textbox', {name: 'خيار 1'})).toBeFocused()
  await page.keyboard.type('الاثنين')
  await page.keyboard.press('Enter')
  await page.keyboard.type('الثلاثاء')
  await expect(page.getByRole('textbox', {name: 'خيار 2'})).toHaveValue('الثلاثاء')
  await pressOn(page, 'إضافة خيار')
  await expect(page.getByRole('textbox', {name: 'خيار 3'})).toBeFocused()
  await page.keyboard.type('الأربعاء')
  const later = page.getByRole('switch', {name: 'إرسال لاحقاً'})
  await tabTo(later)
  await page.keyboard.press('Space')
  await expect(later).toBeChecked()
  await page.keyboard.press('Space')
  await pressOn(page, 'إرسال الإعلان')
  await expect(page.getByText('أُرسل الإعلان')).toBeVisible()
})

test('whoever puts a child on a bus hears so, and puts no other one there', async ({page, signIn}) => {
  await listenToPage(page)
  await signIn('0911000001')
  await page.goto('/supervisor/buses')
  await pressOn(page, 'خيارات أخرى: كفرسوسة')
  await tabTo(page.getByRole('menuitem', {name: 'الطلاب والطاقم'}))
  await page.keyboard.press('Enter')
  const count = async () =>
    Number((await page.getByRole('heading', {name: /^الطلاب \(/}).textContent())!.match(/\d+/))
  const before = await count()
  await pressOn(page, 'إضافة طلاب')
  const child = dialog(page, 'إضافة طلاب')
    .getByRole('button', {name: /بلا رحلة.*إضافة$/})
    .first()
  await tabTo(child)
  // The second press comes as soon as another child stands there.
  await page.evaluate(() => {
    const focused = () => document.activeElement as HTMLElement
    const first = focused().textContent
    const watch = new MutationObserver(() => {
      if (!focused().matches('[role=button]') || focused().textContent === first) return
      watch.disconnect()
      focused().click()
    })
    watch.observe(document.body, {subtree: true, childList: true, characterData: true, attributes: true})
  })
  const sent: unknown[] = []
  page.on('request', one => one.postData()?.includes('BusTemplateStudentAssign') && sent.push(one))
  await page.keyboard.down('Enter')
  await expect.poll(() => heardOn(page)).toContainEqual(expect.stringMatching(/^تمت إضافة/))
  // The key is still held down when the next one could be meant.
  for (let times = 0; times < 3; times++) {
    await letPass(page, 400)
    await page.keyboard.down('Enter')
  }
  await page.keyboard.up('Enter')
  await page.keyboard.press('Escape')
  expect(sent).toHaveLength(1)
  await expect.poll(count).toBe(before + 1)
})

test('a child gets on a bus later, and one sees where its row goes', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/buses')
  await pressOn(page, 'خيارات أخرى: كفرسوسة')
  await tabTo(page.getByRole('menuitem', {name: 'ترتيب طلاب الذهاب'}))
  await page.keyboard.press('Enter')
  await tabTo(button(page, /^تغيير الترتيب، الموضع 2 /))
  for (let place = 3; place <= 12; place++) {
    await page.keyboard.press('ArrowDown')
    await expect(button(page, new RegExp(`^تغيير الترتيب، الموضع ${place} `))).toBeFocused()
  }
  await expect(page.locator(':focus')).toBeInViewport({ratio: 1})
  await pressOn(page, 'حفظ')
  await expect(page.getByText('حُفظ الترتيب')).toBeVisible()
})

test('whoever scrolls on from a row goes on scrolling by keys', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/students')
  await tabTo(button(page, /باسل العلي/))
  await page.mouse.move(200, 500)
  await expect(async () => {
    await page.mouse.wheel(0, 1000)
    await expect(button(page, /باسل العلي/)).toHaveCount(0, {timeout: 100})
  }).toPass()
  const list = page.locator(':focus')
  await expect(list).toHaveCount(1)
  const place = () => list.evaluate(element => element.scrollTop)
  const before = await place()
  await page.keyboard.press('PageDown')
  await expect.poll(place).toBeGreaterThan(before)
})
