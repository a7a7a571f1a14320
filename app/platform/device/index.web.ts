import type {DeviceInformation} from '#/platform/device/DeviceInformation'
import {version} from '#/version.json'

const browsers = ['Edg', 'OPR', 'Firefox', 'Chrome', 'Safari']

export const device: DeviceInformation = {
  name: browsers.find(browser => navigator.userAgent.includes(browser)) ?? 'Browser',
  type: 'WEB',
  version,
  build: undefined,
  get languages() {
    return navigator.languages
  },
}
