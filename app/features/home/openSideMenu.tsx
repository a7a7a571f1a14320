import {Fetched} from '#/components/Fetched'
import {openDrawer} from '#/components/floating/openSheet'
import type {PageScope} from '#/state/useHolder'

const sideMenu = async () => (await import('#/features/home/SideMenu')).SideMenu

export const openSideMenu = (page: PageScope) =>
  openDrawer(page, close => <Fetched fetch={sideMenu}>{SideMenu => <SideMenu onClose={close} />}</Fetched>)
