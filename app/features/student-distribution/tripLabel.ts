/*
 * Puts trips into words for sheets and dialogs. `tripLabel` names one trip with its bus, and
 * `studentTripText` joins the labels of all trips found for a student.
 */
import {isolatedName} from '#/components/format/isolatedText'
import {listText} from '#/components/format/listText'
import {
  type DistributionStudent,
  type TripIndex,
  tripRowsOfStudent,
} from '#/features/student-distribution/tripMemberships'
import type {BusOverviewRow} from '#/school/transport/busOverviewRows'
import {isReturnTrip} from '#/school/transport/records'
import type {Texts} from '#/shell/texts/Texts'

/** A trip and its bus; where only the ride to school or the one home is meant, also which. */
export function tripLabel(
  {bus, templates}: BusOverviewRow,
  {t}: Pick<Texts, 't'>,
  meant?: ReadonlySet<string>,
): string {
  const label = isolatedName(`${templates[0].name} — ${bus.name}`)
  // One ride meant of two gets a direction; two of two mean the whole trip and get none.
  if (!meant || meant.size >= templates.length) return label
  // Looks only at the meant rides: a single return among them makes it "Return".
  const isPickup = templates.filter(({id}) => meant.has(id)).every(template => !isReturnTrip(template))
  return `${label} (${t(isPickup ? 'Pickup' : 'Return')})`
}

export const studentTripText = (student: DistributionStudent, trips: TripIndex, texts: Texts): string =>
  listText(
    tripRowsOfStudent(student, trips).map(row => tripLabel(row, texts)),
    texts,
  ) || texts.t('Without a trip')
