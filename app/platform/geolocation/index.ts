import {
  Accuracy,
  getCurrentPositionAsync,
  getForegroundPermissionsAsync,
  hasServicesEnabledAsync,
  requestForegroundPermissionsAsync,
  watchPositionAsync,
} from 'expo-location'
import {Linking} from 'react-native'
import type {Geolocation, Position} from '#/platform/geolocation/Geolocation'
import {positionOf} from '#/platform/geolocation/positionOf'
import {followSatellites, needsSatellites} from '#/platform/geolocation/satellites'
import {share} from '#/platform/geolocation/sharingTask'

/**
 * Without this option, Android phones that may not use networks to find the place would ask their user each time, and
 * tell nothing after a no. They find it without networks.
 */
const options = {accuracy: Accuracy.High, mayShowUserSettingsDialog: false}

export const geolocation: Geolocation = {
  async readiness(mayAsk) {
    if (!(await hasServicesEnabledAsync())) return 'serviceDisabled'
    let permission = await getForegroundPermissionsAsync()
    if (!permission.granted && permission.canAskAgain && mayAsk) {
      permission = await requestForegroundPermissionsAsync()
    }
    if (!permission.granted) return 'permissionDenied'
    const isRough = permission.android?.accuracy === 'coarse' || permission.ios?.accuracy === 'reduced'
    return isRough ? 'reducedAccuracy' : 'ok'
  },

  async isRefusedForGood() {
    const {granted, canAskAgain} = await getForegroundPermissionsAsync()
    return !granted && !canAskAgain
  },
  openSettings: () => void Linking.openSettings().catch(() => {}),

  async current(patience = 15_000) {
    const late = new Promise<never>((_, reject) => {
      setTimeout(() => reject(new Error('No position in time')), patience)
    })
    if (!needsSatellites()) return positionOf(await Promise.race([getCurrentPositionAsync(options), late]))
    let stop = () => {}
    const found = new Promise<Position>((resolve, reject) => {
      stop = followSatellites(resolve, reject)
    })
    return Promise.race([found, late]).finally(stop)
  },

  watch(onPosition, onFailure) {
    if (needsSatellites()) return followSatellites(onPosition, onFailure)
    const watching = watchPositionAsync(
      {...options, distanceInterval: 0},
      position => onPosition(positionOf(position)),
      onFailure,
    )
    watching.catch(onFailure)
    return () => void watching.then(subscription => subscription.remove()).catch(() => {})
  },

  share,
}
