import type {Route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

interface Unbuilt<Extra> {
  readonly read?: (extra: unknown) => Extra
  readonly without?: string
}

/** A page that opens with nothing, or with what `Extra` says. */
const opens = <Extra = undefined>(): Unbuilt<Extra | undefined> => ({})

/** A page that shows what it is given; without it there is another one to go to, or only a notice. */
const shows = <Extra extends object>(without = 'notice') =>
  ({read: recordIn<Extra>, without}) as Unbuilt<Extra>

interface Named {
  readonly id: string
  readonly name: string
}

/**
 * The pages whose screen is still to come, and what they will be opened with. Whoever builds one takes its line
 * away here and adds the page to the feature's `routes.ts`. `npm run unbuilt` prints what is left.
 */
const unbuilt = {
  '/supervisor/template-order': shows<Named>('/supervisor/buses'),
  '/supervisor/transport-settings': opens(),
  '/supervisor/under-capacity-trips': opens(),
}

type Unbuilts = {
  readonly [At in keyof typeof unbuilt]: (typeof unbuilt)[At] extends Unbuilt<infer Extra> ? Extra : never
}

declare module '#/shell/router/Pages' {
  interface Pages extends Unbuilts {}
}

const screen = async () => (await import('#/shell/UnbuiltScreen')).UnbuiltScreen

export const unbuiltRoutes = Object.entries(unbuilt).map(
  ([path, entry]) => ({path, screen, ...entry}) as Route,
)
