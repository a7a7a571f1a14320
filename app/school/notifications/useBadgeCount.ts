import {useEffect} from 'react'
import {type BadgeCounts, BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useHolderState} from '#/state/useHolder'

/** One of the unread counts; fresh for as long as the view is there, also after another sign-in. */
export function useBadgeCount(name: keyof BadgeCounts): number {
  const badges = service(BadgeCountsCubit)
  const {user, announcementCommentsEnabled} = useSession()
  const userId = user?.id
  useEffect(() => (userId === undefined ? undefined : badges.claim()), [badges, userId])
  const count = useHolderState(badges, counts => counts[name])
  // Announcements count by their new comments, which nobody can read while the school has switched them off.
  return name === 'announcements_unread' && !announcementCommentsEnabled ? 0 : count
}
