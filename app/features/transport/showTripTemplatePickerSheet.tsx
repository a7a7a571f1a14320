/*
 * Opens a sheet with the trips of all buses in one searchable list and resolves with the chosen
 * one. TripChoices fetches the buses and flattens their trips into labelled choices; the sheet
 * then filters those labels locally, so typing doesn't start another request. Tapping a tile
 * closes the sheet with its trip.
 */
import {useState} from 'react'
import {openSheet} from '#/components/floating/openSheet'
import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import {HolderList} from '#/components/HolderList'
import {NavigationTile} from '#/components/NavigationTile'
import {SearchSheet} from '#/components/SearchSheet'
import {BusRepository} from '#/features/transport/BusRepository'
import {busIcon} from '#/icons/busIcon'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {LoadingHolder} from '#/state/LoadingHolder'
import {type PageScope, useLoad, useOwnHolder} from '#/state/useHolder'

interface TripTemplateChoice {
  readonly id: string
  /** The bus and the trip. */
  readonly label: string
}

/** Lets the user pick one of all buses' trips; undefined when the sheet is left. */
export const showTripTemplatePickerSheet = (page: PageScope): Promise<TripTemplateChoice | undefined> =>
  openSheet<TripTemplateChoice>(page, close => <TripTemplatePickerSheet onPick={close} />)

/**
 * Holds the trips already flattened, in the shape that the caller receives.
 */
class TripChoices extends LoadingHolder<{readonly trips: readonly TripTemplateChoice[]}> {
  constructor() {
    super({trips: []})
  }

  loadTrips() {
    return this.load('trips', async () => {
      const buses = await service(BusRepository).listBusesWithTrips()
      // A bus with two trips gives two entries, each beginning with the bus's name, and a bus
      // without trips gives none. Having both names in the label lets one search cover both.
      return buses.flatMap(({name: bus, trip_templates}) =>
        trip_templates.map(({id, name}) => ({id, label: `${bus} — ${name}`})),
      )
    })
  }
}

function TripTemplatePickerSheet({onPick}: {onPick: (trip: TripTemplateChoice) => void}) {
  const {t} = useTexts()
  const holder = useOwnHolder(() => new TripChoices())
  const [search, setSearch] = useState('')
  // The search and the labels must be normalized alike, or spellings that should match would
  // differ. An empty search matches every label, so the whole list shows.
  const words = normalizeArabicSearchText(search)
  useLoad(() => holder.loadTrips())
  return (
    <SearchSheet title={t('notif.chooseTrip')} hint={t('Search by bus or trip name')} onSearch={setSearch}>
      <HolderList
        holder={holder}
        part="trips"
        search={search}
        isInSheet
        select={trips => trips.filter(({label}) => normalizeArabicSearchText(label).includes(words))}
        nameOf={({label}) => label}
        empty={words ? 'No results' : 'No trips yet'}
        row={trip => (
          <NavigationTile icon={busIcon} title={trip.label} isChosen onPress={() => onPick(trip)} />
        )}
      />
    </SearchSheet>
  )
}
