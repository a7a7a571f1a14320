import type {ReactNode} from 'react'
import {AccentStripe} from '#/components/AccentStripe'
import {SurfaceCard} from '#/components/SurfaceCard'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

interface MarkedCardProps {
  color: string
  onPress?: () => void
  children: ReactNode
}

/** A card with a line at its start, whose colour tells its kind. */
export const MarkedCard = ({color, onPress, children}: MarkedCardProps) => (
  <SurfaceCard padding={space.medium} {...(onPress && {onPress})} style={beside.medium}>
    <AccentStripe color={color} />
    {children}
  </SurfaceCard>
)
