import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {PageScope} from '#/state/useHolder'

export const openAnnouncementComposer = (_page: PageScope, path: string) => service(Router).push(path)
