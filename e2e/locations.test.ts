import {routeTable} from '#/shell/routeTable'
import {expect, test} from './test'

test('every location opens a page, or leads on to one, also without what it is usually opened with', async ({
  page,
  signIn,
}) => {
  test.setTimeout(120_000)
  await signIn('0911000001')
  await page.goto('/supervisor/home')
  const heading = page.getByRole('heading').first()
  for (const path of routeTable.keys()) {
    await test.step(path, async () => {
      await page.evaluate(async address => {
        history.pushState(null, '', address)
        dispatchEvent(new PopStateEvent('popstate', {state: null}))
        await new Promise(resolve => requestIdleCallback(resolve))
      }, path)
      await expect(heading).toBeVisible()
    })
  }
})

test('the way back does not lead to a page that led on by itself', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/home')
  await expect(page.getByRole('heading').first()).toBeVisible()
  await page.goto('/supervisor/academic-config/rollover')
  await expect(page).toHaveURL('/supervisor/academic-config/years')
  await page.goBack()
  await expect(page).toHaveURL('/supervisor/home')
})

test('an old link leads home, and back leads on from there', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/downloads')
  await expect(page.getByRole('heading', {name: 'التنزيلات'})).toBeVisible()
  await page.goto('/schools/7/pupils')
  await expect(page).toHaveURL('/supervisor/home')
  await page.goBack()
  await expect(page).toHaveURL('/downloads')
  await expect(page.getByRole('heading').first()).toBeVisible()
})
