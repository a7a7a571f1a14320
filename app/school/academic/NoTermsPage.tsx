import {EmptyListView} from '#/components/EmptyListView'
import type {IconShape} from '#/components/Icon'
import {useTermsOfYear} from '#/school/academic/useTermsOfYear'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'

/** Stands in the place of a page about a term while the school has none. */
export function NoTermsPage({icon}: {icon: IconShape}) {
  const {t} = useTexts()
  const openYears = () => void service(Router).push('/supervisor/academic-config/years')
  const mayOpen = isGeneralSupervisorSession(useSession())
  // The picker of terms says that they could not be loaded.
  if (useTermsOfYear().loads.status !== 'success') return null
  return (
    <EmptyListView
      icon={icon}
      message={t('No terms')}
      actionLabel={t('Academic Years')}
      onAction={mayOpen ? openYears : undefined}
    />
  )
}
