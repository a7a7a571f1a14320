import type {ReactNode} from 'react'
import {AccentStripe} from '#/components/AccentStripe'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'

interface UnreadCardProps {
  isUnread: boolean
  onPress: () => void
  children: ReactNode
}

/** One thread of a list, marked while something in it is unread. */
export function UnreadCard({isUnread, onPress, children}: UnreadCardProps) {
  const {t} = useTexts()
  return (
    <SurfaceCard padding={space.medium} onPress={onPress}>
      {isUnread ? <AccentStripe label={t('Unread')} /> : null}
      {children}
    </SurfaceCard>
  )
}
