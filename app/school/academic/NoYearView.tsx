import {EmptyStateView} from '#/components/EmptyStateView'
import {openExternalLink} from '#/components/openExternalLink'
import {useRefreshWhenShownAgain} from '#/components/useRefreshWhenShownAgain'
import {envelopeSimpleIcon} from '#/icons/envelopeSimpleIcon'
import {useLacksYear} from '#/school/academic/useLacksYear'
import {SessionScopeLoader} from '#/session/SessionScopeLoader'
import {service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {useTexts} from '#/shell/texts/useTexts'

/** Stands in the home, and in forms that need a year, while the school has none: says how it gets its first. */
export function NoYearView() {
  const {t} = useTexts()
  const lacksYear = useLacksYear()
  // The year may be opened while its user is writing the letter that asks for it.
  useRefreshWhenShownAgain(() => {
    if (lacksYear) void service(SessionScopeLoader).reloadAcademicContext()
  })
  if (!lacksYear) return null
  return (
    <EmptyStateView
      message={t('years.firstIsOpenedForYou')}
      detail={settings.supportEmail}
      actionIcon={envelopeSimpleIcon}
      actionLabel={t('about.contact')}
      onAction={() => void openExternalLink(`mailto:${settings.supportEmail}`)}
    />
  )
}
