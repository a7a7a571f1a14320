import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {geolocation} from '#/platform/geolocation'
import type {Position} from '#/platform/geolocation/Geolocation'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

const patience = 12_000

/** The device's place. Asks for permission, and says why the place cannot be had. */
export async function locateMe(page: PageScope): Promise<Position | undefined> {
  const readiness = await geolocation.readiness(true)
  if (readiness === 'serviceDisabled' || readiness === 'unsupported') {
    showAppSnackbar(translate('Location services are turned off on this device.'), 'warning')
    return undefined
  }
  if (readiness === 'permissionDenied') {
    if (await geolocation.isRefusedForGood()) await offerSettings(page, geolocation.openSettings)
    else showAppSnackbar(translate('Location permission was denied.'), 'warning')
    return undefined
  }
  try {
    return await geolocation.current(patience)
  } catch {
    showAppSnackbar(translate("Couldn't get your current location. Try again."), 'error')
    return undefined
  }
}

async function offerSettings(page: PageScope, openSettings: () => void) {
  const isConfirmed = await showConfirmDialog(page, {
    title: translate('Location permission'),
    message: translate('Please enable location permission from the app settings.'),
    confirmLabel: translate('Open settings'),
  })
  if (isConfirmed) openSettings()
}
