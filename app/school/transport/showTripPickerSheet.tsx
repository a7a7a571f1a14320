import {useState} from 'react'
import {openSheet} from '#/components/floating/openSheet'
import {HolderList} from '#/components/HolderList'
import {SearchSheet} from '#/components/SearchSheet'
import {pathIcon} from '#/icons/pathIcon'
import {type BusOverviewRow, filterOverviewRows, isInUse} from '#/school/transport/busOverviewRows'
import {TripListCubit} from '#/school/transport/TripListCubit'
import {TripPickerRow} from '#/school/transport/TripPickerRow'
import {useNoTripsYet} from '#/school/transport/useNoTripsYet'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useLoad, useOwnHolder} from '#/state/useHolder'

interface TripPickerOptions {
  /** "Choose a trip" without it. */
  readonly title?: string
  /** Leaves out the trips that hold one of these rides. */
  readonly excludedTemplateIds?: ReadonlySet<string>
}

/** Lets somebody choose one of the school's trips that are in use; undefined when the sheet is left. */
export const showTripPickerSheet = (
  page: PageScope,
  options: TripPickerOptions = {},
): Promise<BusOverviewRow | undefined> =>
  openSheet<BusOverviewRow>(page, close => <TripPickerSheet {...options} onPick={close} />)

interface TripPickerSheetProps extends TripPickerOptions {
  onPick: (row: BusOverviewRow) => void
}

function TripPickerSheet({title, excludedTemplateIds, onPick}: TripPickerSheetProps) {
  const {t} = useTexts()
  const trips = useOwnHolder(() => new TripListCubit())
  const [search, setSearch] = useState('')
  const noTripsYet = useNoTripsYet(() => trips.reload('rows'))
  useLoad(() => trips.loadTrips())
  const isOffered = (row: BusOverviewRow) =>
    isInUse(row) && !row.templates.some(({id}) => excludedTemplateIds?.has(id))
  return (
    <SearchSheet
      title={title ?? t('transport.tripPicker.title')}
      hint={t('transport.trips.search')}
      onSearch={setSearch}
    >
      <HolderList
        holder={trips}
        part="rows"
        siftedBy={search}
        isInSheet
        select={rows => filterOverviewRows(rows.filter(isOffered), search)}
        keyOf={({templates}) => templates[0].id}
        nameOf={({templates}) => templates[0].name}
        empty={search ? {icon: pathIcon, message: t('transport.trips.noMatch')} : noTripsYet}
        row={row => <TripPickerRow row={row} onPress={() => onPick(row)} />}
      />
    </SearchSheet>
  )
}
