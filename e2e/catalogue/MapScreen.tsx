import {MapCanvas} from '#/components/map/MapCanvas'
import {defaultMapCentre, pointCollection} from '#/components/map/mapFeatures'
import {Screen} from '#/components/Screen'
import {busIcon} from '#/icons/busIcon'

const images = {bus: {sign: busIcon.fill, color: '#F97316', size: 40}}
const sources = {'bus-src': {data: pointCollection(defaultMapCentre)}}
const layers = [{id: 'bus', type: 'symbol', source: 'bus-src', layout: {'icon-image': 'bus'}}] as const

export function MapScreen() {
  return (
    <Screen title="Map">
      <MapCanvas
        label="Map"
        camera={{centre: defaultMapCentre, zoom: 14}}
        images={images}
        sources={sources}
        layers={layers}
        onLoad={() => {}}
      />
    </Screen>
  )
}
