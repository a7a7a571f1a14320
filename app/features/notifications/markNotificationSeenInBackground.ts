import {SecureTokenStore} from '#/session/SecureTokenStore'
import {service} from '#/shell/service'
import {settings} from '#/shell/settings'

/** The id of the button "Seen" on a notification. */
export const markSeenAction = 'bus_mark_seen'

const query = 'mutation($id: ID!) { schoolNotificationMarkRead(notificationId: $id) { id is_read } }'

/** Marks a notification as read while the program is closed: only the token and the network are there. */
export async function markNotificationSeenInBackground(id: unknown): Promise<void> {
  const token = await service(SecureTokenStore).read()
  if (typeof id !== 'string' || !id || !token) return
  try {
    await fetch(`${settings.apiUrl}/graphql`, {
      method: 'POST',
      headers: {'Content-Type': 'application/json', Authorization: `Bearer ${token}`},
      body: JSON.stringify({query, variables: {id}}),
    })
  } catch (error) {
    // The notification stays unread, and the program shows it so.
    console.warn('mark-seen failed:', error)
  }
}
