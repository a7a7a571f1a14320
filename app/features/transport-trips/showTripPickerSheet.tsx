/*
 * Opens a sheet with a searchable list of the school's trips and resolves with the row that was
 * tapped. Each opening makes its own TripListCubit, which loads the trips, while the search text
 * is kept in the sheet. Rows pass two filters before they are shown: whether the trip may be
 * offered at all, then whether it matches the search. Tapping a row calls the sheet's close
 * function with it, which settles the caller's promise.
 */
import {useState} from 'react'
import {View} from 'react-native'
import {openSheet} from '#/components/floating/openSheet'
import {isolatedText} from '#/components/format/isolatedText'
import {HolderList} from '#/components/HolderList'
import {Icon, type IconShape} from '#/components/Icon'
import {SearchSheet} from '#/components/SearchSheet'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {type BusOverviewRow, filterTripRows, isInUse} from '#/features/transport-trips/busOverviewRows'
import {TripListCubit} from '#/features/transport-trips/TripListCubit'
import {identificationBadgeIcon} from '#/icons/identificationBadgeIcon'
import {pathIcon} from '#/icons/pathIcon'
import {usersIcon} from '#/icons/usersIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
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
  /**
   * This is the sheet's close function, so picking a row and closing the sheet are one step.
   */
  onPick: (row: BusOverviewRow) => void
}

function TripPickerSheet({title, excludedTemplateIds, onPick}: TripPickerSheetProps) {
  const {t} = useTexts()
  const trips = useOwnHolder(() => new TripListCubit())
  const [search, setSearch] = useState('')
  useLoad(() => trips.loadTrips())
  // One excluded ride is enough to hide the whole row: a trip with rides a and b disappears if the
  // set holds b. Without a set, has is never called and no trip is left out for its rides.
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
        search={search}
        isInSheet
        select={rows => filterTripRows(rows.filter(isOffered), search)}
        keyOf={({templates}) => templates[0].id}
        nameOf={({templates}) => templates[0].name}
        empty={
          search
            ? {icon: pathIcon, message: t('transport.trips.noMatch')}
            : {icon: pathIcon, message: t('No trips yet')}
        }
        row={row => <TripRow row={row} onPress={() => onPick(row)} />}
      />
    </SearchSheet>
  )
}

/**
 * The name, the students and the staff come from the first ride, as do the list's key and name, so
 * a row needs at least one. A bus without a plate shows just its name, with no dangling dot. With
 * a capacity of 30 and 12 students the figure reads 12 / 30; without a capacity it is 12 alone.
 */
function TripRow({row: {bus, templates}, onPress}: {row: BusOverviewRow; onPress: () => void}) {
  const [first] = templates
  const {students_count, staff} = first
  return (
    <SurfaceCard padding={12} onPress={onPress}>
      <View style={{flexDirection: 'row', alignItems: 'center', gap: 12}}>
        <View style={{flex: 1}}>
          <Text weight="bold" numberOfLines={1}>
            {first.name}
          </Text>
          <Text variant="caption" tone="muted" numberOfLines={1}>
            {[bus.name, bus.plate_number && isolatedText(bus.plate_number)].filter(Boolean).join(' · ')}
          </Text>
        </View>
        <Figure
          icon={usersIcon}
          text={bus.capacity ? isolatedText(`${students_count} / ${bus.capacity}`) : `${students_count}`}
        />
        <Figure icon={identificationBadgeIcon} text={`${staff.length}`} />
      </View>
    </SurfaceCard>
  )
}

/**
 * An icon with a short number beside it, used for the students and for the staff.
 */
function Figure({icon, text}: {icon: IconShape; text: string}) {
  const colors = useColors()
  return (
    <View style={{flexDirection: 'row', alignItems: 'center', gap: 4}}>
      <Icon icon={icon} size={16} color={colors.asText(colors.mutedText)} />
      <Text variant="caption">{text}</Text>
    </View>
  )
}
