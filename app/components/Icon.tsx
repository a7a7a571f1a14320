import {useTextScale} from '#/components/screenSize'
import {Drawing} from '#/platform/drawing'
import {useTexts} from '#/shell/texts/useTexts'

/** One picture in its three forms; `npm run icon -- <name>` adds more. */
export interface IconShape {
  readonly line: string
  readonly fill: string
  /** Lies under the lines at a fifth of their strength: together they make a tile's picture. */
  readonly shade: string
}

export interface IconProps {
  icon: IconShape
  size?: number
  color: string
  look?: 'line' | 'fill' | 'tile'
  /** For arrows and the like: turns round where people read from right to left. */
  directional?: boolean
}

/** Icons up to this size grow with the letters beside them; others are large enough. */
const largestGrown = 22

export function Icon({icon, size = 24, color, look = 'line', directional = false}: IconProps) {
  const {direction} = useTexts()
  const textScale = useTextScale()
  return (
    <Drawing
      size={Math.max(size, Math.min(size * Math.min(textScale, 1.4), largestGrown))}
      color={color}
      path={look === 'fill' ? icon.fill : icon.line}
      shade={look === 'tile' ? icon.shade : undefined}
      mirrored={directional && direction === 'rtl'}
    />
  )
}
