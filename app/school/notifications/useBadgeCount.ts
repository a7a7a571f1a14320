import {useEffect} from 'react'
import {type BadgeCounts, BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useHolderState} from '#/state/useHolder'

/** One of the unread counts; fresh for as long as the view is there, whoever signs in meanwhile. */
export function useBadgeCount(name: keyof BadgeCounts): number {
  const badges = service(BadgeCountsCubit)
  const userId = useSession().user?.id
  useEffect(() => (userId === undefined ? undefined : badges.claim()), [badges, userId])
  return useHolderState(badges, counts => counts[name])
}
