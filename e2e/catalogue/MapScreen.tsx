import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {PanelHeight} from '#/components/map/PanelHeight'
import {ResizableBottomPanel} from '#/components/map/ResizableBottomPanel'
import {Screen} from '#/components/Screen'
import {Text} from '#/components/Text'
import {RoutedBusMapView} from '#/features/bus-trip/RoutedBusMapView'
import type {BusMapHome} from '#/school/transport/busMapFeatures'
import {TripMapCameraHandle} from '#/school/transport/TripMapCameraHandle'
import {useOwnHolder} from '#/state/useHolder'

const bus = {latitude: 33.519, longitude: 36.262}
const school = {latitude: 33.5025, longitude: 36.288}
const house = {latitude: 33.512, longitude: 36.279}
const homes: readonly BusMapHome[] = [
  {studentUserId: 'Salma', point: {latitude: 33.5225, longitude: 36.268}, status: 'IN_BUS', stopOrder: 1},
  {studentUserId: 'Omar', point: house, status: 'NOTIFIED', stopOrder: 2, isHighlighted: true},
  {studentUserId: 'Rami', point: house, status: 'NOT_NOTIFIED', stopOrder: 3},
  {studentUserId: 'Nour', point: {latitude: 33.507, longitude: 36.272}, status: 'NO_SHOW', stopOrder: 4},
]

/** A bus trip on a map, under a panel whose height can be changed. */
export function MapScreen() {
  const height = useOwnHolder(() => new PanelHeight(0.3))
  const [handle] = useState(() => new TripMapCameraHandle())
  const [tapped, setTapped] = useState('')
  return (
    <Screen title="Map">
      <RoutedBusMapView
        centre={school}
        bus={bus}
        school={school}
        homes={homes}
        destination={house}
        fitHandle={handle}
        onHomesTap={ids => setTapped(ids.join(' and '))}
      />
      <ResizableBottomPanel
        height={height}
        lowest={0.16}
        highest={0.85}
        header={
          <View style={{padding: 16}}>
            <Text weight="bold">Who lives here: {tapped || 'tap a home'}</Text>
          </View>
        }
      >
        <View style={{padding: 16}}>
          <Button
            label="Bus and next stop"
            onPress={() => handle.fitTo([bus, house], {left: 60, top: 60, right: 60, bottom: 300})}
          />
        </View>
      </ResizableBottomPanel>
    </Screen>
  )
}
