import type {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** For a list without subjects: adds the first one, which it then shows; undefined for users who may add none. */
export function useAddSubject(subjects: SubjectsBloc, gradeId: string | undefined): (() => void) | undefined {
  if (!hasPermission(useSession(), 'SUBJECT_CREATE')) return undefined
  return async () => {
    await service(Router).push('/supervisor/subjects/create', {gradeId})
    await subjects.reload('subjects')
  }
}
