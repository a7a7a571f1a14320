import {reportError} from '#/shell/crashReporting'
import {forgetSingleFlights} from '#/state/runSingleFlight'
import {forgetUnsavedChanges} from '#/state/unsavedChanges'

/** Acts that forget a user's data at the end of a session: `service(LogoutHooks).add(() => …)`. */
export class LogoutHooks {
  readonly #hooks: (() => void)[] = [forgetSingleFlights, forgetUnsavedChanges]

  add(hook: () => void): void {
    this.#hooks.push(hook)
  }

  /** In the order in which they were added; one that fails does not keep the others from running. */
  run(): void {
    for (const hook of this.#hooks) {
      try {
        hook()
      } catch (error) {
        reportError(error, 'LogoutHooks')
      }
    }
  }
}
