import {device} from '#/platform/device'
import {randomId} from '#/platform/random-id'
import {secureStorage} from '#/platform/secure-storage'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'

/** Which program asks, as the server wants it told with every request. */
export const clientHeaders = {'x-app-audience': 'staff', 'x-app-brand': 'sudrin'}

/** What tells the server which installation asks, and in which language to answer. */
export class ClientMetadataService {
  #deviceId: string | undefined

  constructor(private readonly languages = service(LanguageCubit)) {}

  /** At start: finds this installation's id, or gives it one. Never rejects. */
  async load(): Promise<void> {
    const report = (operation: string) => (error: unknown) =>
      reportError(error, 'ClientMetadataService', {operation})
    const stored = await secureStorage.read('device_id').catch(report('deviceIdRead'))
    this.#deviceId = stored || randomId()
    if (!stored) await secureStorage.write('device_id', this.#deviceId).catch(report('deviceIdPersist'))
  }

  buildHeaders(): Record<string, string> {
    const headers = {
      'x-device-id': this.#deviceId,
      'x-device-name': device.name,
      'x-device-type': device.type.toLowerCase(),
      'x-language': this.languages.state.language,
      'x-app-version': device.version,
      'x-app-build': device.build,
      ...clientHeaders,
    }
    const known = Object.entries(headers).flatMap(([name, value]) => {
      // A header with other letters than these would make every request fail.
      const sent = value?.replace(/[^ -~]/g, '').trim()
      return sent ? [[name, sent] as const] : []
    })
    return Object.fromEntries(known)
  }
}
