import {useRef} from 'react'
import Svg, {Circle, Path} from 'react-native-svg'
import type {MapMarkerImage} from '#/platform/map/MapLayers'
import {markerShapes} from '#/platform/map/markerShapes'

interface MarkerPictureProps {
  image: MapMarkerImage
  /** Gets the marker as the address of a PNG picture. */
  onDrawn: (address: string) => void
}

/** Draws a marker for the map, out of sight. */
export function MarkerPicture({image, onDrawn}: MarkerPictureProps) {
  const drawing = useRef<Svg>(null)
  const {width, middle, innerRadius, signStart, signScale} = markerShapes(image)
  const render = () =>
    drawing.current?.toDataURL(png => onDrawn(`data:image/png;base64,${png}`), {width, height: width})
  return (
    <Svg
      ref={drawing}
      width={width}
      height={width}
      viewBox={`0 0 ${width} ${width}`}
      onLayout={render}
      style={{position: 'absolute', opacity: 0}}
    >
      <Circle cx={middle} cy={middle} r={middle} fill="#FFFFFF" />
      <Circle cx={middle} cy={middle} r={innerRadius} fill={image.color} />
      <Path
        d={image.sign}
        fill="#FFFFFF"
        transform={`translate(${signStart} ${signStart}) scale(${signScale})`}
      />
    </Svg>
  )
}
