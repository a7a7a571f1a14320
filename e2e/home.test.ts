import {TestClient} from '../school-server/testClient'
import {hold} from './hold'
import {expect, test} from './test'

const owner = '0911000001'
const teacher = '0911000003'
const driver = '0911000004'
const limited = '0911000011'

for (const {who, phone, home, tabs, shown, missing} of [
  {
    who: 'the owner',
    phone: owner,
    home: '/supervisor/home',
    tabs: ['الرئيسية', 'التقويم', 'التواصل', 'الخدمات'],
    shown: /^الكادر: \d+$/,
    missing: /برنامج اليوم/,
  },
  {
    who: 'a supervisor with few rights',
    phone: limited,
    home: '/supervisor/home',
    tabs: ['الرئيسية', 'التواصل', 'الخدمات'],
    shown: /^الطلاب: \d+$/,
    missing: /الكادر|أقساط|إضافة/,
  },
  {
    who: 'a teacher',
    phone: teacher,
    home: '/teacher/home',
    tabs: ['الرئيسية', 'التقويم', 'التواصل', 'الخدمات'],
    shown: /^تسجيل الحضور$/,
    missing: /أقساط/,
  },
  {
    who: 'a driver',
    phone: driver,
    home: '/supervisor/bus-tab',
    tabs: ['النقل', 'الخدمات'],
    shown: /^الإشعارات/,
    missing: /الطلاب/,
  },
]) {
  test(`${who} finds their own home`, async ({page, signIn}) => {
    await signIn(phone)
    await page.goto('/')
    await expect(page).toHaveURL(home)
    await expect(page.getByRole('button', {name: shown})).toBeVisible()
    await expect(page.getByRole('tab')).toHaveText(tabs.map(name => new RegExp(name)))
    await expect(page.getByRole('button', {name: missing})).toHaveCount(0)
  })
}

test('who adds somebody and goes home at once finds them counted as soon as they are there', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/home')
  const button = (name: string | RegExp) => page.getByRole('button', {name, exact: true})
  const staff = button(/^الكادر: \d+$/)
  const before = Number((await staff.getAttribute('aria-label'))!.split(': ')[1])
  await button('إضافة إلى الكادر').click()
  await page.getByRole('radio', {name: 'معلّم'}).click()
  await page.getByLabel('الاسم', {exact: true}).fill('نور')
  await page.getByLabel('الكنية', {exact: true}).fill('العلي')
  await page.getByLabel('رقم الهاتف').fill('0933112244')
  const add = await hold(page, 'SchoolUserCreate')
  await button('حفظ').click()
  await page.goBack()
  add()
  await expect(button(`الكادر: ${before + 1}`)).toBeVisible()
})

test('what others do shows by itself: badges at once, figures when the home is shown again', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/')
  const sections = page.getByRole('button', {name: /^الشُّعب: \d/})
  const before = Number((await sections.getAttribute('aria-label'))!.match(/\d+/)![0])
  // Until the home knows which requests wait, the card below has the same name as the button above.
  await expect(page.getByText('بانتظار موافقتك')).toBeVisible()
  await expect(page.getByRole('button', {name: 'الإعلانات', exact: true})).toBeVisible()
  await school.control('commentAsParent')
  await expect(page.getByRole('button', {name: 'الإعلانات (1)'})).toBeVisible()

  const other = await TestClient.signIn(school, '0911000002')
  const {gradeList, academicYearList} = await other.ask(
    `query ($input: GradeListInput!, $years: AcademicYearListInput!) {
      gradeList(input: $input) {items {id}}
      academicYearList(input: $years) {items {id is_current}}
    }`,
    {input: {}, years: {}},
  )
  const year = academicYearList.items.find(({is_current}: {is_current: boolean}) => is_current)
  await other.ask('mutation ($input: SectionCreateInput!) {sectionCreate(input: $input) {id}}', {
    input: {name: 'جديدة', grade_id: gradeList.items[0].id, academic_year_id: year.id},
  })
  await page.getByRole('tab', {name: 'الخدمات'}).click()
  await page.getByRole('tab', {name: 'الرئيسية'}).click()
  await expect(sections).toHaveAccessibleName(`الشُّعب: ${before + 1}`)
})

