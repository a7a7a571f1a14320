import {openDrawer} from '#/components/floating/FloatingCubit'
import {useLoaded} from '#/shell/router/useLoaded'
import type {PageScope} from '#/state/useHolder'

const sideMenu = async () => (await import('#/features/home/SideMenu')).SideMenu

export const openSideMenu = (page: PageScope) => openDrawer(page, close => <LoadedMenu onClose={close} />)

function LoadedMenu({onClose}: {onClose: () => void}) {
  const {part: SideMenu} = useLoaded(sideMenu)
  return SideMenu ? <SideMenu onClose={onClose} /> : null
}
