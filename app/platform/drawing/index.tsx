import type {Path as PathView, Svg as SvgView} from 'react-native-svg'
import type {DrawingProps} from '#/platform/drawing/DrawingProps'

// By their own paths, since the package's index brings along filters and more that no icon needs.
const Svg: typeof SvgView = require('react-native-svg/src/elements/Svg').default
const Path: typeof PathView = require('react-native-svg/src/elements/Path').default

export function Drawing({size, color, path, shade, mirrored}: DrawingProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 256 256" style={mirrored && {transform: [{scaleX: -1}]}}>
      {shade ? <Path d={shade} fill={color} opacity={0.2} /> : null}
      <Path d={path} fill={color} />
    </Svg>
  )
}
