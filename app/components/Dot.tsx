import {View} from 'react-native'
import {namedView} from '#/platform/spoken'
import {corners} from '#/shell/theme/measures'

interface DotProps {
  color: string
  size?: number
  /** What the colour means, where no text beside the dot says so. */
  label?: string
}

/** A mark that says something by its colour, and keeps it where people have set a few colours for all pages. */
export const Dot = ({color, size = 10, label}: DotProps) => (
  <View
    {...(label && {...namedView, role: 'img', 'aria-label': label})}
    style={{...look, width: size, height: size, backgroundColor: color}}
  />
)

const look = {borderRadius: corners.round, forcedColorAdjust: 'none'} as object
