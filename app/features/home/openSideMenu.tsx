import {ErrorView} from '#/components/ErrorView'
import {openDrawer} from '#/components/floating/openSheet'
import {useLoaded} from '#/shell/router/useLoaded'
import type {PageScope} from '#/state/useHolder'

const sideMenu = async () => (await import('#/features/home/SideMenu')).SideMenu

export const openSideMenu = (page: PageScope) => openDrawer(page, close => <LoadedMenu onClose={close} />)

function LoadedMenu({onClose}: {onClose: () => void}) {
  const {part: SideMenu, error, retry} = useLoaded(sideMenu)
  if (error) return <ErrorView error={error} onRetry={retry} />
  return SideMenu ? <SideMenu onClose={onClose} /> : null
}
