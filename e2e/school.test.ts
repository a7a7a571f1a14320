import type {Page} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'
import {drawPicture} from '../school-server/sample/drawPicture'
import {TestClient} from '../school-server/testClient'
import {expect, test} from './test'

const owner = '0911000001'

/** Opens one of the pages of the settings tab, as a supervisor does. */
async function openFromSettings(page: Page, name: string) {
  await page.goto('/supervisor/settings-tab')
  await page.getByRole('button', {name, exact: true}).click()
}

/** Taps a button that asks for a picture, and picks one. */
async function pickPicture(
  page: Page,
  button: string,
  number: number,
  buffer = drawPicture(number, 320, 140),
) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', {name: button}).first().click()
  await (await chooser).setFiles({name: `${number}.png`, mimeType: 'image/png', buffer})
}

test('a changed setting is kept, an emptied one is empty, and no other one moves', async ({
  page,
  school,
  signIn,
}) => {
  const client = await TestClient.signIn(school, owner)
  const settings = async () => (await client.ask(`{schoolSettings {${settingsFields}}}`)).schoolSettings
  // Values that the page itself does not offer.
  await client.ask(
    `mutation {schoolSettingsUpdate(input: {
      timezone: "Asia/Kathmandu", max_unexcused_absence_percent: 12.5, absence_alert_days: 90
    }) {id}}`,
  )
  const before = await settings()

  await signIn(owner)
  await openFromSettings(page, 'إعدادات المدرسة')
  await expect(page.getByRole('button', {name: 'Asia/Kathmandu'})).toBeVisible()
  await page.getByLabel('الهاتف').fill('0119999999')
  await page.getByLabel('البريد الإلكتروني').fill('')
  await pickPicture(page, 'تغيير الشعار', 0, Buffer.from('no picture'))
  await expect(page.getByText('لا يمكن عرض هذه الصورة. اختر صورة أخرى.')).toBeVisible()
  await pickPicture(page, 'تغيير الشعار', 1)
  await page.getByRole('button', {name: 'في أي وقت'}).first().click()
  await page.getByRole('switch', {name: 'السماح بالتعليق على الإعلانات'}).click()
  await page.getByRole('button', {name: 'حفظ', exact: true}).click()
  await expect(page).toHaveURL('/supervisor/settings-tab')

  const after = await settings()
  expect(after).toEqual({
    ...before,
    phone: '0119999999',
    email: '',
    logo_file_id: expect.any(String),
    attendance_open_minutes: null,
    announcement_comments_enabled: false,
  })
  expect(after.logo_file_id).not.toBe(before.logo_file_id)
})

const settingsFields = `name email phone address timezone logo_file_id max_unexcused_absence_percent
  absence_alert_days absence_alert_repeat announcement_comments_enabled parent_student_edit_enabled
  save_to_gallery_enabled photo_high_quality video_high_quality weekend_days attendance_day_from attendance_day_to
  attendance_open_minutes attendance_close_minutes latitude longitude bus_notify_mode`

test('settings that could not be saved are still there to be saved again', async ({page, school, signIn}) => {
  await signIn(owner)
  await openFromSettings(page, 'إعدادات المدرسة')
  await school.control('addFault', {on: 'SchoolSettingsUpdate', times: 1, refuse: 'INTERNAL_SERVER_ERROR'})
  await page.getByLabel('العنوان').fill('حلب')
  await page.getByRole('button', {name: 'حفظ', exact: true}).click()
  await expect(page.getByRole('alert')).toContainText('تعذّر ذلك')
  await expect(page.getByLabel('العنوان')).toHaveValue('حلب')
  await page.getByRole('button', {name: 'حفظ', exact: true}).click()
  await expect(page).toHaveURL('/supervisor/settings-tab')
})

async function staffBanners(school: SchoolServer) {
  const client = await TestClient.signIn(school, owner)
  const list = `{bannerList(input: {audience: STAFF, include_inactive: true}) {items {image_file_id is_active}}}`
  const {bannerList} = await client.ask(list)
  return bannerList.items as readonly {image_file_id: string; is_active: boolean}[]
}

