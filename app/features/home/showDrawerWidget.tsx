import {Fetched} from '#/components/Fetched'
import {openDrawer} from '#/components/floating/openSheet'
import {fetchPart} from '#/shell/router/useLoaded'
import type {PageScope} from '#/state/useHolder'

const drawerWidget = async () => (await import('#/features/home/DrawerWidget')).DrawerWidget

/** Fetched ahead of time, so that its user can also sign out without a network. */
export const fetchDrawerWidget = () => fetchPart(drawerWidget).catch(() => {})

export const showDrawerWidget = (page: PageScope) =>
  openDrawer(page, close => (
    <Fetched fetch={drawerWidget}>{DrawerWidget => <DrawerWidget onClose={close} />}</Fetched>
  ))
