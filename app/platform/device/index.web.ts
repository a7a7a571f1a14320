import type {DeviceInformation} from '#/platform/device/DeviceInformation'
import {expo} from '../../../app.json'

const browsers = ['Edg', 'OPR', 'Firefox', 'Chrome', 'Safari']

export const device: DeviceInformation = {
  name: browsers.find(browser => navigator.userAgent.includes(browser)) ?? 'Browser',
  type: 'WEB',
  version: expo.version,
  build: undefined,
  get languages() {
    return navigator.languages
  },
}
