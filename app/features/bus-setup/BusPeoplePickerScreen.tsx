import {useState} from 'react'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {SearchBar} from '#/components/SearchBar'
import {pathIcon} from '#/icons/pathIcon'
import {filterOverviewRows, isInUse} from '#/school/transport/busOverviewRows'
import {TripListCubit} from '#/school/transport/TripListCubit'
import {TripPickerRow} from '#/school/transport/TripPickerRow'
import {useNoTripsYet} from '#/school/transport/useNoTripsYet'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useLoad} from '#/state/useHolder'

/** Asks for a bus, to open its trips' crews and students. */
export function BusPeoplePickerScreen() {
  const {t} = useTexts()
  const trips = useHolder(TripListCubit)
  const [search, setSearch] = useState('')
  const noTripsYet = useNoTripsYet(() => trips.reload('rows'))
  useLoad(() => trips.loadTrips())
  return (
    <Screen title={t('Manage students & crew')}>
      <SearchBar hint={t('transport.trips.search')} onSearch={setSearch} />
      <HolderList
        holder={trips}
        part="rows"
        siftedBy={search}
        select={rows => filterOverviewRows(rows.filter(isInUse), search)}
        keyOf={({templates}) => templates[0].id}
        nameOf={({templates}) => templates[0].name}
        empty={search.trim() ? {icon: pathIcon, message: t('transport.trips.noMatch')} : noTripsYet}
        row={row => (
          <TripPickerRow
            row={row}
            onPress={() =>
              service(Router).push('/supervisor/bus-people', {
                busId: row.bus.id,
                templateId: row.templates[0].id,
              })
            }
          />
        )}
      />
    </Screen>
  )
}
