import {useEffect, useRef, useState} from 'react'
import {ScrollView, useWindowDimensions, View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {Icon} from '#/components/Icon'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {NfcCardReader, type NfcScanAvailability, type NfcTagRead} from '#/features/cards/NfcCardReader'
import {type CardScanLogEntry, failedScanEntry} from '#/features/cards/scanLog'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {contactlessPaymentIcon} from '#/icons/contactlessPaymentIcon'
import {infoIcon} from '#/icons/infoIcon'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import {tremble} from '#/platform/haptics'
import {keepAwakeHolders} from '#/platform/keep-awake'
import {lifecycle} from '#/platform/lifecycle'
import {AlertView, SpokenNews} from '#/platform/spoken'
import {AppException} from '#/session/AppException'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {stacked} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'
import {useLatest} from '#/state/useLatest'

interface CardScan {
  title: string
  /** "Hold the card near the phone" unless told otherwise. */
  prompt?: string
  /** For a sheet that wants one card alone. */
  closeOnSuccess?: boolean
  /** Uses the card, and answers with the line for the list. */
  onScan: (read: NfcTagRead) => Promise<CardScanLogEntry>
}

/** Reads cards for as long as the sheet is open. */
export const showCardScanSheet = (page: PageScope, scan: CardScan): Promise<unknown> =>
  openSheet(page, close => <NfcScanPanel {...scan} onClose={close} />)

const mostEntries = 20

interface LoggedScan extends CardScanLogEntry {
  readonly key: number
}

function NfcScanPanel({title, prompt, closeOnSuccess, onScan, onClose}: CardScan & {onClose: () => void}) {
  const {t} = useTexts()
  const [availability, setAvailability] = useState<NfcScanAvailability>()
  const {log, recorded, waiting, handleRead} = useScanLog(onScan, closeOnSuccess ? onClose : undefined)
  const [session, setSession] = useState(0)
  useCards(title, handleRead, setAvailability, session)
  const readAgain = () => {
    setAvailability(undefined)
    setSession(session + 1)
  }
  const {height} = useWindowDimensions()
  return (
    <View style={{flexShrink: 1, gap: space.large}}>
      <Text role="heading" variant="title">
        {title}
      </Text>
      {availability === 'unsupported' || availability === 'disabled' ? (
        <NfcUnavailablePanel availability={availability} />
      ) : (
        <View style={{alignItems: 'center', gap: space.medium, paddingVertical: space.medium}}>
          <ReaderSign isBusy={waiting > 0 || !availability} />
          {availability === 'ended' ? (
            <Button label={t('Scan cards')} onPress={readAgain} />
          ) : (
            <Text align="center">{prompt ?? t('Hold the card near the phone')}</Text>
          )}
          {recorded > 0 ? (
            <Text weight="bold" tone="accent">
              {`${t('Recorded so far')} ${recorded}`}
            </Text>
          ) : null}
        </View>
      )}
      <ScrollView aria-live="polite" style={{flexGrow: 0, maxHeight: 0.4 * height}}>
        {log.length === 0 ? (
          <Text tone="muted" align="center">
            {t('No cards scanned yet')}
          </Text>
        ) : (
          <View style={stacked.small}>
            {log.map((entry, index) => (
              <CardScanLogRow key={entry.key} entry={entry} isLatest={index === 0} />
            ))}
          </View>
        )}
      </ScrollView>
    </View>
  )
}

/** Reads while the program is on the screen; once more with each `session`. */
function useCards(
  prompt: string,
  onRead: (read: NfcTagRead) => void,
  tell: (availability: NfcScanAvailability) => void,
  session: number,
) {
  const latest = useLatest(onRead)
  useEffect(() => {
    const reader = service(NfcCardReader)
    const owner = {}
    let isShown = true
    const startReading = () =>
      reader.read(
        prompt,
        read => latest.current(read),
        availability => isShown && tell(availability),
      )
    let stop = startReading()
    const forget = lifecycle.listen(isInForeground => {
      stop()
      if (isInForeground) stop = startReading()
    })
    keepAwakeHolders.acquire(owner)
    return () => {
      isShown = false
      keepAwakeHolders.release(owner)
      forget()
      stop()
    }
  }, [prompt, tell, session])
}

/**
 * The outcomes of the cards so far. At a gate the next child does not wait for the answer to the one before: each card
 * is sent at once. `onSuccess` is for a sheet that wants one card: it takes no other while one is on its way.
 */
function useScanLog(
  onScan: (read: NfcTagRead) => Promise<CardScanLogEntry>,
  onSuccess: (() => void) | undefined,
) {
  const [log, setLog] = useState<readonly LoggedScan[]>([])
  const [recorded, setRecorded] = useState(0)
  const [waiting, setWaiting] = useState(0)
  const onTheirWay = useRef(new Set<string>())
  const nextKey = useRef(0)

  async function handleRead(read: NfcTagRead) {
    const busy = onTheirWay.current
    if (busy.has(read.tagId) || (onSuccess && busy.size > 0)) return
    busy.add(read.tagId)
    setWaiting(busy.size)
    try {
      const entry = await onScan(read).catch(error => {
        if (!(error instanceof AppException)) throw error
        return failedScanEntry(error)
      })
      service(NfcCardReader).say([entry.title, entry.detail].filter(Boolean).join(', '))
      const key = nextKey.current++
      setLog(before => [{...entry, key}, ...before].slice(0, mostEntries))
      if (entry.kind === 'success') setRecorded(count => count + 1)
      if (entry.kind !== 'neutral') tremble(entry.kind === 'success' ? 'medium' : 'heavy')
      if (entry.kind === 'success') onSuccess?.()
    } finally {
      busy.delete(read.tagId)
      setWaiting(busy.size)
    }
  }
  return {log, recorded, waiting, handleRead}
}

function ReaderSign({isBusy}: {isBusy: boolean}) {
  const colors = useColors()
  return isBusy ? (
    <Spinner size={48} />
  ) : (
    <Icon icon={contactlessPaymentIcon} size={48} color={colors.asText(colors.brand)} />
  )
}

function NfcUnavailablePanel({availability}: {availability: 'unsupported' | 'disabled'}) {
  const {t} = useTexts()
  const colors = useColors()
  const text = t(
    availability === 'disabled'
      ? 'NFC is turned off — enable it in settings'
      : 'This device has no NFC reader',
  )
  return (
    <AlertView
      text={text}
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.medium,
        padding: space.large,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(colors.error, tinted),
      }}
    >
      <Icon icon={contactlessPaymentIcon} color={colors.asText(colors.error)} />
      <Text tone="error" grow>
        {text}
      </Text>
    </AlertView>
  )
}

/** The latest outcome is read from an arm's length. */
function CardScanLogRow({entry: {title, detail, kind}, isLatest}: {entry: LoggedScan; isLatest: boolean}) {
  const colors = useColors()
  const look = {
    success: {icon: checkCircleIcon, color: colors.success},
    neutral: {icon: infoIcon, color: colors.mutedText},
    failure: {icon: warningCircleIcon, color: colors.error},
  }[kind]
  const content = colors.asText(look.color)
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.medium,
        padding: isLatest ? space.large : space.medium,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(look.color, isLatest ? 0.18 : 0.1),
      }}
    >
      <Icon icon={look.icon} size={isLatest ? 36 : 22} color={content} />
      {isLatest ? <SpokenNews text={[title, detail].filter(Boolean).join(', ')} /> : null}
      <View style={{flex: 1}}>
        <Text variant={isLatest ? 'title' : 'body'} weight="bold" color={content}>
          {title}
        </Text>
        {detail ? (
          <Text variant="label" weight="regular">
            {detail}
          </Text>
        ) : null}
      </View>
    </View>
  )
}
