import {Fetched} from '#/components/Fetched'
import {openDrawer} from '#/components/floating/openSheet'
import type {PageScope} from '#/state/useHolder'

const drawerWidget = async () => (await import('#/features/home/DrawerWidget')).DrawerWidget

export const openDrawerWidget = (page: PageScope) =>
  openDrawer(page, close => (
    <Fetched fetch={drawerWidget}>{DrawerWidget => <DrawerWidget onClose={close} />}</Fetched>
  ))
