import {defineConfig} from '@playwright/test'
import {findBrowser} from './e2e/findBrowser'

export default defineConfig({
  testDir: 'e2e',
  testMatch: '*.test.ts',
  globalSetup: './e2e/prepare.ts',
  fullyParallel: true,
  // Fewer than most machines could run: what the tests measure is how the program behaves, not how busy the machine is.
  workers: 2,
  // Generous, for machines that have other things to do: a passing test does not wait for them.
  timeout: 60_000,
  expect: {timeout: 15_000},
  forbidOnly: Boolean(process.env.CI),
  reporter: [['list']],
  use: {
    viewport: {width: 412, height: 892},
    hasTouch: true,
    locale: 'ar',
    timezoneId: 'Asia/Damascus',
    // What fades out still has its fields and buttons. Where motion is what is tried, a test asks for it.
    contextOptions: {reducedMotion: 'reduce'},
    screenshot: 'only-on-failure',
    launchOptions: findBrowser(),
  },
})