test('language and theme are chosen in the side menu, and stay', async ({page, signIn}) => {
  await signIn(teacher)
  await page.goto('/')
  await page.getByRole('button', {name: 'القائمة', exact: true}).click()
  await page.getByRole('button', {name: /^اللغة/}).click()
  await page.getByRole('radio', {name: /English/}).click()
  await expect(page.locator('html')).toHaveAttribute('dir', 'ltr')
  await page.getByRole('button', {name: /^Theme/}).click()
  await page.getByRole('radio', {name: /^Dark Mode/}).click()
  await page.reload()
  await expect(page.getByRole('heading', {name: 'Today Schedule'})).toBeVisible()
  await expect(page.locator('html')).toHaveCSS('color-scheme', 'dark')
})

test('the side menu leads to the pages of the school’s website', async ({page, signIn, context}) => {
  await signIn(teacher)
  await page.goto('/')
  await page.getByRole('button', {name: 'القائمة', exact: true}).click()
  const opening = context.waitForEvent('page')
  await page.getByRole('button', {name: 'سياسة الخصوصية'}).click()
  await expect((await opening).getByText('سياسة الخصوصية')).toBeVisible()
})

test('who has lost the network can still sign out', async ({page, signIn, context}) => {
  await signIn(teacher)
  const hasMenu = page.waitForResponse(/DrawerWidget/)
  await page.goto('/')
  await hasMenu
  await context.setOffline(true)
  await page.getByRole('button', {name: 'القائمة', exact: true}).click()
  await page.getByRole('button', {name: 'تسجيل الخروج'}).click()
  await expect(page).toHaveURL('/login')
})

test('a driver, who has no home, finds the menu in the settings', async ({page, signIn}) => {
  await signIn(driver)
  await page.goto('/supervisor/settings-tab')
  await page.getByRole('button', {name: /أبو خالد الحمصي.*القائمة/}).click()
  await expect(page.getByRole('button', {name: 'تسجيل الخروج'})).toBeVisible()
})

test('a tile asks for what it needs, and leads on', async ({page, signIn}) => {
  await signIn(teacher)
  await page.goto('/teacher/settings-tab')
  await page.getByRole('button', {name: 'إدخال العلامات'}).click()
  await page.getByRole('button', {name: /^الصف/}).first().click()
  await page
    .getByRole('button', {name: /^[أ-ي]$/})
    .first()
    .click()
  await expect(page).toHaveURL('/supervisor/grade-entry')
  await page.goBack()
  await expect(page).toHaveURL('/teacher/settings-tab')
})

