import {memo} from 'react'
import type {BusTripDirection} from '#/api/types.generated'
import {EmptyStateView} from '#/components/EmptyStateView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {useMapPointChoice} from '#/components/map/useMapPointChoice'
import {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {etaTextOrNull} from '#/features/bus-trip/etaText'
import type {RouteStop} from '#/features/bus-trip/routeStops'
import {busPositionOf} from '#/features/bus-trip/runningTrip'
import {StudentRecordings} from '#/features/bus-trip/StudentRecordings'
import {showTripContactsSheet} from '#/features/bus-trip/showTripContactsSheet'
import type {TripFocus} from '#/features/bus-trip/TripFocus'
import {StageRow} from '#/features/bus-trip/TripStage'
import {TripStudentRow} from '#/features/bus-trip/TripStudentRow'
import {type StudentTripAction, settlesBoarding} from '#/features/bus-trip/tripStudentActions'
import {undoSeconds} from '#/features/bus-trip/UndoCountdown'
import {showBusStudentSheet} from '#/features/student-locations/showBusStudentSheet'
import {busIcon} from '#/icons/busIcon'
import type {BusTripRecord} from '#/school/transport/records'
import {maySetHomes} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {equalValues} from '#/state/equalValues'
import {runSingleFlight} from '#/state/runSingleFlight'
import {type PageScope, useHolder, useHolderState, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface TripStudentListProps {
  activeTrip: BusTripRecord
  route: readonly RouteStop[]
  focus: TripFocus
  /** The bus has sent no position for a while: parents are not told by themselves. */
  isSilent: boolean
}

/** The students of a running trip in the order of their stops. Each row keeps its countdown: none is taken away. */
export function TripStudentList({activeTrip, route, focus, isSilent}: TripStudentListProps) {
  const texts = useTexts()
  const trip = useHolder(BusTripCubit)
  const {status, error, reload} = useLoads(trip, 'manifest')
  const isBeingDrawn = useHolderState(trip, ({manifest}) => manifest.length > 0)
  if (route.length === 0) {
    if (status === 'failure') return <ErrorNotice error={error} onRetry={reload} />
    const isLoading = status === 'loading' || isBeingDrawn
    const message = texts.t(isLoading ? 'Loading trip roster…' : 'No students on this trip yet')
    return <EmptyStateView icon={busIcon} message={message} />
  }
  return route.map(({etaSeconds, ...stop}) => (
    <StopRow
      key={stop.studentUserId}
      focus={focus}
      direction={activeTrip.direction}
      stop={stop}
      timeText={etaTextOrNull(etaSeconds, texts)}
      isSilent={isSilent}
    />
  ))
}

type Stop = Omit<RouteStop, 'etaSeconds'>

interface StopRowProps {
  focus: TripFocus
  direction: BusTripDirection
  stop: Stop
  timeText: string | undefined
  isSilent: boolean
}

/** All students are loaded anew whenever one of them gets on: only his row must be drawn again. */
const StopRow = memo(function StopRow({focus, direction, stop, timeText, isSilent}: StopRowProps) {
  const {studentUserId: id} = stop
  const page = usePage()
  const trip = useHolder(BusTripCubit)
  const maySet = maySetHomes(useSession())
  const choosePoint = useMapPointChoice(point => trip.setStudentHomeLocation(id, point))
  return (
    <StageRow focus={focus} studentUserId={id}>
      <TripStudentRow
        name={stop.name}
        status={stop.status}
        direction={direction}
        stopNumber={stop.stopOrder}
        timeText={timeText}
        pendingAction={useHolderState(trip, state => state.pendingActions.get(id))}
        unsentAction={useHolderState(service(StudentRecordings), ({unsent}) => unsent.get(id))}
        notifyInMenu={useHolderState(trip, ({bus}) => bus?.resolved_notify_mode === 'AUTO') && !isSilent}
        hasLocation={!!stop.point}
        isHighlighted={useHolderState(focus, ({highlighted}) => highlighted.has(id))}
        onPress={() => focus.locate(stop, busPositionOf(trip.state))}
        onReviewLocationRequest={
          maySet && stop.isLocationReviewPending && stop.location
            ? () => openHomeLocationReview(page, trip, stop)
            : undefined
        }
        onCountdown={action => focus.count(id, action)}
        onChangeLocation={
          maySet ? () => void choosePoint({startPoint: stop.point, title: stop.name}) : undefined
        }
        onAction={action => {
          act(page, trip, action, stop)
          // A status that is recorded at once gets as much time for a double tap as one that can be undone.
          const rest = action === 'board' ? 0 : undoSeconds * 1000
          if (settlesBoarding(action)) setTimeout(() => focus.goOn(id), rest)
        }}
      />
    </StageRow>
  )
}, equalValues)

function act(page: PageScope, trip: BusTripCubit, action: StudentTripAction, stop: Stop) {
  if (action === 'call') void openStudentContacts(page, trip, stop)
  else void trip.runStudentAction(action, stop.studentUserId)
}

const openStudentContacts = (page: PageScope, trip: BusTripCubit, {studentUserId, name}: Stop) =>
  runSingleFlight('trip-contacts', studentUserId, async () => {
    const contacts = await trip.loadStudentContacts(studentUserId)
    if (contacts) await showTripContactsSheet(page, {studentName: name, contacts})
  })

function openHomeLocationReview(page: PageScope, trip: BusTripCubit, {studentUserId, name, location}: Stop) {
  const onReviewed = () => void trip.refreshManifest()
  if (location) void showBusStudentSheet(page, {studentUserId, name, location, onReviewed})
}
