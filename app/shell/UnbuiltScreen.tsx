import {EmptyListView} from '#/components/EmptyListView'
import {Screen} from '#/components/Screen'
import {wrenchIcon} from '#/icons/wrenchIcon'
import {useTexts} from '#/shell/texts/useTexts'

/** Stands at every location whose own screen is still to come. */
export function UnbuiltScreen() {
  const {t} = useTexts()
  return (
    <Screen title={t('unbuilt.title')}>
      <EmptyListView icon={wrenchIcon} message={t('unbuilt.message')} />
    </Screen>
  )
}
