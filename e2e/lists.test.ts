import {test} from './test'

test.use({viewport: {width: 412, height: 5000}})

test('a window that is higher than a list’s first page is filled without scrolling', async ({
  page,
  signIn,
}) => {
  await signIn('0911000001')
  const lastPage = page.waitForRequest(request => request.postDataJSON()?.variables?.input?.offset === 60)
  await page.goto('/supervisor/galleries')
  await lastPage
})
