import {useRef} from 'react'
import {PixelRatio, Platform, View} from 'react-native'
import Svg, {Circle, Path} from 'react-native-svg'
import type {MapMarkerImage} from '#/platform/map/MapLayers'
import {markerShapes} from '#/platform/map/markerShapes'

interface MarkerPictureProps {
  image: MapMarkerImage
  /** Gets the marker as the address of a PNG picture. */
  onDrawn: (address: string) => void
}

/** An iPhone draws so many pixels for each point. */
const ownScale = Platform.OS === 'ios' ? PixelRatio.get() : 1

/** Draws a marker for the map, out of sight. */
export function MarkerPicture({image, onDrawn}: MarkerPictureProps) {
  const drawing = useRef<Svg>(null)
  const {width, middle, innerRadius, signStart, signScale} = markerShapes(image)
  const side = Math.round(width / ownScale)
  const render = () =>
    drawing.current?.toDataURL(png => onDrawn(`data:image/png;base64,${png}`), {width: side, height: side})
  return (
    // The view around the picture is transparent: a transparent picture would never be laid out.
    <View onLayout={render} style={{position: 'absolute', opacity: 0, pointerEvents: 'none'}}>
      <Svg ref={drawing} width={side} height={side} viewBox={`0 0 ${width} ${width}`}>
        <Circle cx={middle} cy={middle} r={middle} fill="#FFFFFF" />
        <Circle cx={middle} cy={middle} r={innerRadius} fill={image.color} />
        <Path
          d={image.sign}
          fill="#FFFFFF"
          transform={`translate(${signStart} ${signStart}) scale(${signScale})`}
        />
      </Svg>
    </View>
  )
}
