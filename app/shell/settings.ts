import {device} from '#/platform/device'

declare global {
  /** A browser's page may set these before the program loads, so that one build serves every school service. */
  var SCHOOL_SETTINGS: {readonly apiUrl?: string; readonly crashReportsUrl?: string} | undefined
}

const page = globalThis.SCHOOL_SETTINGS

/** An Android emulator reaches the machine that it runs on by this address. */
const ownMachine = device.type === 'ANDROID' ? '10.0.2.2' : 'localhost'

/** The settings of an installation. Without any of them the program runs against a school on one's own machine. */
export const settings = {
  /** The school service's address, without a slash at its end. */
  apiUrl: (page?.apiUrl ?? process.env.EXPO_PUBLIC_API_URL ?? `http://${ownMachine}:4310`).replace(
    /\/+$/,
    '',
  ),
  /** Where crash reports go; without it nothing is reported. */
  crashReportsUrl: page?.crashReportsUrl ?? process.env.EXPO_PUBLIC_CRASH_REPORTS_URL,
  /** The site with the pages on privacy and terms of use, in English under /en; without it the school service has them. */
  websiteUrl: process.env.EXPO_PUBLIC_WEBSITE_URL,
  supportEmail: process.env.EXPO_PUBLIC_SUPPORT_EMAIL ?? 'support@school.example',
}
