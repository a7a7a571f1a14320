/*
 * Builds the object through which the program reaches its native modules. A module is made when it
 * is first asked for and then kept, so its listeners stay with it. Its members come from the fixed
 * table, from the caller's `device` and from what is made here, and `idle` answers for the rest.
 * Events run the other way: `services.tell` finds a module by its name and emits on it.
 */
import {createCipheriv, createDecipheriv, getRandomValues, randomBytes, randomUUID} from 'node:crypto'
import {idle, type Members} from './idle'
import type {PhoneServices} from './PhoneServices'
import {requests} from './requests'
import {EventEmitter, SharedObject} from './SharedObject'
import {type System, systems} from './systems'

/** The classes and values of modules; all other members are functions that do nothing. */
const known: Members = {
  ExpoApplication: {
    applicationId: 'app.sudrin.staff',
    nativeApplicationVersion: '1.0.0',
    nativeBuildVersion: '1',
  },
  ExpoCrypto: {randomUUID, getRandomValues},
  ExpoDevice: {manufacturer: 'Virtual', modelName: 'phone'},
  ExpoFontLoader: {getLoadedFonts: () => []},
  ExpoNetwork: {getNetworkStateAsync: async () => ({type: 'WIFI', isConnected: true})},
  ExpoUpdates: {isEnabled: false, manifest: {}, manifestString: ''},
  ExponentConstants: {manifest: {}},
}

/** None of them belongs to the program. */
const missing = ['ExpoAppMetrics', 'ExpoGo', 'ExpoObserve']

/** Is told of each answer that the program waits for. */
export type Follow = <Answer>(answer: Promise<Answer>) => Promise<Answer>

/** The half of Expo that is native; `device` does more than answer. */
export function expoModules(
  system: System,
  services: PhoneServices,
  follow: Follow,
  device: Members,
): Members {
  const {secrets} = services
  const modules = new Map<string, Members>()
  const own: Members = {
    ...device,
    ExpoCryptoAES: encryption(system),
    ExpoFetchModule: requests(system, services, follow),
    ExpoSecureStore: {
      async getValueWithKeyAsync(key: string) {
        // Only an iPhone refuses to read while it is locked; writing and deleting go on in both
        // systems.
        if (services.isLocked && system === 'ios') throw new Error('User interaction is not allowed.')
        return secrets.get(key) ?? null
      },
      setValueWithKeyAsync: async (secret: string, key: string) => void secrets.set(key, secret),
      deleteValueWithKeyAsync: async (key: string) => void secrets.delete(key),
    },
  }
  const make = (name: string) => {
    // The later spread wins: what is made here replaces fixed values of the same name, and a name
    // in neither table gives an empty module.
    const members = {...known[name], ...own[name]}
    // `idle` looks members up with `in`, so it also finds what the emitter inherits.
    const module = Object.assign(new EventEmitter(), {__expo_module_name__: name}, members)
    // A name with a capital is a class, which the program may extend.
    return new Proxy(idle(module), {
      // `VideoPlayer` gets a class; `MAX_SIZE` has no small letter and stays undefined.
      get: (target, member: string) =>
        target[member] ?? (/^[A-Z]\w*[a-z]/.test(String(member)) ? class extends SharedObject {} : undefined),
    })
  }
  // A module that nobody has asked for yet has no listeners, so its event is dropped.
  services.tell = (name, event, details) => modules.get(name)?.emit(event, details)
  return {
    EventEmitter,
    NativeModule: EventEmitter,
    SharedObject,
    SharedRef: SharedObject,
    getViewConfig: () => ({validAttributes: {}, directEventTypes: {}}),
    modules: new Proxy(
      {},
      {
        get(_, name: string) {
          if (missing.includes(name) || systems[system].lacks.includes(name)) return null
          if (!modules.has(name)) modules.set(name, make(name))
          return modules.get(name)
        },
      },
    ),
  }
}

function encryption(system: System): Members {
  class EncryptionKey extends SharedObject {
    constructor(readonly secret: Buffer) {
      super()
    }
    static generate = async () => new EncryptionKey(randomBytes(32))
    static import = async (secret: string) => new EncryptionKey(Buffer.from(secret, 'base64'))
    encoded = async () => this.secret.toString('base64')
  }
  class SealedData extends SharedObject {
    constructor(
      readonly nonce: Buffer,
      readonly content: Buffer,
    ) {
      super()
    }
    static fromParts = (nonce: string, content: string) =>
      new SealedData(Buffer.from(nonce, 'base64'), Buffer.from(content, 'base64'))
    combined = async () => Buffer.concat([this.nonce, this.content]).toString('base64')
  }
  return {
    EncryptionKey,
    SealedData,
    async encryptAsync(text: Uint8Array, {secret}: EncryptionKey) {
      // GCM must not see the same nonce twice under one key, so each text gets 12 new random
      // bytes.
      const nonce = randomBytes(12)
      const cipher = createCipheriv('aes-256-gcm', secret, nonce)
      // The tag exists only after `final`, so the order counts. Five bytes of text make 5 + 16 =
      // 21 of content, and `combined` puts the 12 of the nonce before them: 33.
      const content = [cipher.update(text), cipher.final(), cipher.getAuthTag()]
      return new SealedData(nonce, Buffer.concat(content))
    },
    async decryptAsync({nonce, content}: SealedData, {secret}: EncryptionKey) {
      const decipher = createDecipheriv('aes-256-gcm', secret, nonce).setAuthTag(content.subarray(-16))
      // `final` throws when the tag does not fit the key, nonce and content, so no altered text is
      // returned.
      const text = [decipher.update(content.subarray(0, -16)), decipher.final()]
      // Old Androids leave the room that the tag has taken.
      return new Uint8Array(Buffer.concat(system === 'android' ? [...text, Buffer.alloc(16)] : text))
    },
  }
}
