/*
 * Opens a sheet that lists the school's active buses and resolves with the chosen one. BusChoices
 * loads them when the sheet appears, and picking an option closes the sheet with that bus.
 */
import {openSheet} from '#/components/floating/openSheet'
import {PickerSheet} from '#/components/PickerSheet'
import {BusRepository} from '#/features/transport/BusRepository'
import {busIcon} from '#/icons/busIcon'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {LoadingHolder} from '#/state/LoadingHolder'
import {type PageScope, useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface BusChoice {
  readonly id: string
  readonly name: string
}

/** Lets the user pick one of the school's buses; undefined when the sheet is left. */
export const showBusPickerSheet = (page: PageScope): Promise<BusChoice | undefined> =>
  openSheet<BusChoice>(page, close => <BusPickerSheet onPick={close} />)

/**
 * Starts with an empty list, so the sheet can draw its options before the first answer arrives.
 */
class BusChoices extends LoadingHolder<{readonly buses: readonly BusChoice[]}> {
  constructor() {
    super({buses: []})
  }

  loadBuses() {
    return this.load('buses', () => service(BusRepository).listActiveBuses())
  }
}

/**
 * The holder belongs to this sheet. What it passes on is cut down to id and name, so callers don't
 * get the other fields that the server sent.
 */
function BusPickerSheet({onPick}: {onPick: (bus: BusChoice) => void}) {
  const {t} = useTexts()
  const holder = useOwnHolder(() => new BusChoices())
  const {buses} = useHolderState(holder)
  useLoad(() => holder.loadBuses())
  return (
    <PickerSheet
      title={t('Choose bus')}
      icon={busIcon}
      emptyText={t('No buses')}
      loads={useLoads(holder, 'buses')}
      options={buses.map(({id, name}) => ({key: id, label: name, onPick: () => onPick({id, name})}))}
    />
  )
}
