import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'

/**
 * Calls `end` when the session of the present user is over; returns how to stop. A page that asked only later might
 * find the same user signed in again.
 */
export function onSessionEnd(end: () => void, session = service(SessionCubit)): () => void {
  const userId = session.state.user?.id
  return session.listen(({user}, before) => {
    if (before.user?.id === userId && user?.id !== userId) end()
  })
}
