import {SessionBloc} from '#/session/SessionBloc'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import type {Loads} from '#/state/useLoads'

/** The classes and subjects of the signed-in teacher, and how their loading stands. */
export function useTeacherAssignments() {
  const {teacherAssignments, teacherAssignmentsLoaded, scopeError} = useSession()
  const loads: Loads = {
    status: teacherAssignmentsLoaded ? 'success' : scopeError ? 'failure' : 'loading',
    error: scopeError,
    reload: () => service(SessionBloc).retryScope(),
  }
  return {teacherAssignments, loads}
}