test('a home whose figures cannot be had says so, and tries again', async ({page, school, signIn}) => {
  await signIn(owner)
  await school.control('addFault', {on: 'StudentList', times: 2, status: 503})
  await page.goto('/')
  await page.getByRole('alert').getByRole('button', {name: 'إعادة المحاولة'}).click()
  await expect(page.getByRole('button', {name: /^الطلاب: \d+$/})).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('a page that was opened by its address leads home', async ({page, signIn}) => {
  await signIn(teacher)
  await page.goto('/profile')
  await expect(page.getByText('teacher@school.example')).toBeVisible()
  await page.getByRole('button', {name: 'رجوع'}).click()
  await expect(page).toHaveURL('/teacher/home')
})

for (const locale of ['ar', 'en']) {
  test.describe(`on a small phone (${locale})`, () => {
    test.use({locale, viewport: {width: 360, height: 640}})

    test('every figure and every name has room', async ({page, signIn}) => {
      await signIn(owner)
      for (const [path, tiles] of [
        ['/supervisor/home', 12],
        ['/supervisor/settings-tab', 44],
      ] as const) {
        await page.goto(path)
        const texts = page.locator('[role=button] [dir], [role=tab] [dir]')
        await expect.poll(() => texts.count()).toBeGreaterThan(tiles)
        const cut = await texts.evaluateAll(all =>
          all
            .filter(one => one.scrollWidth > one.clientWidth || one.scrollHeight > one.clientHeight + 4)
            .map(one => one.textContent),
        )
        expect(cut).toEqual([])
      }
    })
  })
}

test('the home does not move down when the banners arrive', async ({page, school, signIn}) => {
  const attendance = page.getByRole('button', {name: 'تسجيل الحضور'})
  const place = async () => {
    // The new comment makes its card a little higher.
    await expect(page.getByText('إعلان فيه تعليقات جديدة', {exact: true})).toBeVisible()
    return (await attendance.boundingBox())?.y
  }
  await signIn(teacher)
  // A new device does not know yet how high the banners are: the cards below come with them.
  await school.control('addFault', {on: 'BannerList', times: 1, delayMs: 300})
  await page.goto('/teacher/home')
  await expect(attendance).toBeVisible()
  const first = await attendance.boundingBox()
  await expect(page.getByRole('main').locator('img[src*="file"]').first()).toBeVisible()
  const usual = await place()
  expect(usual! - first!.y).toBeLessThan(60)

  await school.control('addFault', {on: 'BannerList', delayMs: 8000})
  await page.reload()
  await expect.poll(place).toBe(usual)

  // Banners that come too late wait until the home is opened again.
  await page.evaluate(() => {
    for (const key of Object.keys(localStorage))
      if (key.includes('home_banners')) localStorage.removeItem(key)
  })
  await page.reload()
  const withoutBanners = await place()
  expect(withoutBanners).toBeLessThan(usual! - 60)
  await expect(page.getByRole('main').locator('img[src*="file"]').first()).toBeAttached()
  expect(await place()).toBe(withoutBanners)
  await page.getByRole('tab', {name: 'التقويم'}).click()
  await page.getByRole('tab', {name: 'الرئيسية'}).click()
  await expect.poll(place).toBe(usual)
})

test('a picture that could not be had comes with the next network', async ({
  page,
  school,
  signIn,
  context,
}) => {
  const client = await TestClient.signIn(school, owner)
  const {logo_file_id} = (await client.ask('{schoolSettings {logo_file_id}}')).schoolSettings
  await signIn(owner)
  await school.control('addFault', {on: 'GET /files/url', status: 500})
  const refused = page.waitForResponse(response => response.url().endsWith(`/${logo_file_id}/url`))
  await page.goto('/supervisor/home')
  await refused
  await school.control('clearFaults')
  const logo = page.getByRole('banner').locator(`img[src*="${logo_file_id}"]`)
  await expect(async () => {
    await context.setOffline(true)
    await context.setOffline(false)
    await expect(logo).toBeVisible({timeout: 1000})
  }).toPass()
})

test('a button whose picture turns out to be lost while it is pressed does what it says', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  let lose = () => {}
  const lost = new Promise<void>(resolve => {
    lose = resolve
  })
  await page.route(/\/storage\//, async route => {
    await lost
    await route.abort()
  })
  await page.goto('/supervisor/home')
  const menu = page.getByRole('button', {name: 'القائمة', exact: true})
  await expect(menu.locator('img')).toBeAttached()
  await menu.hover()
  await page.mouse.down()
  lose()
  await expect(menu.locator('img')).toHaveCount(0)
  await page.mouse.up()
  await expect(page.getByRole('navigation', {name: 'القائمة'})).toBeVisible()
})

test('the side menu goes when a link leads to another tab', async ({page, signIn}) => {
  await signIn(teacher)
  await page.goto('/teacher/home')
  await page.getByRole('tab', {name: 'التقويم'}).click()
  await page.getByRole('tab', {name: 'الخدمات'}).click()
  await page.goBack()
  await page.getByRole('button', {name: 'القائمة', exact: true}).click()
  await expect(page.getByRole('navigation', {name: 'القائمة'})).toBeVisible()
  await page.goForward()
  await expect(page).toHaveURL('/teacher/settings-tab')
  await expect(page.getByRole('navigation', {name: 'القائمة'})).toBeHidden()
})
