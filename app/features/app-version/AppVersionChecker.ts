import {appVersionCheck} from '#/features/app-version/operations.generated'
import {device} from '#/platform/device'
import {lifecycle} from '#/platform/lifecycle'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {withTimeLimit} from '#/session/withTimeLimit'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

const pauseBetweenChecks = 30 * 60_000

interface RequiredUpdate {
  readonly minVersion: string
  readonly storeUrl: string | null
  readonly message: string | null
}

interface ForceUpdateState {
  /** While an update is required, no page but the update's is open. */
  readonly requiredUpdate: RequiredUpdate | undefined
}

/** Asks the server whether this version may still be used. Without an answer it may. */
export class AppVersionChecker extends StateHolder<ForceUpdateState> {
  protected override readonly comparesByValue = true
  #isChecking = false
  #lastCheck = Number.NEGATIVE_INFINITY

  constructor(private readonly api = service(GraphQLApiEndpoint)) {
    super({requiredUpdate: undefined})
  }

  /** Checks now, and when the program comes back to the foreground after a while. */
  startAppVersionCheck(): Promise<void> {
    this.own(
      lifecycle.listen(isInForeground => {
        const isDue = this.state.requiredUpdate || Date.now() - this.#lastCheck >= pauseBetweenChecks
        if (isInForeground && isDue) this.checkAppVersion()
      }),
    )
    return this.checkAppVersion()
  }

  async checkAppVersion(): Promise<void> {
    const {version, build, type} = device
    if (this.#isChecking || !version) return
    this.#isChecking = true
    this.#lastCheck = Date.now()
    const input = {
      audience: 'STAFF',
      platform: type === 'IOS' ? 'IOS' : 'ANDROID',
      version,
      build_number: /^\d+$/.test(build ?? '') ? Number(build) : undefined,
    } as const
    try {
      const answer = await withTimeLimit(10, this.api.runGraphQLQuery(appVersionCheck, {input}))
      const {update_required, min_version, store_url, message} = answer
      const update = {minVersion: min_version, storeUrl: store_url, message}
      this.emit({requiredUpdate: update_required ? update : undefined})
    } catch (error) {
      console.warn(`Force-update check failed (fail open): ${error}`)
    } finally {
      this.#isChecking = false
    }
  }
}