test('a banner is added, moved and hidden', async ({page, school, signIn}) => {
  const [first, second, hidden] = await staffBanners(school)
  await signIn(owner)
  await openFromSettings(page, 'اللافتات')
  await page.getByRole('radio', {name: 'للكادر'}).click()
  await expect(page.getByText('3 من 10')).toBeVisible()
  await pickPicture(page, 'إضافة لافتة', 2)
  await page.getByRole('button', {name: /الموضع 4 من 4/}).press('ArrowUp')
  await expect(page.getByRole('button', {name: /الموضع 3 من 4/})).toBeFocused()
  await page.keyboard.press('ArrowUp')
  await expect(page.getByRole('button', {name: /الموضع 2 من 4/})).toBeFocused()
  // The parents' two banners stand beside these.
  const options = page.getByRole('button', {name: 'خيارات أخرى'})
  await options.nth(2 + 2).click()
  await page.getByRole('menuitem', {name: 'إخفاء'}).click()
  await expect
    .poll(() => staffBanners(school))
    .toEqual([
      first,
      {image_file_id: expect.any(String), is_active: true},
      {...second, is_active: false},
      hidden,
    ])
})

test.describe('where things may move', () => {
  test.use({contextOptions: {reducedMotion: 'no-preference'}})

  test('the staff’s banners turn by themselves on their home', async ({page, school, signIn}) => {
    const [, second, hidden] = await staffBanners(school)
    const picture = (id: string) => page.locator(`img[src*="${id}"]`)
    await signIn(owner)
    await page.goto('/supervisor/home')
    await expect(picture(second!.image_file_id)).toBeInViewport({timeout: 10_000})
    await expect(picture(hidden!.image_file_id)).not.toBeAttached()
  })
})

test.describe('the parents’ home', () => {
  test.use({locale: 'en'})

  test('a module gets another name, picture and place', async ({page, signIn}) => {
    await signIn(owner)
    await openFromSettings(page, 'Parents’ home page')
    await page.getByRole('button', {name: /^Books/}).click()
    // The name that parents read in Arabic stays Arabic, whichever language the supervisor reads.
    await expect(page.getByLabel('Arabic name')).toHaveValue('الكتب')
    await page.getByLabel('Arabic name').press('Enter')
    await expect(page.getByLabel('English name')).toBeFocused()
    await page.keyboard.type('Library')
    await page.getByRole('button', {name: 'Change icon'}).click()
    await pickPicture(page, 'Upload a picture', 3)
    await page.getByRole('button', {name: 'Save', exact: true}).click()
    await expect(page.getByRole('alert')).toHaveText('Saved')

    const books = page.getByRole('button', {name: /^Library/})
    await expect(page.getByRole('progressbar')).toBeHidden()
    const handle = page.getByRole('button', {name: /place 2 of/})
    // Once the sheet is gone, and the row lies still.
    await handle.hover()
    const {x, y, height} = (await handle.boundingBox())!
    await page.mouse.down()
    await page.mouse.move(x, y - height * 2, {steps: 5})
    const saved = page.waitForResponse(answer => /ModuleReorder/.test(answer.request().postData() ?? ''))
    await page.mouse.up()
    await expect(page.getByRole('switch').first()).toHaveAccessibleName('Library')
    await saved
    await page.reload()
    await expect(page.getByRole('switch').first()).toHaveAccessibleName('Library')
    await expect(books.locator('img')).toBeVisible()
  })

  test('a module that cannot be shown says so and stays hidden', async ({page, signIn}) => {
    await signIn(owner)
    await openFromSettings(page, 'Parents’ home page')
    const club = page.getByRole('switch', {name: 'Summer club'})
    await club.click()
    await expect(page.getByRole('alert')).toContainText('This announcement type is inactive')
    await expect(club).not.toBeChecked()
  })
})
