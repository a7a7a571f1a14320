import type {Page} from '@playwright/test'

/** The folder and the name of each file that the program keeps in the browser. */
export const listKeptFiles = (page: Page): Promise<string[]> =>
  page.evaluate(
    () =>
      new Promise(resolve => {
        const opening = indexedDB.open('files')
        opening.onsuccess = () => {
          const keys = opening.result.transaction('files').objectStore('files').getAllKeys()
          keys.onsuccess = () => resolve(keys.result.map(String))
          opening.result.close()
        }
      }),
  )
