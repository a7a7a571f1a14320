import type {ReactNode} from 'react'
import {AccentStripe} from '#/components/AccentStripe'
import {SurfaceCard} from '#/components/SurfaceCard'

interface MarkedCardProps {
  color: string
  onPress?: () => void
  children: ReactNode
}

/** A card with a line at its start, in the colour of what it stands for. */
export const MarkedCard = ({color, onPress, children}: MarkedCardProps) => (
  <SurfaceCard
    padding={12}
    {...(onPress && {onPress})}
    style={{flexDirection: 'row', alignItems: 'center', gap: 12}}
  >
    <AccentStripe color={color} />
    {children}
  </SurfaceCard>
)
