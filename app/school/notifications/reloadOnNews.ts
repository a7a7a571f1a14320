import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import type {LoadingHolder} from '#/state/LoadingHolder'

/** Loads parts of a holder again when the server has news of one of the categories. Returns how to stop. */
export const reloadOnNews = <Data extends object>(
  holder: LoadingHolder<Data>,
  categories: readonly string[],
  parts: readonly (keyof Data & string)[],
): (() => void) => {
  const reload = holder.reloader(...parts)
  return service(RealtimeService).categories.listen(category => {
    if (category && categories.includes(category)) reload()
  })
}
