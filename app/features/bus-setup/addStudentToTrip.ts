import {type Question, showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {keepFromTelling} from '#/components/floating/tellFailure'
import {isolatedName} from '#/components/format/isolatedText'
import {listText} from '#/components/format/listText'
import type {BusDetailCubit} from '#/features/bus-setup/BusDetailCubit'
import {say} from '#/platform/spoken'
import {type StudentBusTrip, type StudentSummary, studentDisplayName} from '#/school/students/records'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {BusRepository} from '#/school/transport/BusRepository'
import {isReturnTrip, type TripTemplateRecord} from '#/school/transport/records'
import {warningOfRunningTrip} from '#/school/transport/warningOfRunningTrip'
import {AppException, failureCodeOf} from '#/session/AppException'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import {translate} from '#/shell/texts/translate'
import {runSingleFlight} from '#/state/runSingleFlight'
import type {PageScope} from '#/state/useHolder'

/** Puts a student on a trip, after a question about his other trips. */
export const addStudentToTrip = (
  page: PageScope,
  detail: BusDetailCubit,
  trip: TripTemplateRecord,
  student: StudentSummary,
) =>
  runSingleFlight('trip-add-student', student.id, async () => {
    const warning = warningOfRunningTrip(trip, studentDisplayName(student))
    const question =
      student.bus_trip_directions.length > 0 ? await describeMove(detail, trip, student) : undefined
    if (question) {
      const message = [question.message, await warning].filter(Boolean).join('\n\n')
      if (!(await showConfirmDialog(page, {...question, message}))) return
    }
    const tell = async () => {
      // For a screen reader: others see how the row leaves the list.
      say(translate('{name} was added', {name: isolatedName(studentDisplayName(student))}))
      const text = question ? undefined : await warning
      if (text) showAppSnackbar(text, 'warning')
    }
    try {
      await detail.addStudentToTrip(trip.id, student.user_id)
      void tell()
    } catch (error) {
      if (!(error instanceof AppException) || failureCodeOf(error) !== 'BUS_ENROLLMENT_REQUIRED') return
      keepFromTelling(error)
      const action = translate('enroll.busEnrollAction')
      const enrollment = {title: action, message: error.message, confirmLabel: action}
      if (!(await showConfirmDialog(page, enrollment))) return
      await detail.enrollAndAdd(trip.id, student.user_id).then(tell, () => {})
    }
  })

/** Says which trips a student leaves: nobody rides two buses in one direction. Undefined without any. */
async function describeMove(
  detail: BusDetailCubit,
  trip: TripTemplateRecord,
  student: StudentSummary,
): Promise<Question | undefined> {
  const isCovered = (isPickup: boolean) => !!trip.paired_template_id || isPickup !== isReturnTrip(trip)
  // The question can do without the trips' names.
  const others = await findOtherTrips(trip, student, isCovered).catch(() => undefined)
  if (others?.all.length === 0) return undefined
  const willMove = others
    ? others.leaving.length > 0
    : student.bus_trip_directions.some(way => isCovered(way === 'GO_TO_SCHOOL'))
  const otherTripLabel = ({templateId, isPickup, busName}: StudentBusTrip) =>
    detail.state.bus?.trip_templates.find(({id}) => id === templateId)?.name ??
    [busName, translate(isPickup ? 'Morning pickup' : 'Return trip')].filter(Boolean).join(' · ')
  const namesOf = (trips: readonly StudentBusTrip[]) => ({
    trips: listText(trips.map(otherTripLabel), service(LanguageCubit).state),
  })
  const describe = () => {
    if (!others) {
      return willMove
        ? translate('This student is already on another trip and will be moved from it to this trip.')
        : translate('transport.people.otherTrip.keepGeneric')
    }
    const {all, leaving, lost} = others
    if (!willMove) return translate('transport.people.otherTrip.keep', namesOf(all))
    const move = translate('transport.people.otherTrip.move', namesOf(leaving))
    return lost ? `${move}\n\n${translate('transport.rideLost', namesOf([lost]))}` : move
  }
  return {
    title: translate(willMove ? 'Confirm the move' : 'transport.people.otherTrip.title'),
    subject: studentDisplayName(student),
    message: describe(),
    confirmLabel: translate(willMove ? 'Move' : 'Add'),
    isDestructive: willMove,
  }
}

/** The student's other trips: those that he leaves for this one, and the ride home that he loses with them. */
async function findOtherTrips(
  {id, paired_template_id}: TripTemplateRecord,
  student: StudentSummary,
  isCovered: (isPickup: boolean) => boolean,
) {
  const trips = await service(StudentsRepository).getStudentBusTrips(student.id)
  const all = trips.filter(({templateId}) => ![id, paired_template_id].includes(templateId))
  const leaving = all.filter(({isPickup}) => isCovered(isPickup))
  const pickup = leaving.find(({isPickup}) => isPickup)
  const rideHome = all.find(one => !leaving.includes(one) && one.busId === pickup?.busId)
  if (!pickup || !rideHome) return {all, leaving}
  // Where a ride to school and one home belong together, a student who leaves the first also leaves the second.
  const {trip_templates} = await service(BusRepository).getBus(pickup.busId)
  const isPair = trip_templates.some(
    one => one.id === pickup.templateId && one.paired_template_id === rideHome.templateId,
  )
  return {all, leaving, lost: isPair ? rideHome : undefined}
}
