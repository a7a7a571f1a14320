import type {LocalFile} from '#/platform/local-files/LocalFile'
import {picker} from '#/platform/picker'
import {preferences} from '#/platform/preferences'
import {SessionCubit} from '#/session/SessionCubit'
import type {Page} from '#/shell/router/Router'
import {service} from '#/shell/service'

const key = 'picking_for'

/** Names the page, with its record or conversation, and the user. */
function placeOf({location, extra}: Pick<Page, 'location' | 'extra'>): string {
  const {id, ticketId, initialRole} = (extra ?? {}) as {readonly [name: string]: unknown}
  return JSON.stringify([location, id, ticketId, initialRole, service(SessionCubit).state.user?.account_id])
}

/** An old phone may end the program while its camera is open: the page is remembered for the next start. */
export function pickFor<Chosen>(page: Page, pick: () => Promise<Chosen>): Promise<Chosen> {
  preferences.set(key, placeOf(page)).catch(() => {})
  return pick().finally(() => preferences.remove(key).catch(() => {}))
}

/**
 * The photos that were taken or chosen for this page when the phone ended the program: none where it was a document,
 * which phones do not keep. Undefined when nobody was choosing.
 */
export async function takeLostPick(
  page: Page,
  device: Pick<typeof picker, 'takeLost'> = picker,
): Promise<readonly LocalFile[] | undefined> {
  if (preferences.get(key) !== placeOf(page)) return undefined
  preferences.remove(key).catch(() => {})
  return device.takeLost()
}
