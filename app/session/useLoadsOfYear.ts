import {SessionBloc} from '#/session/SessionBloc'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import type {LoadingHolder} from '#/state/LoadingHolder'
import {type Loads, useLoads} from '#/state/useLoads'

/** Like `useLoads`, for parts that `useLoadOfYear` loads: they fail where the present year could not be had. */
export function useLoadsOfYear<Data extends object>(
  holder: LoadingHolder<Data>,
  ...parts: readonly (keyof Data & string)[]
): Loads {
  const loads = useLoads(holder, ...parts)
  const {academicContextLoaded, scopeError} = useSession()
  const isWaiting = loads.status === 'loading' && parts.some(part => !holder.state.loads[part])
  if (academicContextLoaded || !scopeError || !isWaiting) return loads
  return {status: 'failure', error: scopeError, reload: () => service(SessionBloc).retryScope()}
}
