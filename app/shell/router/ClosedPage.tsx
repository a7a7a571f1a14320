import {EmptyListView} from '#/components/EmptyListView'
import {Screen} from '#/components/Screen'
import {lockIcon} from '#/icons/lockIcon'
import {goBack} from '#/session/goBack'
import {useTexts} from '#/shell/texts/useTexts'

/** Stands in the place of a page that the user may not open, as when its address was typed. */
export function ClosedPage() {
  const {t} = useTexts()
  return (
    <Screen title={t('Sudrin')}>
      <EmptyListView icon={lockIcon} message={t('page.closed')} actionLabel={t('Back')} onAction={goBack} />
    </Screen>
  )
}
