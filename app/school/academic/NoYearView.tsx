import {EmptyStateView} from '#/components/EmptyStateView'
import {openExternalLink} from '#/components/openExternalLink'
import {useRefreshWhenShownAgain} from '#/components/useRefreshWhenShownAgain'
import {envelopeSimpleIcon} from '#/icons/envelopeSimpleIcon'
import {useLacksYear} from '#/school/academic/useLacksYear'
import {SessionScopeLoader} from '#/session/SessionScopeLoader'
import {service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {useTexts} from '#/shell/texts/useTexts'

/** Says, while the school has no year, how it gets its first: on the home, and in each form that needs one. */
export function NoYearView() {
  const {t} = useTexts()
  const lacksYear = useLacksYear()
  // It is opened for the school, perhaps while somebody is writing the letter.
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
