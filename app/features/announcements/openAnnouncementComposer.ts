import {showPostTypePicker} from '#/features/post-types/showPostTypePicker'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {runSingleFlight} from '#/state/runSingleFlight'
import type {PageScope} from '#/state/useHolder'

type Composer = '/supervisor/notifications/create' | '/teacher/notifications/create'

/** Asks for the type of a new announcement, and opens the page on which it is written. Resolves when that is left. */
export async function openAnnouncementComposer(page: PageScope, path: Composer): Promise<void> {
  const type = await runSingleFlight('composer', undefined, () => showPostTypePicker(page))
  if (type) await service(Router).push(path, {type})
}
