import {showLoadingOverlay} from '#/components/floating/loadingOverlay'
import {saveOnce} from '#/components/saveOnce'
import {StudentImportRepository} from '#/features/student-import/StudentImportRepository'
import {hasPermission} from '#/session/permissions'
import {isGeneralSupervisorSession, type SessionState} from '#/session/SessionState'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Only users who set the school up may import students. */
export const mayImportStudents = (session: SessionState): boolean =>
  isGeneralSupervisorSession(session) && hasPermission(session, 'STUDENT_CREATE')

/** Opens the import that somebody has begun, or else the choice of a new file. */
export const openStudentImport = () =>
  saveOnce('student-import', undefined, async () => {
    const router = service(Router)
    const page = router.current
    const hide = showLoadingOverlay()
    const begun = await service(StudentImportRepository).findImportInReview().finally(hide)
    // Somebody who has gone on meanwhile stays on the other page.
    if (router.current !== page) return
    if (begun) void router.push('/supervisor/student-import/review', begun.id)
    else void router.push('/supervisor/student-import')
  })
