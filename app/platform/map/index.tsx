import {
  Camera,
  type CameraRef,
  GeoJSONSource,
  Images,
  Layer,
  type MapRef,
  Map as MapView,
} from '@maplibre/maplibre-react-native'
import {useEffect, useRef, useState} from 'react'
import {Platform, StyleSheet} from 'react-native'
import {MarkerPicture} from '#/platform/map/MarkerPicture'
import {markerScale} from '#/platform/map/markerShapes'
import {PhoneMap} from '#/platform/map/PhoneMap'
import type {VectorMapProps} from '#/platform/map/VectorMapProps'

interface Pictures {
  readonly [name: string]: {source: {uri: string; scale: number}}
}

/** A map that the phone draws. */
export function VectorMap(props: VectorMapProps) {
  const {styleAddress, label, camera, images = {}, sources, layers} = props
  const {onBegin, onLoad, onFail, onTouch, onTap, onRest} = props
  const view = useRef<MapRef>(null)
  const eye = useRef<CameraRef>(null)
  const [map] = useState(
    () =>
      new PhoneMap(
        () => view.current,
        () => eye.current,
        camera,
      ),
  )
  // An iPhone makes the map's view anew each time that its page is seen again: the new one looks where the old one did.
  const [start, setStart] = useState(camera)
  const [hasStyle, setHasStyle] = useState(false)
  const [pictures, setPictures] = useState<Pictures>({})
  const isComplete = hasStyle && Object.keys(images).every(name => name in pictures)

  useEffect(() => onBegin(), [])
  useEffect(() => {
    if (isComplete) onLoad(map)
  }, [isComplete])

  return (
    <>
      {Object.entries(images).map(([name, image]) => (
        <MarkerPicture
          key={name}
          image={image}
          onDrawn={uri => setPictures(drawn => ({...drawn, [name]: {source: {uri, scale: markerScale}}}))}
        />
      ))}
      <MapView
        ref={view}
        style={StyleSheet.absoluteFill}
        mapStyle={styleAddress}
        accessibilityLabel={label}
        // North stays up: nobody has to find the way back from a map that was turned by accident.
        touchRotate={false}
        touchPitch={false}
        compass={false}
        logo={false}
        onTouchStart={onTouch}
        onLayout={({nativeEvent}) => {
          map.size = nativeEvent.layout
        }}
        onPress={({nativeEvent}) => onTap?.({x: nativeEvent.point[0], y: nativeEvent.point[1]})}
        onRegionDidChange={({nativeEvent: {center, zoom}}) => {
          map.camera = {centre: {longitude: center[0], latitude: center[1]}, zoom}
          if (Platform.OS === 'ios') setStart(map.camera)
          onRest?.()
        }}
        onDidFinishLoadingStyle={() => setHasStyle(true)}
        onDidFailLoadingMap={() => hasStyle || onFail()}
      >
        <Camera
          ref={eye}
          initialViewState={{center: [start.centre.longitude, start.centre.latitude], zoom: start.zoom}}
        />
        {isComplete ? <Images images={pictures} /> : null}
        {isComplete
          ? Object.entries(sources).map(([name, {data, cluster}]) => (
              <GeoJSONSource
                key={name}
                id={name}
                data={data}
                {...(cluster && {
                  cluster: true,
                  clusterRadius: cluster.radius,
                  clusterMaxZoom: cluster.maxZoom,
                  clusterProperties: cluster.properties,
                })}
              />
            ))
          : null}
        {isComplete ? layers.map(layer => <Layer key={layer.id} {...layer} />) : null}
      </MapView>
    </>
  )
}
