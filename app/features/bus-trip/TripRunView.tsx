import {useDeferredValue, useEffect} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyListView} from '#/components/EmptyListView'
import {useFittingSize} from '#/components/FittingText'
import {formatIsoDate, parseSchoolTime} from '#/components/format/dates'
import {useToday} from '#/components/format/useNow'
import {IconButton} from '#/components/IconButton'
import {Text} from '#/components/Text'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {openTripCardScan} from '#/features/bus-trip/openTripCardScan'
import {RoutedBusMapView} from '#/features/bus-trip/RoutedBusMapView'
import {
  asRecorded,
  buildRouteStops,
  isPendingStop,
  nextPendingStopPoint,
  nextToBoard,
  nextToRecord,
  type RouteStop,
} from '#/features/bus-trip/routeStops'
import {busPositionOf} from '#/features/bus-trip/runningTrip'
import {StudentRecordings} from '#/features/bus-trip/StudentRecordings'
import {pickStopPrompt} from '#/features/bus-trip/stopPrompts'
import {TripFocus} from '#/features/bus-trip/TripFocus'
import {TripHead} from '#/features/bus-trip/TripHead'
import {TripPromptBanner} from '#/features/bus-trip/TripPromptBanner'
import {TripStage} from '#/features/bus-trip/TripStage'
import {TripStudentList} from '#/features/bus-trip/TripStudentList'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {contactlessPaymentIcon} from '#/icons/contactlessPaymentIcon'
import {crosshairIcon} from '#/icons/crosshairIcon'
import {gpsSlashIcon} from '#/icons/gpsSlashIcon'
import {listNumbersIcon} from '#/icons/listNumbersIcon'
import {type BusTripRecord, isReturnTrip, type TripManifestEntry} from '#/school/transport/records'
import {useIsSilent} from '#/school/transport/useIsSilent'
import {mayOperateTrips, maySetHomes} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useOwnHolder, usePage} from '#/state/useHolder'

interface RunningTripProps {
  activeTrip: BusTripRecord
  route: readonly RouteStop[]
  focus: TripFocus
  /** The bus has sent no position for a while: there are no times, and parents are not told by themselves. */
  isSilent: boolean
}

const noStops: readonly RouteStop[] = []

const withoutTime = (entry: TripManifestEntry): TripManifestEntry => ({...entry, eta_seconds: null})

/** A running trip: the bus's place, the next step, and the students. */
export function TripRunView({activeTrip}: {activeTrip: BusTripRecord}) {
  const focus = useOwnHolder(() => new TripFocus())
  const trip = useHolder(BusTripCubit)
  const manifest = useHolderState(trip, state => state.manifest)
  const pending = useHolderState(trip, state => state.pendingActions)
  const {counting, last} = useHolderState(focus)
  const {unsent} = useHolderState(service(StudentRecordings))
  const isRecordedHere = useHolderState(trip, () => trip.tracking.ownsTracking)
  // In a dead zone the phone that records the trip still knows where it is.
  const isSilent = useIsSilent(activeTrip.last_location_at) && !isRecordedHere
  const stops = buildRouteStops(activeTrip.direction, isSilent ? manifest.map(withoutTime) : manifest)
  // An old phone takes long to draw the students of a full bus for the first time: taps come in between.
  const isListed = useDeferredValue(stops.length > 0, false)
  const route = asRecorded(stops, unsent)
  const running = {activeTrip, focus, route, isSilent}
  const recorded = asRecorded(stops, new Map([...pending, ...unsent, ...counting]))
  const lastPlace = route.findIndex(({studentUserId}) => studentUserId === last)
  const isLastAwaited = !!nextToBoard(activeTrip.direction, route.slice(lastPlace, lastPlace + 1))
  useEffect(() => {
    const next = nextToBoard(activeTrip.direction, recorded.slice(lastPlace + 1))
    // A driver has no hand free to look for the next one.
    if (next && isListed) focus.moveOn.emit({last, next: next.studentUserId})
    // Once the last one is shown on the bus, his row has grown and moved the next one.
  }, [last, isLastAwaited, isListed])
  useLeadingHome(focus, activeTrip, recorded)
  return (
    <TripStage
      focus={focus}
      map={<RunningTripMap {...running} />}
      head={
        <>
          <TripHead activeTrip={activeTrip} recorded={recorded} isSilent={isSilent} />
          <NextStep {...running} />
        </>
      }
      header={<StudentsHeader activeTrip={activeTrip} />}
    >
      <ScanCardsButton />
      <TripStudentList {...running} route={isListed ? stops : noStops} />
    </TripStage>
  )
}

