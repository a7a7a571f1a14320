import type {StudentMapPinFields} from '#/school/students/fragments.generated'
import type {BusOverviewRow} from '#/school/transport/busOverviewRows'
import {isReturnTrip, type TripTemplateRecord} from '#/school/transport/records'

/** A student's place on a bus. */
interface BusEnrollmentRef {
  readonly busId: string
  readonly busStudentId: string
}

/** A student on the map, with his trips. */
export interface DistributionStudent extends Omit<StudentMapPinFields, 'bus_students'> {
  readonly busEnrollments: readonly BusEnrollmentRef[]
  readonly tripTemplateIds: ReadonlySet<string>
}

export const distributionStudent = ({
  bus_students,
  ...student
}: StudentMapPinFields): DistributionStudent => ({
  ...student,
  busEnrollments: bus_students.map(({id, bus_id}) => ({busId: bus_id, busStudentId: id})),
  tripTemplateIds: new Set(
    bus_students.flatMap(({template_memberships}) =>
      template_memberships.map(({template_id}) => template_id),
    ),
  ),
})

/** One trip of a student. */
export interface TripMembership {
  readonly busStudentId: string
  readonly row: BusOverviewRow
  /** The student's rides of this trip: to school, home, or both. */
  readonly templateIds: ReadonlySet<string>
  readonly primaryTemplateId: string
}

/** The school's trips, by the ids of their rides. */
export type TripIndex = ReadonlyMap<string, BusOverviewRow>

export const tripIndexOf = (rows: readonly BusOverviewRow[]): TripIndex =>
  new Map(rows.flatMap(row => row.templates.map(({id}) => [id, row] as const)))

/** Whether these are the same trip, though perhaps loaded twice. */
export const isSameTrip = (one: BusOverviewRow, other: BusOverviewRow | undefined): boolean =>
  one.templates[0].id === other?.templates[0].id

export const templateIdsOf = ({templates}: BusOverviewRow): readonly string[] => templates.map(({id}) => id)

export const tripRowsOfStudent = (
  {tripTemplateIds}: DistributionStudent,
  trips: TripIndex,
): readonly BusOverviewRow[] => [
  ...new Set([...tripTemplateIds].map(id => trips.get(id)).filter(row => row !== undefined)),
]

export const busStudentIdForBus = (
  {busEnrollments}: DistributionStudent,
  busId: string,
): string | undefined => busEnrollments.find(enrollment => enrollment.busId === busId)?.busStudentId

/** The trips from which the student can be taken. */
export const membershipsOfStudent = (
  student: DistributionStudent,
  trips: TripIndex,
): readonly TripMembership[] =>
  tripRowsOfStudent(student, trips).flatMap(row => {
    const busStudentId = busStudentIdForBus(student, row.bus.id)
    const own = templateIdsOf(row).filter(id => student.tripTemplateIds.has(id))
    return busStudentId ? [{busStudentId, row, templateIds: new Set(own), primaryTemplateId: own[0]!}] : []
  })

/** The rides that a student loses with a new trip: nobody rides two buses in one direction. */
export function displacedTemplateIds(
  {tripTemplateIds}: DistributionStudent,
  target: BusOverviewRow,
  trips: TripIndex,
): ReadonlySet<string> {
  const [first] = target.templates
  const kept = new Set([...templateIdsOf(target), first.paired_template_id])
  const isCovered = ({direction}: TripTemplateRecord) =>
    !!first.paired_template_id || direction === first.direction
  const displaced = new Set<string>()
  for (const id of tripTemplateIds) {
    const template = trips.get(id)?.templates.find(template => template.id === id)
    if (kept.has(id) || !template || !isCovered(template)) continue
    displaced.add(id)
    // A student who loses his ride to school also loses the one home that belongs to it.
    if (template.direction === 'GO_TO_SCHOOL' && template.paired_template_id)
      displaced.add(template.paired_template_id)
  }
  return displaced
}

/** The trips that a student leaves for another one, each with the rides that he loses. */
export function rowsLosingTemplates(student: DistributionStudent, target: BusOverviewRow, trips: TripIndex) {
  const displaced = displacedTemplateIds(student, target, trips)
  return tripRowsOfStudent(student, trips)
    .map(row => ({row, lostIds: new Set(templateIdsOf(row).filter(id => displaced.has(id)))}))
    .filter(({lostIds}) => lostIds.size > 0)
}

/** The ride home that the student loses with his ride to school, where the new trip does not bring him home. */
export function lostRideHome(
  student: DistributionStudent,
  target: BusOverviewRow,
  trips: TripIndex,
): string | undefined {
  const [first] = target.templates
  if (first.paired_template_id || isReturnTrip(first)) return undefined
  for (const {row, lostIds} of rowsLosingTemplates(student, target, trips)) {
    const ride = row.templates.find(one => isReturnTrip(one) && lostIds.has(one.id))
    if (ride && student.tripTemplateIds.has(ride.id)) return `${ride.name} — ${row.bus.name}`
  }
  return undefined
}

/** The student with other trips. He keeps his place on their buses, and on `ensuredBusId`. */
export function studentWithTrips(
  student: DistributionStudent,
  tripTemplateIds: ReadonlySet<string>,
  trips: TripIndex,
  ensuredBusId?: string,
): DistributionStudent {
  const rows = [...trips.values()]
  const busEnrollments = student.busEnrollments.filter(({busId}) => {
    const ofBus = rows.filter(({bus}) => bus.id === busId).flatMap(templateIdsOf)
    return busId === ensuredBusId || ofBus.length === 0 || ofBus.some(id => tripTemplateIds.has(id))
  })
  const isThere = !ensuredBusId || busEnrollments.some(({busId}) => busId === ensuredBusId)
  return {
    ...student,
    tripTemplateIds,
    busEnrollments: isThere
      ? busEnrollments
      : [...busEnrollments, {busId: ensuredBusId, busStudentId: `pending:${student.user_id}`}],
  }
}
