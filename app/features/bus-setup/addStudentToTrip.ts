import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {keepFromTelling} from '#/components/floating/tellFailure'
import {listText} from '#/components/format/listText'
import type {BusDetailCubit} from '#/features/bus-setup/BusDetailCubit'
import {type StudentBusTrip, type StudentSummary, studentDisplayName} from '#/school/students/records'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {isReturnTrip, type TripTemplateRecord} from '#/school/transport/records'
import {AppException, failureCodeOf} from '#/session/AppException'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import {translate} from '#/shell/texts/translate'
import {runSingleFlight} from '#/state/runSingleFlight'
import type {PageScope} from '#/state/useHolder'

/** Puts a student on a trip, once it is clear what becomes of those that he is on. */
export const addStudentToTrip = (
  page: PageScope,
  detail: BusDetailCubit,
  trip: TripTemplateRecord,
  student: StudentSummary,
) =>
  runSingleFlight('trip-add-student', student.id, async () => {
    if (
      student.bus_trip_directions.length > 0 &&
      !(await confirmMoveFromOtherTrip(page, detail, trip, student))
    )
      return
    try {
      await detail.addStudentToTrip(trip.id, student.user_id)
    } catch (error) {
      if (!(error instanceof AppException) || failureCodeOf(error) !== 'BUS_ENROLLMENT_REQUIRED') return
      keepFromTelling(error)
      const action = translate('enroll.busEnrollAction')
      const question = {title: action, message: error.message, confirmLabel: action}
      if (!(await showConfirmDialog(page, question))) return
      await detail.enrollAndAdd(trip.id, student.user_id).catch(() => {})
    }
  })

/** Nobody rides two buses in one direction: whoever comes leaves the other. */
async function confirmMoveFromOtherTrip(
  page: PageScope,
  detail: BusDetailCubit,
  trip: TripTemplateRecord,
  student: StudentSummary,
): Promise<boolean> {
  const own = [trip.id, trip.paired_template_id]
  const isCovered = (isPickup: boolean) => !!trip.paired_template_id || isPickup !== isReturnTrip(trip)
  // Without knowing which trips they are, one can still ask.
  const all = await service(StudentsRepository)
    .getStudentBusTrips(student.id)
    .catch(() => undefined)
  const others = all?.filter(({templateId}) => !own.includes(templateId))
  if (others?.length === 0) return true
  const leaving = others?.filter(({isPickup}) => isCovered(isPickup))
  const willMove =
    leaving !== undefined
      ? leaving.length > 0
      : student.bus_trip_directions.some(way => isCovered(way === 'GO_TO_SCHOOL'))
  const otherTripLabel = ({templateId, isPickup, busName}: StudentBusTrip) =>
    detail.state.bus?.trip_templates.find(({id}) => id === templateId)?.name ??
    [busName, translate(isPickup ? 'Morning pickup' : 'Return trip')].filter(Boolean).join(' · ')
  const trips = listText(
    (willMove ? leaving : others)?.map(otherTripLabel) ?? [],
    service(LanguageCubit).state,
  )
  const message = willMove
    ? others
      ? translate('transport.people.otherTrip.move', {trips})
      : translate('This student is already on another trip and will be moved from it to this trip.')
    : others
      ? translate('transport.people.otherTrip.keep', {trips})
      : translate('transport.people.otherTrip.keepGeneric')
  return showConfirmDialog(page, {
    title: translate(willMove ? 'Confirm the move' : 'transport.people.otherTrip.title'),
    subject: studentDisplayName(student),
    message,
    confirmLabel: translate(willMove ? 'Move' : 'Add'),
    isDestructive: willMove,
  })
}
