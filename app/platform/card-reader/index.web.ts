import type {NfcPlatform} from '#/platform/card-reader/NfcPlatform'

/** Browsers read no cards. */
export const nfcPlatform: NfcPlatform = {
  availability: async () => 'missing',
  startSession: async () => {},
  say() {},
  stopSession: async () => {},
}
