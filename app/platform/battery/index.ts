import {requireOptionalNativeModule} from 'expo'
import {applicationId} from 'expo-application'

interface Phone {
  mayRunInBackground: () => boolean
}

/** Whether the phone lets the program run on while it is out of sight. A phone that cannot say is taken to do so. */
export async function isBatteryExemptionGranted(): Promise<boolean> {
  try {
    return requireOptionalNativeModule<Phone>('Phone')?.mayRunInBackground() ?? true
  } catch {
    return true
  }
}

/** Has the phone ask its user; resolves with whether they agreed. */
export async function requestBatteryExemption(): Promise<boolean> {
  try {
    const {startActivityAsync} = await import('expo-intent-launcher')
    await startActivityAsync('android.settings.REQUEST_IGNORE_BATTERY_OPTIMIZATIONS', {
      data: `package:${applicationId}`,
    })
    return await isBatteryExemptionGranted()
  } catch {
    return false
  }
}
