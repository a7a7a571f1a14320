/*
 * Runs the whole course from a tap on a student to the saved change. `showStudentOfMap` first
 * makes sure that the trips are loaded, then shows the student's sheet, and passes the chosen
 * action to one of the functions below. These ask for a trip or a confirmation where needed, let
 * the cubit make the change inside `change`, and only then report with a snackbar. Closing a
 * picker or declining a dialog ends the course without a change.
 */
import {showLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {tellFailure} from '#/components/floating/tellFailure'
import {isolatedName} from '#/components/format/isolatedText'
import {saveOnce} from '#/components/saveOnce'
import {
  type FocusedTrip,
  isOverCapacity,
  type StudentDistributionCubit,
} from '#/features/student-distribution/StudentDistributionCubit'
import {showRemovalChoiceSheet} from '#/features/student-distribution/showRemovalChoiceSheet'
import {showStudentDistributionSheet} from '#/features/student-distribution/showStudentDistributionSheet'
import {tripLabel} from '#/features/student-distribution/tripLabel'
import {
  type DistributionStudent,
  isSameTrip,
  lostRideHome,
  membershipsOfStudent,
  rowsLosingTemplates,
  type TripIndex,
  type TripMembership,
  templateIdsOf,
  tripRowsOfStudent,
} from '#/features/student-distribution/tripMemberships'
import type {BusOverviewRow} from '#/school/transport/busOverviewRows'
import {showTripPickerSheet} from '#/school/transport/showTripPickerSheet'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

const texts = {t: translate}

/** Shows a student of the map, and makes the chosen change. */
export async function showStudentOfMap(
  page: PageScope,
  map: StudentDistributionCubit,
  userId: string,
): Promise<void> {
  // The id may no longer be among the students, and then the tap does nothing.
  const student = map.state.students.get(userId)
  if (!student) return
  await waitForTrips(map, [student])
  // Without the trips he would seem to be on none.
  if (!map.has('trips')) return tellFailure(map.state.loads.trips?.error)
  // Read after the wait, as the index may have been filled only by it.
  const rows = tripRowsOfStudent(student, map.state.trips)
  // Kept from before the sheet opens, so 'thisTrip' acts on the trip that the sheet named, even if
  // another is chosen meanwhile.
  const {focus} = map.state
  const action = await showStudentDistributionSheet(page, {student, rows, focus})
  if (action === 'thisTrip' && focus) await toggleTrip(page, map, student, focus)
  if (action === 'changeTrip') await pickAndMoveToTrip(page, map, student)
  if (action === 'removeFromTrip') await confirmAndRemoveFromTrip(page, map, student)
  if (action === 'manageTrip') {
    // With exactly one trip there is nothing to pick, so the map turns to it at once.
    if (rows.length === 1) await map.focusTrip(rows[0]!)
    else await pickTripAndFocus(page, map)
  }
}

/** Covers the map while the trips are loaded, so that a tap shows at once that it was heard. */
export async function waitForTrips(
  map: StudentDistributionCubit,
  riders: readonly DistributionStudent[],
): Promise<void> {
  // Without an overlay `hide` is undefined, which `finally` accepts. With one, it is taken away
  // after a failure too.
  const hide = map.has('trips') ? undefined : showLoadingOverlay()
  await map.ensureTripRowsLoaded(riders).finally(hide)
}

export async function pickTripAndFocus(page: PageScope, map: StudentDistributionCubit): Promise<void> {
  const row = await showTripPickerSheet(page)
  if (row) await map.focusTrip(row)
}

/**
 * Joining, moving and removing share one name, so for the same student they count as the same
 * save.
 */
const change = (userId: string, action: () => Promise<unknown>) => saveOnce('trip-move', userId, action)

const warnOfCapacity = () => showAppSnackbar(translate('transport.dist.capacityWarn'), 'warning')

async function toggleTrip(
  page: PageScope,
  map: StudentDistributionCubit,
  student: DistributionStudent,
  trip: FocusedTrip,
) {
  const {trips} = map.state
  // Worked out from the members that the sheet was opened with; leaving needs no question.
  const isJoining = !trip.members?.has(student.user_id)
  // A tapped student joins at once, unless he would lose his ride home.
  if (
    isJoining &&
    lostRideHome(student, trip.row, trips) &&
    !(await confirmMove(page, student, trip.row, trips))
  )
    return
  await change(student.user_id, async () => {
    await map.toggleTrip(student, trip)
    // Read anew, since `trip` is still the value from before the change. A student who has just
    // left is not among the members, so leaving brings no warning.
    const {focus} = map.state
    if (focus?.members?.has(student.user_id) && isOverCapacity(focus)) warnOfCapacity()
  })
}

/**
 * Lists the new trip, then each trip that loses rides. Say he has both rides of trip A and moves
 * to a trip that only goes to school: A is listed without a direction, as both its rides go, and
 * after a blank line comes the warning about his lost ride home.
 */
function confirmMove(page: PageScope, student: DistributionStudent, row: BusOverviewRow, trips: TripIndex) {
  const ride = lostRideHome(student, row, trips)
  const lines = [
    `${translate('Will be added to')}: ${tripLabel(row, texts)}`,
    ...rowsLosingTemplates(student, row, trips).map(
      ({row, lostIds}) => `${translate('Will be removed from')}: ${tripLabel(row, texts, lostIds)}`,
    ),
    ...(ride ? ['', translate('transport.rideLost', {trips: isolatedName(ride)})] : []),
  ]
  return showConfirmDialog(page, {
    title: translate('Confirm the move'),
    message: lines.join('\n'),
    confirmLabel: translate('Move'),
  })
}

async function pickAndMoveToTrip(
  page: PageScope,
  map: StudentDistributionCubit,
  student: DistributionStudent,
) {
  const {trips} = map.state
  // All rides of his trips, including those that he does not take himself.
  const own = tripRowsOfStudent(student, trips).flatMap(templateIdsOf)
  const row = await showTripPickerSheet(page, {
    title: translate('transport.dist.moveToOther'),
    excludedTemplateIds: new Set(own),
  })
  // Unlike a tap on the chosen trip, a move by the picker is confirmed each time.
  if (!row || !(await confirmMove(page, student, row, trips))) return
  await change(student.user_id, async () => {
    await map.assignToTrip(student, row)
    const {focus} = map.state
    // The capacity is checked only where the new trip is the one chosen on the map. The warning
    // then takes the place of the success message.
    if (isSameTrip(row, focus?.row) && isOverCapacity(focus)) warnOfCapacity()
    else showAppSnackbar(translate('Student moved'), 'success')
  })
}

async function confirmAndRemoveFromTrip(
  page: PageScope,
  map: StudentDistributionCubit,
  student: DistributionStudent,
) {
  const memberships = membershipsOfStudent(student, map.state.trips)
  // Trips on whose bus he has no enrolment are not among the memberships. Several are offered for
  // choice, while a single one only needs a yes.
  const chosen =
    memberships.length > 1
      ? await showRemovalChoiceSheet(page, memberships)
      : await confirmRemoval(page, memberships)
  // Stops for a closed sheet (undefined) as well as for an empty list.
  if (!chosen?.length) return
  await change(student.user_id, async () => {
    await map.removeMemberships(student, chosen)
    showAppSnackbar(translate('Student removed'), 'success')
  })
}

async function confirmRemoval(page: PageScope, memberships: readonly TripMembership[]) {
  const [only] = memberships
  if (!only) return []
  const isConfirmed = await showConfirmDialog(page, {
    title: translate('transport.dist.removeFromTrip'),
    subject: tripLabel(only.row, texts, only.templateIds),
    message: [
      translate('transport.dist.removeQuestion'),
      only.templateIds.size > 1 ? translate('Linked trips — removal covers pickup and return') : '',
    ]
      .filter(Boolean)
      .join('\n'),
    confirmLabel: translate('Remove'),
    isDestructive: true,
  })
  // Answers with a list, like the choice sheet, so that the caller can treat both alike.
  return isConfirmed ? memberships : []
}
