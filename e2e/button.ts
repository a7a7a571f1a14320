import type {Locator, Page} from '@playwright/test'

/** A button by its whole name, or by a pattern that the name fits. */
export const button = (within: Page | Locator, name: string | RegExp): Locator =>
  within.getByRole('button', {name, exact: true})
