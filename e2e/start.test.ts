import type {Page} from '@playwright/test'
import {connect} from './connect'
import {signIn} from './signIn'
import {expect, test} from './test'

test('the language changes in place, keeps what was typed, and is remembered', async ({page}) => {
  await page.goto('/')
  await page.getByLabel('رقم الهاتف').fill('0911')
  await page.getByRole('button', {name: 'English'}).click()
  await expect(page.getByLabel('Phone number')).toHaveValue('0911')
  await expect(page.locator('html')).toHaveAttribute('dir', 'ltr')
  await page.reload()
  await expect(page.getByLabel('Phone number')).toBeVisible()
})

for (const [missing, file] of [
  ['its main file', 'main'],
  ['its first texts', 'ar.first'],
]) {
  test(`without ${missing} the program says so, and Retry opens what was asked for`, async ({
    context,
    school,
  }) => {
    const page = await context.newPage()
    await connect(page, school)
    await signIn(page, school, '0911000001')
    let isMissing = true
    await page.route(`**/${file}-*.js`, route =>
      isMissing ? route.fulfill({status: 404}) : route.continue(),
    )
    await page.goto('/supervisor/excuses')
    isMissing = false
    await page.getByRole('button', {name: 'إعادة المحاولة'}).click()
    await expect(page.getByRole('main')).toBeVisible()
    await expect(page).toHaveURL('/supervisor/excuses')
  })
}

test('a browser that may keep nothing says that the program cannot start', async ({context}) => {
  const page = await context.newPage()
  await page.addInitScript(() => {
    for (const store of ['localStorage', 'sessionStorage'])
      Object.defineProperty(globalThis, store, {
        get() {
          throw new DOMException('', 'SecurityError')
        },
      })
  })
  await page.goto('/')
  await expect(page.getByRole('button', {name: 'إعادة المحاولة'})).toBeVisible()
})

/** Keeps a part of the program from coming; returns how to let it come. */
async function withhold(page: Page, part: string) {
  let isMissing = true
  await page.route(`**/${part}-*.js`, route => (isMissing ? route.abort() : route.continue()))
  return () => {
    isMissing = false
  }
}

for (const [missing, file, again] of [
  ['the way to the school', 'beginSession', 'إرسال الرمز'],
  ['what floats', 'FloatingHost', 'إعادة المحاولة'],
] as const) {
  test(`who signs in while ${missing} cannot be fetched is told so, and goes on later`, async ({
    context,
    school,
  }) => {
    const page = await context.newPage()
    await connect(page, school)
    const bring = await withhold(page, file)
    await page.goto('/')
    await page.getByLabel('رقم الهاتف').fill('0911000003')
    await page.getByRole('button', {name: 'إرسال الرمز'}).click()
    await expect(page.getByText('تحقّق من اتصالك بالإنترنت')).toBeVisible()
    bring()
    await page.getByRole('button', {name: again, exact: true}).click()
    await page.getByLabel('أدخل الرمز').pressSequentially('123456')
    await expect(page).toHaveURL('/teacher/home')
  })
}

test('what floats is fetched again for the first message, when the start had no luck with it', async ({
  context,
  school,
}) => {
  const page = await context.newPage()
  await connect(page, school)
  const bring = await withhold(page, 'FloatingHost')
  // After a failure the program asks whether there is a newer one.
  const hasFailed = page.waitForResponse(
    answer => answer.request().resourceType() === 'fetch' && new URL(answer.url()).pathname === '/',
  )
  await page.goto('/login-password')
  await (await hasFailed).finished()
  bring()
  await page.getByTestId('login-email').fill('0911000003')
  await page.getByTestId('login-password').fill('wrong')
  await page.getByRole('button', {name: 'تسجيل الدخول', exact: true}).click()
  await expect(page.getByText('لا يوجد حساب بهذه البيانات')).toBeVisible()
})

test('a start whose parts an update has just taken away begins anew', async ({context, school}) => {
  const page = await context.newPage()
  await connect(page, school)
  await signIn(page, school, '0911000003')
  let isOld = true
  await page.route('**/beginSession-*.js', route => (isOld ? route.fulfill({status: 404}) : route.continue()))
  await page.route(
    url => url.pathname === '/',
    route => {
      isOld = false
      return route.fulfill({body: 'the new program'})
    },
  )
  await page.goto('/teacher/calendar')
  await expect(page.getByRole('main')).toBeVisible()
  await expect(page).toHaveURL('/teacher/calendar')
})

test('a window that an update has overtaken fetches the new program by itself', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.route(
    url => url.pathname === '/',
    route => route.fulfill({body: 'the new program'}),
  )
  // Each start asks once which version is needed.
  const starts: string[] = []
  page.on('request', request => request.postData()?.includes('AppVersionCheck') && starts.push(page.url()))
  await school.control('setMinimumVersion', {version: '99.0'})
  await page.goto('/supervisor/home', {waitUntil: 'commit'})
  await expect.poll(() => starts).toHaveLength(2)
  // A cache on the way has given back the old program: the page does not load again and again.
  await page.getByRole('button', {name: 'تحديث التطبيق'}).click()
  await expect.poll(() => starts).toHaveLength(3)
})
