/*
 * Runs a whole rehearsal: it makes the cubit from the settings that come with the page, has it
 * find a road, and shows a waiting notice until the bus has a position. From then on the map, the
 * driver's prompt and the list of students draw on the same cubit, whose timer moves the bus, and
 * the rows send their recordings back to it. One focus object links map and list, so both mark the
 * same students. When the trip is over, the summary opens.
 */
import {useEffect} from 'react'
import {View} from 'react-native'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {buildRoadRoute} from '#/components/map/buildRoadRoute'
import {RoadRouteRequest} from '#/components/map/RoadRouteRequest'
import {Screen} from '#/components/Screen'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {etaTextOrNull} from '#/features/bus-trip/etaText'
import {TripFocus} from '#/features/bus-trip/TripFocus'
import {TripPromptBanner} from '#/features/bus-trip/TripPromptBanner'
import {StageRow, TripStage} from '#/features/bus-trip/TripStage'
import {TripStudentRow} from '#/features/bus-trip/TripStudentRow'
import type {StudentTripAction} from '#/features/bus-trip/tripStudentActions'
import {SimulationHeader} from '#/features/trip-simulation/SimulationHeader'
import {showSimulationSummary} from '#/features/trip-simulation/showSimulationSummary'
import {simulationPrompt} from '#/features/trip-simulation/simulationPrompt'
import {type TripSimulationConfig, TripSimulationCubit} from '#/features/trip-simulation/TripSimulationCubit'
import {BusMap} from '#/school/transport/BusMap'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolderState, useOwnHolder, usePage} from '#/state/useHolder'

/**
 * Serves the first road and each later replanning; every call gets a request of its own.
 */
const planRoad: ConstructorParameters<typeof TripSimulationCubit>[1] = waypoints =>
  buildRoadRoute(new RoadRouteRequest(), waypoints)

/** The rehearsal of a trip on the map, with all buttons of a real one. */
export function TripSimulationScreen({extra: config}: ScreenProps<TripSimulationConfig>) {
  const {t} = useTexts()
  const page = usePage()
  const trip = useOwnHolder(() => new TripSimulationCubit(config, planRoad))
  // Only two flags are picked from the state here; the components below listen to the changing
  // figures themselves.
  const isReady = useHolderState(trip, ({bus}) => bus !== undefined)
  const isOver = useHolderState(trip, state => state.isOver)
  const question = {title: t('End the simulation?'), message: '', confirmLabel: t('End simulation')}
  useAskBeforeLeaving(true, {question})
  // Must run once for a cubit: `prepareRoute` ends by starting a timer, and two timers would drive
  // the bus at twice its speed.
  useEffect(() => {
    void trip.prepareRoute()
  }, [trip])
  // On a trip to school the cubit turns those still aboard into arrivals before it sets `isOver`,
  // so the stops read here already count them. As `isOver` is the sole dependency, later
  // recordings do not open the dialog again.
  useEffect(() => {
    if (isOver) void showSimulationSummary(page, trip.state.stops)
  }, [isOver])
  return (
    <Screen title={t('Simulation')} subtitle={config.title}>
      {isReady ? <Rehearsal trip={trip} /> : <Preparing />}
    </Screen>
  )
}

function Preparing() {
  const {t} = useTexts()
  return (
    <View role="status" style={{flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.medium}}>
      <Spinner size={32} />
      <Text>{t('Preparing the route…')}</Text>
    </View>
  )
}

interface RehearsalProps {
  trip: TripSimulationCubit
}

function Rehearsal({trip}: RehearsalProps) {
  const texts = useTexts()
  const focus = useOwnHolder(() => new TripFocus(0.3))
  // Worked out from the full state, so the prompt is renewed with each tick; when it is undefined
  // the banner is left out.
  const prompt = simulationPrompt(trip.config, useHolderState(trip), texts)
  return (
    <TripStage
      focus={focus}
      lowest={0.14}
      highest={0.8}
      map={<SimulationMap trip={trip} focus={focus} />}
      head={
        <>
          <SimulationHeader trip={trip} />
          {prompt ? <TripPromptBanner prompt={prompt} /> : null}
        </>
      }
      header={
        <View style={{minHeight: 44, justifyContent: 'center', paddingHorizontal: space.large}}>
          <Text role="heading" variant="subtitle" weight="bold" numberOfLines={1}>
            {texts.t('Students on the route')}
          </Text>
        </View>
      }
    >
      <SimulatedStudents trip={trip} focus={focus} />
    </TripStage>
  )
}

function SimulationMap({trip, focus}: RehearsalProps & {focus: TripFocus}) {
  const {highlighted} = useHolderState(focus)
  const {stops, bus, road, nextStopId} = useHolderState(trip)
  // While the bus holds, the next stop is still the one it stands at, so that home is marked
  // without a tap.
  const heldId = bus?.phase === 'holding' ? nextStopId : undefined
  // Students without a place drop out, but the others keep their numbers: if the second of three
  // has none, the map shows 1 and 3.
  const homes = stops.flatMap(({studentUserId, point, status, number}) =>
    point
      ? [
          {
            studentUserId,
            point,
            status,
            stopOrder: number,
            isHighlighted: studentUserId === heldId || highlighted.has(studentUserId),
          },
        ]
      : [],
  )
  return (
    <BusMap
      autoFit
      centre={trip.config.startPoint}
      bus={bus?.position}
      school={trip.config.schoolPoint}
      homes={homes}
      nextLeg={road}
      fitHandle={focus.camera}
      onHomesTap={ids => focus.tapHomes(ids)}
    />
  )
}

function SimulatedStudents({trip, focus}: RehearsalProps & {focus: TripFocus}) {
  const texts = useTexts()
  const {highlighted} = useHolderState(focus)
  const stops = useHolderState(trip, state => state.stops)
  const act = (studentId: string, action: StudentTripAction) => {
    // `record` does not accept a call, so it is caught here and answered with a notice alone.
    if (action !== 'call') return trip.record(studentId, action)
    const notice = texts.t('(Simulation) In a real trip this opens the parent contact options')
    showAppSnackbar(notice, 'info', 4000)
  }
  // Students without a place are listed too, so that they can be recorded. The bus's position is
  // read at the press, since the bus may have moved on after the rendering.
  return stops.map(stop => (
    <StageRow key={stop.studentUserId} focus={focus} studentUserId={stop.studentUserId}>
      <TripStudentRow
        name={stop.name}
        status={stop.status}
        direction={trip.config.direction}
        stopNumber={stop.number}
        timeText={etaTextOrNull(stop.etaSeconds, texts)}
        notifyInMenu={trip.config.notifiesItself}
        hasLocation={!!stop.point}
        isHighlighted={highlighted.has(stop.studentUserId)}
        onPress={() => focus.locate(stop, trip.state.bus?.position)}
        onAction={action => act(stop.studentUserId, action)}
      />
    </StageRow>
  ))
}