function RunningTripMap({activeTrip, route, focus}: RunningTripProps) {
  const {t} = useTexts()
  const {highlighted} = useHolderState(focus)
  const trip = useHolder(BusTripCubit)
  const state = useHolderState(trip)
  const isKnown = useHolderState(trip, () => trip.has('manifest'))
  const {direction} = activeTrip
  const bus = busPositionOf(state)
  const homes = route.flatMap(({studentUserId, point, status, stopOrder}) =>
    point ? [{studentUserId, point, status, stopOrder, isHighlighted: highlighted.has(studentUserId)}] : [],
  )
  const centre = bus ?? homes[0]?.point
  if (!centre) return <EmptyListView icon={crosshairIcon} message={t('Waiting for the bus location…')} />
  const school = isReturnTrip(activeTrip) || !isKnown ? undefined : state.schoolPoint
  return (
    <RoutedBusMapView
      centre={centre}
      bus={bus}
      school={state.schoolPoint}
      homes={homes}
      destination={nextPendingStopPoint(direction, route) ?? school}
      fitHandle={focus.camera}
      coveredBy={() => focus.covered}
      onHomesTap={ids => focus.tapHomes(ids)}
    />
  )
}

/** The driver's next step; a tap scrolls to its student. */
function NextStep({activeTrip, route, focus, isSilent}: RunningTripProps) {
  const texts = useTexts()
  const colors = useColors()
  const today = useToday()
  const trip = useHolder(BusTripCubit)
  const state = useHolderState(trip)
  const {direction} = activeTrip
  const bus = busPositionOf(state)
  const notifiesItself = state.bus?.resolved_notify_mode === 'AUTO' && !isSilent
  const schoolEtaSeconds = isSilent ? undefined : state.schoolEtaSeconds
  // Without the students, the driver must not be told to leave.
  const isKnown = useHolderState(trip, () => trip.has('manifest'))
  const prompt =
    isKnown && bus && pickStopPrompt({direction, route, bus, notifiesItself, schoolEtaSeconds}, texts)
  const next = nextToRecord(direction, route)
  const start = parseSchoolTime(activeTrip.started_at)
  const notices = [
    // A trip that was never ended looks like today's, so its start stands above it.
    start &&
      formatIsoDate(start) !== today && {
        icon: calendarBlankIcon,
        text: texts.t('This trip is from an earlier day'),
      },
    (state.gpsStale || isSilent) && {
      icon: gpsSlashIcon,
      text: texts.t(state.gpsStale ? 'Unreliable GPS signal' : 'transport.noRecentPosition'),
    },
  ].filter(notice => !!notice)
  return (
    <>
      {notices.map(notice => (
        <View key={notice.text} style={{borderRadius: corners.medium, backgroundColor: colors.surface}}>
          <TintedNoticeRow {...notice} color={colors.warning} />
        </View>
      ))}
      {prompt ? (
        <TripPromptBanner
          prompt={prompt}
          onPress={next && (() => focus.showStudents([next.studentUserId]))}
        />
      ) : null}
    </>
  )
}

function useLeadingHome(focus: TripFocus, {direction}: BusTripRecord, recorded: readonly RouteStop[]) {
  const trip = useHolder(BusTripCubit)
  const bus = useHolderState(trip, ({busPosition}) => busPosition)
  const aboard = recorded.filter(({status}) => isPendingStop(direction, status))
  const homes = aboard.filter(({point}) => point)
  useEffect(() => focus.stopAt(bus), [aboard.length])
  useEffect(() => {
    // For those who only look on, nothing moves.
    const isRecording = trip.tracking.ownsTracking || focus.state.last
    if (bus && isReturnTrip({direction}) && isRecording) focus.driveOn(bus, homes.length > 0 ? homes : aboard)
  }, [bus])
}

function StudentsHeader({activeTrip}: {activeTrip: BusTripRecord}) {
  const {t} = useTexts()
  const trip = useHolder(BusTripCubit)
  const template = useHolderState(trip, ({templates}) =>
    templates.find(({id}) => id === activeTrip.template_id),
  )
  const mayOrder = maySetHomes(useSession())
  const title = t('Students on the route')
  // On one line, however large: a second one would take the place of a student's buttons.
  const size = useFittingSize([title.replaceAll(' ', '')], 260, 17)
  const reorder = async () => {
    if (!template) return
    await service(Router).push('/supervisor/template-order', template)
    void trip.refreshManifest()
  }
  return (
    <View style={[beside.small, {minHeight: 44, paddingHorizontal: space.large}]}>
      <Text role="heading" size={size} weight="bold" numberOfLines={1} isRoomFixed grow>
        {title}
      </Text>
      {template && mayOrder ? (
        <IconButton icon={listNumbersIcon} label={t('Reorder students')} onPress={reorder} />
      ) : null}
    </View>
  )
}

function ScanCardsButton() {
  const {t} = useTexts()
  const page = usePage()
  const trip = useHolder(BusTripCubit)
  const session = useSession()
  if (!session.studentCardsEnabled || !mayOperateTrips(session)) return null
  return (
    <Button
      look="tinted"
      icon={contactlessPaymentIcon}
      label={t('Scan cards')}
      onPress={() => openTripCardScan(page, trip)}
    />
  )
}
