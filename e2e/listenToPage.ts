import type {Page} from '@playwright/test'

/** Collects the texts for screen readers, which no search finds, from the page's next load on. */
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

/** The texts for screen readers so far. */
export const heardOn = (page: Page): Promise<readonly string[]> =>
  page.evaluate(() => (window as unknown as {said: string[]}).said)
