import {isolatedName} from '#/components/format/isolatedText'
import {BusRepository} from '#/school/transport/BusRepository'
import type {TripTemplateRecord} from '#/school/transport/records'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'

/** A warning that the trip is running: its driver's list would change under way. Undefined while it is not. */
export async function warningOfRunningTrip(
  {id, bus_id, paired_template_id}: TripTemplateRecord,
  studentName: string,
): Promise<string | undefined> {
  const running = await service(BusRepository)
    .fetchActiveTrip(bus_id)
    .catch(() => null)
  if (!running || ![id, paired_template_id].includes(running.template_id)) return undefined
  return translate('transport.people.hasLeft', {name: isolatedName(studentName)})
}
