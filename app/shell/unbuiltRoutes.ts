import type {Route} from '#/shell/router/Route'

interface Unbuilt<Extra> {
  readonly read?: (extra: unknown) => Extra
  readonly without?: string
}

/** A page that opens with nothing, or with what `Extra` says. */
const opens = <Extra = undefined>(): Unbuilt<Extra | undefined> => ({})

/**
 * The pages whose screen is still to come, and what they will be opened with. Whoever builds one takes its line
 * away here and adds the page to the feature's `routes.ts`. `npm run unbuilt` prints what is left.
 */
const unbuilt = {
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
