import Svg, {Path} from 'react-native-svg'
import type {DrawingProps} from '#/platform/drawing/DrawingProps'

export function Drawing({size, color, path, shade, mirrored}: DrawingProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 256 256" style={mirrored && {transform: [{scaleX: -1}]}}>
      {shade ? <Path d={shade} fill={color} opacity={0.2} /> : null}
      <Path d={path} fill={color} />
    </Svg>
  )
}
