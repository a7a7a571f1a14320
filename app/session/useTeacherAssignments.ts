import {SessionBloc} from '#/session/SessionBloc'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import type {Loads} from '#/state/useLoads'

/** What the signed-in teacher teaches, and how its loading stands: the session knows it, or will soon. */
export function useTeacherAssignments() {
  const {teacherAssignments, teacherAssignmentsLoaded, scopeError} = useSession()
  const loads: Loads = {
    status: teacherAssignmentsLoaded ? 'success' : scopeError ? 'failure' : 'loading',
    error: scopeError,
    reload: () => service(SessionBloc).retryScope(),
  }
  return {teacherAssignments, loads}
}
