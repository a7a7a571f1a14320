import type {ReactNode} from 'react'
import {AccentStripe} from '#/components/AccentStripe'
import {SurfaceCard} from '#/components/SurfaceCard'

interface UnreadCardProps {
  isUnread: boolean
  onPress: () => void
  children: ReactNode
}

/** One thread of a list, marked while something in it is unread. */
export const UnreadCard = ({isUnread, onPress, children}: UnreadCardProps) => (
  <SurfaceCard padding={12} onPress={onPress}>
    {isUnread ? <AccentStripe /> : null}
    {children}
  </SurfaceCard>
)
