import type {ReactNode} from 'react'
import {StyleSheet, View} from 'react-native'
import {Spinner} from '#/components/Spinner'
import {Drawing} from '#/platform/drawing'

const center = 128
const outer = 124
const inner = 104

/** A ring's part from its top on, clockwise, as a path. */
function ringPath(share: number): string {
  // A whole circle cannot be drawn as an arc, which would end where it begins.
  const angle = Math.min(share, 0.9999) * 2 * Math.PI
  const point = (radius: number) =>
    `${(center + radius * Math.sin(angle)).toFixed(1)} ${(center - radius * Math.cos(angle)).toFixed(1)}`
  const isLarge = angle > Math.PI ? 1 : 0
  return (
    `M${center} ${center - outer}A${outer} ${outer} 0 ${isLarge} 1 ${point(outer)}L${point(inner)}` +
    `A${inner} ${inner} 0 ${isLarge} 0 ${center} ${center - inner}Z`
  )
}

const fullRing = ringPath(1)

interface ProgressRingProps {
  /** From 0 to 1; the ring turns while this is unknown. */
  share: number | undefined
  size: number
  color: string
  /** Stands in its middle. */
  children?: ReactNode
}

/** A ring that fills as something makes progress. */
export function ProgressRing({share, size, color, children}: ProgressRingProps) {
  return (
    <View style={{width: size, height: size, alignItems: 'center', justifyContent: 'center'}}>
      <View style={StyleSheet.absoluteFill}>
        {share === undefined ? (
          <Spinner size={size} color={color} />
        ) : (
          <Drawing size={size} color={color} path={ringPath(share)} shade={fullRing} mirrored={false} />
        )}
      </View>
      {children}
    </View>
  )
}
