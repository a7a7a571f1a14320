import {SessionCubit} from '#/session/SessionCubit'
import type {SessionState} from '#/session/SessionState'
import {service} from '#/shell/service'
import {useHolderState} from '#/state/useHolder'

/** Who is signed in and what they may do: `hasPermission(useSession(), 'STUDENT_CREATE')`. */
export const useSession = (): SessionState => useHolderState(service(SessionCubit))
