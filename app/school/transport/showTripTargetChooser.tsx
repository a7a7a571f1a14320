import {useState} from 'react'
import {openSheet} from '#/components/floating/openSheet'
import {HolderList} from '#/components/HolderList'
import {SearchSheet} from '#/components/SearchSheet'
import {BusRepository} from '#/school/transport/BusRepository'
import {type BusOverviewRow, filterOverviewRows} from '#/school/transport/busOverviewRows'
import {TripPickerRow} from '#/school/transport/TripPickerRow'
import {useNoTripsYet} from '#/school/transport/useNoTripsYet'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {LoadingHolder} from '#/state/LoadingHolder'
import {type PageScope, useLoad, useOwnHolder} from '#/state/useHolder'

interface TripTarget {
  readonly templateId: string
  /** The bus and the trip. */
  readonly label: string
}

/** Lets the user pick one of all buses' rides, each way by itself; undefined when the sheet is left. */
export const showTripTargetChooser = (page: PageScope): Promise<TripTarget | undefined> =>
  openSheet<TripTarget>(page, close => <TripTargetChooserSheet onPick={close} />)

class TripChoices extends LoadingHolder<{readonly rides: readonly BusOverviewRow[]}> {
  constructor() {
    super({rides: []})
  }

  loadRides() {
    return this.load('rides', async () => {
      const buses = await service(BusRepository).listBusesWithTrips()
      return buses.flatMap(bus => bus.trip_templates.map(template => ({bus, templates: [template]}) as const))
    })
  }
}

function TripTargetChooserSheet({onPick}: {onPick: (ride: TripTarget) => void}) {
  const {t} = useTexts()
  const holder = useOwnHolder(() => new TripChoices())
  const [search, setSearch] = useState('')
  const noTripsYet = useNoTripsYet(() => holder.reload('rides'))
  useLoad(() => holder.loadRides())
  return (
    <SearchSheet title={t('notif.chooseTrip')} hint={t('Search by bus or trip name')} onSearch={setSearch}>
      <HolderList
        holder={holder}
        part="rides"
        siftedBy={search}
        isInSheet
        select={rides => filterOverviewRows(rides, search)}
        keyOf={({templates}) => templates[0].id}
        nameOf={({templates}) => templates[0].name}
        empty={search.trim() ? 'No results' : noTripsYet}
        row={ride => {
          const {id: templateId, name} = ride.templates[0]
          return (
            <TripPickerRow
              row={ride}
              onPress={() => onPick({templateId, label: `${ride.bus.name} — ${name}`})}
            />
          )
        }}
      />
    </SearchSheet>
  )
}
