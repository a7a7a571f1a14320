import {SessionCubit} from '#/session/SessionCubit'
import {activeMembershipOf} from '#/session/SessionState'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** The page on which a download was started. */
export interface DownloadOrigin {
  readonly location: string
  readonly extra?: {readonly [key: string]: string | null}
  /** The user's id in the school that was open. */
  readonly membership?: string
}

const activeMembership = () => activeMembershipOf(service(SessionCubit).state)?.user_id

export function currentDownloadOrigin(): DownloadOrigin | undefined {
  const page = service(Router).current
  if (!page) return undefined
  const membership = activeMembership()
  return {
    location: page.location,
    ...(isTextMap(page.extra) && {extra: page.extra}),
    ...(membership !== undefined && {membership}),
  }
}

/** Opens the page on which a download was started; the list of downloads where that is of another school. */
export function openDownloadOrigin(origin: unknown): void {
  const router = service(Router)
  const known = readOrigin(origin)
  const isHere = known?.membership !== undefined && known.membership === activeMembership()
  const {location, extra} = isHere ? known : {location: '/downloads'}
  if (router.current?.location !== location) void router.follow(location, extra)
}

function readOrigin(origin: unknown): DownloadOrigin | undefined {
  const {location, extra, membership} = (origin ?? {}) as {readonly [key: string]: unknown}
  if (typeof location !== 'string' || typeof membership !== 'string') return undefined
  return {location, membership, ...(isTextMap(extra) && {extra})}
}

const isTextMap = (value: unknown): value is NonNullable<DownloadOrigin['extra']> =>
  typeof value === 'object' &&
  value !== null &&
  Object.getPrototypeOf(value) === Object.prototype &&
  Object.values(value).every(entry => entry === null || typeof entry === 'string')
