import {Platform} from 'react-native'
import NfcManager, {NfcAdapter, NfcError, NfcEvents, NfcTech} from 'react-native-nfc-manager'
import type {NfcPlatform} from '#/platform/card-reader/NfcPlatform'

/** Cards of ISO 14443, with any content. */
const android: NfcPlatform = {
  availability,
  async startSession(_, onCard) {
    await NfcManager.start()
    NfcManager.setEventListener(NfcEvents.DiscoverTag, ({id}) => id && onCard(id))
    await NfcManager.registerTagEvent({
      isReaderModeEnabled: true,
      readerModeFlags:
        NfcAdapter.FLAG_READER_NFC_A | NfcAdapter.FLAG_READER_NFC_B | NfcAdapter.FLAG_READER_SKIP_NDEF_CHECK,
    })
  },
  say() {},
  async stopSession() {
    NfcManager.setEventListener(NfcEvents.DiscoverTag, null)
    await NfcManager.unregisterTagEvent()
  },
}

/** The session that is wanted. */
let session: object | undefined

const ios: NfcPlatform = {
  availability,
  async startSession(prompt, onCard, onEnd) {
    await NfcManager.start()
    const own = {}
    session = own
    const isWanted = () => session === own
    void readOn(isWanted, prompt, onCard).then(() => isWanted() && onEnd())
  },
  say: text => void NfcManager.setAlertMessageIOS(text).catch(() => {}),
  async stopSession() {
    session = undefined
    await NfcManager.cancelTechnologyRequest()
  },
}

/** The system ends a session after a minute: another one follows, unless the user has ended it. */
async function readOn(isWanted: () => boolean, prompt: string, onCard: (id: string) => void) {
  while (isWanted()) {
    try {
      await NfcManager.requestTechnology([NfcTech.MifareIOS, NfcTech.IsoDep], {alertMessage: prompt})
      while (isWanted()) {
        // Reading the card's content takes time, and a child does not stand still.
        const card = await NfcManager.getTag({readNdef: false})
        if (card?.id) onCard(card.id)
        await NfcManager.restartTechnologyRequestIOS()
      }
    } catch (error) {
      // Right after one session the system may not be ready for the next.
      if (error instanceof NfcError.SystemBusy) await new Promise(resolve => setTimeout(resolve, 1000))
      else if (!(error instanceof NfcError.Timeout)) return
    }
  }
}

async function availability() {
  // An iPhone is asked about the kind of session that will be opened.
  if (!(await NfcManager.isSupported(Platform.OS === 'ios' ? NfcTech.MifareIOS : ''))) return 'missing'
  return (await NfcManager.isEnabled()) ? 'enabled' : 'disabled'
}

export const nfcPlatform: NfcPlatform = Platform.OS === 'ios' ? ios : android
