import {EmptyStateView} from '#/components/EmptyStateView'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'

/** Stands in a sheet whose record belongs to a year, while the school has none. */
export function NoYearView() {
  const {t} = useTexts()
  const {academicContextLoaded, currentAcademicYearId} = useSession()
  if (!academicContextLoaded || currentAcademicYearId) return null
  return (
    <EmptyStateView
      message={t('No academic years')}
      actionLabel={t('Academic Years')}
      onAction={() => void service(Router).push('/supervisor/academic-config/years')}
    />
  )
}
