import type {Page} from '@playwright/test'

/** Keeps requests that name this operation on their way until the returned function is called, however long that is. */
export async function hold(page: Page, operation: string, path = 'graphql'): Promise<() => void> {
  let goOn = () => {}
  const isFree = new Promise<void>(resolve => {
    goOn = resolve
  })
  await page.route(`**/${path}`, async route => {
    if ((route.request().postData() ?? '').includes(operation)) await isFree
    await route.fallback()
  })
  return goOn
}
