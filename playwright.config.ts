import {defineConfig} from '@playwright/test'
import {findBrowser} from './e2e/findBrowser'

export default defineConfig({
  testDir: 'e2e',
  testMatch: '*.test.ts',
  globalSetup: './e2e/prepare.ts',
  fullyParallel: true,
  workers: 4,
  timeout: 30_000,
  expect: {timeout: 5_000},
  forbidOnly: Boolean(process.env.CI),
  reporter: [['list']],
  use: {
    viewport: {width: 412, height: 892},
    hasTouch: true,
    locale: 'ar',
    timezoneId: 'Asia/Damascus',
    screenshot: 'only-on-failure',
    launchOptions: findBrowser(),
  },
})
