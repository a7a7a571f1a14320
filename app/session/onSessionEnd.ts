import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'

/**
 * Calls `end` when whoever is signed in now no longer is; returns how to stop. A page that has gone would ask too late:
 * the same user may be back by then.
 */
export function onSessionEnd(end: () => void, session = service(SessionCubit)): () => void {
  const userId = session.state.user?.id
  return session.listen(({user}, before) => {
    if (before.user?.id === userId && user?.id !== userId) end()
  })
}
