import type {Page} from '@playwright/test'

/** Keeps what a page only says, from its next load on: that stands for a moment where no page is searched. */
export async function listenToPage(page: Page): Promise<void> {
  await page.addInitScript(() => {
    const said: (string | null)[] = []
    const {attachShadow} = Element.prototype
    Element.prototype.attachShadow = function (options) {
      const place = attachShadow.call(this, options)
      const hear = (changes: MutationRecord[]) =>
        said.push(...changes.flatMap(({addedNodes}) => [...addedNodes].map(node => node.textContent)))
      new MutationObserver(hear).observe(place, {childList: true, subtree: true})
      return place
    }
    Object.assign(window, {said})
  })
}

/** What it has said so far. */
export const heardOn = (page: Page): Promise<readonly string[]> =>
  page.evaluate(() => (window as unknown as {said: string[]}).said)
