import {EmptyStateView} from '#/components/EmptyStateView'
import {NoYearView} from '#/school/academic/NoYearView'
import {useLacksYear} from '#/school/academic/useLacksYear'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'

/** Stands in a form that needs a term while the school has none. */
export function NoTermsView() {
  const {t} = useTexts()
  if (useLacksYear()) return <NoYearView />
  return (
    <EmptyStateView
      message={t('No terms')}
      actionLabel={t('Academic Years')}
      onAction={() => void service(Router).push('/supervisor/academic-config/years')}
    />
  )
}
