import {Linking} from 'react-native'

const allowed = /^(https?|tel|mailto|market|itms-apps):/i

/** Opens an address outside the program. Refuses addresses that could run code or reach into the device. */
export async function openLink(address: string): Promise<void> {
  if (!allowed.test(address.trim())) throw new Error(`Not an address to open: ${address}`)
  await Linking.openURL(address.trim())
}
