import {EmptyStateView} from '#/components/EmptyStateView'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'

/** Stands in a form whose record belongs to a year, while the school has none. */
export function NoYearView() {
  const {t} = useTexts()
  const session = useSession()
  if (!session.academicContextLoaded || session.currentAcademicYearId) return null
  const openYears = () => void service(Router).push('/supervisor/academic-config/years')
  return (
    <EmptyStateView
      message={t('No academic years')}
      actionLabel={t('Academic Years')}
      onAction={isGeneralSupervisorSession(session) ? openYears : undefined}
    />
  )
}
