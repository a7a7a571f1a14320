import type {ReactNode} from 'react'
import {SurfaceCard} from '#/components/SurfaceCard'

interface MarkedCardProps {
  color: string
  onPress?: () => void
  children: ReactNode
}

/** With a line where it begins, in the colour of what it stands for. */
export const MarkedCard = ({color, onPress, children}: MarkedCardProps) => (
  <SurfaceCard
    padding={12}
    {...(onPress && {onPress})}
    style={{
      overflow: 'hidden',
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      borderStartWidth: 4,
      borderStartColor: color,
    }}
  >
    {children}
  </SurfaceCard>
)
