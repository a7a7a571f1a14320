import {useRef, useState} from 'react'
import {ScrollView, View} from 'react-native'
import {Button} from '#/components/Button'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {Text} from '#/components/Text'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {buildRouteStops, nextPendingStop, type RouteStop} from '#/features/bus-trip/routeStops'
import {busPositionOf} from '#/features/bus-trip/runningTrip'
import {scanTripCards} from '#/features/bus-trip/scanTripCards'
import {pickStopPrompt} from '#/features/bus-trip/stopPrompts'
import {TripHead} from '#/features/bus-trip/TripHead'
import {TripPromptBanner} from '#/features/bus-trip/TripPromptBanner'
import {TripStudentList} from '#/features/bus-trip/TripStudentList'
import type {BusTripRecord} from '#/features/transport/records'
import {contactlessPaymentIcon} from '#/icons/contactlessPaymentIcon'
import {gpsSlashIcon} from '#/icons/gpsSlashIcon'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

const nobody: ReadonlySet<string> = new Set()

/** A trip under way: where the bus is, what is next, and the students. */
export function TripRunView({activeTrip}: {activeTrip: BusTripRecord}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const trip = useHolder(BusTripCubit)
  const state = useHolderState(trip)
  const {direction} = activeTrip
  const route = buildRouteStops(direction, state.manifest)
  const bus = busPositionOf(state)
  const [highlighted, setHighlighted] = useState(nobody)
  const rows = useRef(new Map<string, View>())
  const list = useRef<ScrollView>(null)
  const content = useRef<View>(null)

  const locate = (stop: RouteStop) => {
    if (highlighted.size === 1 && highlighted.has(stop.studentUserId)) return setHighlighted(nobody)
    if (!stop.point) return showAppSnackbar(t('No location set'))
    setHighlighted(new Set([stop.studentUserId]))
  }
  const prompt =
    bus &&
    pickStopPrompt(
      {
        direction,
        route,
        bus,
        notifiesItself: state.bus?.resolved_notify_mode === 'AUTO',
        schoolEtaSeconds: state.schoolEtaSeconds,
      },
      texts,
    )
  const next = nextPendingStop(direction, route)
  const showRow = (id: string) => {
    setHighlighted(new Set([id]))
    requestAnimationFrame(() => {
      const row = rows.current.get(id)
      if (row && content.current) {
        row.measureLayout(content.current, (_, top) => list.current?.scrollTo({y: Math.max(0, top - 24)}))
      }
    })
  }
  return (
    <View style={{flex: 1, alignSelf: 'center', width: '100%', maxWidth: 720}}>
      <View style={{gap: 8, padding: 12}}>
        <TripHead activeTrip={activeTrip} />
        {state.gpsStale ? (
          <TintedNoticeRow icon={gpsSlashIcon} color={colors.warning} text={t('Unreliable GPS signal')} />
        ) : null}
        {prompt ? (
          <TripPromptBanner prompt={prompt} onPress={next && (() => showRow(next.studentUserId))} />
        ) : null}
      </View>
      <ScrollView ref={list} contentContainerStyle={{paddingHorizontal: 12, paddingBottom: 24}}>
        <View ref={content} style={{gap: 8}}>
          <Text role="heading" variant="subtitle" weight="bold">
            {t('Students on the route')}
          </Text>
          <ScanCardsButton />
          <TripStudentList
            activeTrip={activeTrip}
            route={route}
            highlighted={highlighted}
            onLocate={locate}
            rows={rows}
          />
        </View>
      </ScrollView>
    </View>
  )
}

function ScanCardsButton() {
  const {t} = useTexts()
  const page = usePage()
  const trip = useHolder(BusTripCubit)
  if (!useSession().studentCardsEnabled) return null
  return (
    <Button
      look="tinted"
      icon={contactlessPaymentIcon}
      label={t('Scan cards')}
      onPress={() => scanTripCards(page, trip)}
    />
  )
}
