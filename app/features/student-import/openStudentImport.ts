import {showLoadingOverlay} from '#/components/floating/loadingOverlay'
import {saveOnce} from '#/components/saveOnce'
import {StudentImportRepository} from '#/features/student-import/StudentImportRepository'
import {hasPermission} from '#/session/permissions'
import {isGeneralSupervisorSession, type SessionState} from '#/session/SessionState'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** It is for those who set the school up. */
export const mayImportStudents = (session: SessionState): boolean =>
  isGeneralSupervisorSession(session) && hasPermission(session, 'STUDENT_CREATE')

/** Leads to the file that somebody has begun with, or else to the choice of a new one. */
export const openStudentImport = () =>
  saveOnce('student-import', undefined, async () => {
    const router = service(Router)
    const page = router.current
    const hide = showLoadingOverlay()
    const begun = await service(StudentImportRepository).findImportInReview().finally(hide)
    // Whoever has gone on meanwhile stays where they are.
    if (router.current !== page) return
    if (begun) void router.push('/supervisor/student-import/review', begun.id)
    else void router.push('/supervisor/student-import')
  })
