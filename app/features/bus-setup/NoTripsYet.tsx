import {EmptyListView} from '#/components/EmptyListView'
import {pathIcon} from '#/icons/pathIcon'
import {useTexts} from '#/shell/texts/useTexts'

/** Stands in the place of a bus's trip templates while it has none. */
export function NoTripsYet({onAdd}: {onAdd: () => void}) {
  const {t} = useTexts()
  return (
    <EmptyListView
      icon={pathIcon}
      message={t('No trips yet')}
      detail={t('The ride buttons staff see when starting a trip')}
      actionLabel={t('Add trip template')}
      onAction={onAdd}
    />
  )
}
