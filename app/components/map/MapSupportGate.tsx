import type {ReactNode} from 'react'
import {View} from 'react-native'
import {MapUnsupportedNotice} from '#/components/map/MapUnsupportedNotice'
import {probeMapSupport} from '#/platform/map-support'
import {addBackendBreadcrumb} from '#/shell/crashReporting'
import {useLoaded} from '#/shell/router/useLoaded'

let probe: Promise<boolean> | undefined

/** Whether this device can draw maps; asked once, and taken for granted when there is no answer. */
function mapSupportFuture(): Promise<boolean> {
  probe ??= probeMapSupport()
    .catch(() => true)
    .then(isSupported => {
      if (!isSupported) addBackendBreadcrumb('Maps are off', 'MapSupport')
      return isSupported
    })
  return probe
}

/** Shows a map's page where maps can be drawn, else a notice in its place. */
export function MapSupportGate({children}: {children: ReactNode}) {
  const {part: isSupported} = useLoaded(mapSupportFuture)
  if (isSupported === undefined) return <View style={{flex: 1}} />
  return isSupported ? children : <MapUnsupportedNotice />
}
