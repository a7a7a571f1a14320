import {device} from '#/platform/device'
import {randomId} from '#/platform/random-id'
import {secureStorage} from '#/platform/secure-storage'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'

/** The headers by which the server tells this program from others. */
export const clientHeaders = {'x-app-audience': 'staff', 'x-app-brand': 'sudrin'}

/** The headers that tell the server which installation asks, and in which language to answer. */
export class ClientMetadataService {
  readonly #deviceId = findDeviceId()

  constructor(private readonly languages = service(LanguageCubit)) {}

  async buildHeaders(): Promise<Record<string, string>> {
    const headers = {
      'x-device-id': await this.#deviceId,
      'x-device-name': device.name,
      'x-device-type': device.type.toLowerCase(),
      'x-language': this.languages.state.language,
      'x-app-version': device.version,
      'x-app-build': device.build,
      ...clientHeaders,
    }
    const known = Object.entries(headers).flatMap(([name, value]) => {
      // A header with letters beyond ASCII would make every request fail.
      const sent = value?.replace(/[^ -~]/g, '').trim()
      return sent ? [[name, sent] as const] : []
    })
    return Object.fromEntries(known)
  }
}

/** This installation's id; the first time it is given one. Never rejects. */
async function findDeviceId(): Promise<string> {
  const report = (operation: string) => (error: unknown) =>
    reportError(error, 'ClientMetadataService', {operation})
  const stored = await secureStorage.read('device_id').catch(report('deviceIdRead'))
  if (stored) return stored
  const id = randomId()
  await secureStorage.write('device_id', id).catch(report('deviceIdPersist'))
  return id
}
