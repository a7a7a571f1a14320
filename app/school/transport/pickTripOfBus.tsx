import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {tellFailure} from '#/components/floating/tellFailure'
import {PickerSheet} from '#/components/PickerSheet'
import {pathIcon} from '#/icons/pathIcon'
import {BusRepository} from '#/school/transport/BusRepository'
import type {TripTemplateRecord} from '#/school/transport/records'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

/** Lets the user pick one of a bus's trips; the only one there is comes without a question. */
export async function pickTripOfBus(page: PageScope, busId: string): Promise<TripTemplateRecord | undefined> {
  try {
    const trips = (await service(BusRepository).listTripTemplates(busId)).filter(isOffered)
    if (trips.length === 0) showAppSnackbar(translate('No trips yet'))
    if (trips.length < 2) return trips[0]
    return await openSheet<TripTemplateRecord>(page, close => (
      <TripPickerSheet trips={trips} onPick={close} />
    ))
  } catch (error) {
    tellFailure(error)
    return undefined
  }
}

/** Of a ride to school and the one home that belongs to it, the first stands for both. */
const isOffered = ({is_active, paired_template_id, direction}: TripTemplateRecord) =>
  is_active && (!paired_template_id || direction === 'GO_TO_SCHOOL')

function TripPickerSheet({
  trips,
  onPick,
}: {
  trips: readonly TripTemplateRecord[]
  onPick: (trip: TripTemplateRecord) => void
}) {
  const {t} = useTexts()
  return (
    <PickerSheet
      title={t('notif.chooseTrip')}
      icon={pathIcon}
      options={trips.map(trip => ({key: trip.id, label: trip.name, onPick: () => onPick(trip)}))}
    />
  )
}
