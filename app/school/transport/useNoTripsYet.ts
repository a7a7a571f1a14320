import type {EmptyListViewProps} from '#/components/EmptyListView'
import {pathIcon} from '#/icons/pathIcon'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'

/** For an empty list of the school's trips: leads users who may add the first one to its bus. */
export function useNoTripsYet(reload: () => unknown): EmptyListViewProps {
  const {t} = useTexts()
  const isHead = isGeneralSupervisorSession(useSession())
  const addFirst = async () => {
    await service(Router).push('/supervisor/buses', 'buses')
    reload()
  }
  return {
    icon: pathIcon,
    message: t('No trips yet'),
    ...(isHead && {
      detail: t('transport.trips.emptyHint'),
      actionLabel: t('Buses'),
      onAction: () => void addFirst(),
    }),
  }
}
