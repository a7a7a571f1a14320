/*
 * Lays the map out over the whole screen and floats the trip bar, the filters, a notice, the
 * legend and a spinner above it. The parts pass little to each other: they read
 * StudentDistributionCubit by themselves, and only the filters go up through a callback, because
 * the screen adds the visible region before it hands them to the cubit. The screen starts the
 * loading and asks for the homes again on return. The notice is worked out from the state by a
 * plain function.
 */
import {useRef, useState} from 'react'
import {useWindowDimensions, View} from 'react-native'
import {CountButton} from '#/components/CountButton'
import {FilterPill} from '#/components/FilterPill'
import {IconButton} from '#/components/IconButton'
import {PillRow} from '#/components/PillRow'
import {Screen} from '#/components/Screen'
import {searchDelay} from '#/components/SearchBar'
import {SearchField} from '#/components/SearchField'
import {Spinner} from '#/components/Spinner'
import {StatusChip} from '#/components/StatusChip'
import {contentWidth, useTextScale} from '#/components/screenSize'
import {DistributionLegend} from '#/features/student-distribution/DistributionLegend'
import {DistributionMap} from '#/features/student-distribution/DistributionMap'
import {DistributionTripBar} from '#/features/student-distribution/DistributionTripBar'
import {studentHomePointOf} from '#/features/student-distribution/distributionPins'
import {StudentDistributionCubit} from '#/features/student-distribution/StudentDistributionCubit'
import {busIcon} from '#/icons/busIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {magnifyingGlassPlusIcon} from '#/icons/magnifyingGlassPlusIcon'
import {mapPinAreaIcon} from '#/icons/mapPinAreaIcon'
import type {MapControl} from '#/platform/map/MapControl'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {GradeSectionPills, type PlaceChoice} from '#/school/academic/GradeSectionPills'
import type {DistributionFilter} from '#/school/transport/BusRepository'
import {Router} from '#/shell/router/Router'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The students on a map with their buses; here they are put on trips. */
export function StudentDistributionScreen() {
  const {t} = useTexts()
  // Added to the offsets of the legend and the spinner, to keep both above the unsafe area at the
  // bottom edge.
  const {bottom} = useSafeAreaInsets()
  // On a small phone with large letters the filters reach down to the legend.
  const hasRoomForLegend = useWindowDimensions().height >= 360 * useTextScale()
  const distribution = useHolder(StudentDistributionCubit)
  const {focus, loadingStudents} = useHolderState(distribution)
  // Empty until the map reports itself through onLoad. A ref is enough, as only the filter
  // callback reads it and nothing has to be drawn again when it is set.
  const map = useRef<MapControl>(undefined)
  // Both refs go to the map as well as to the floating views, so each must stay on the view that
  // wraps its whole group.
  const above = useRef<View>(null)
  const below = useRef<View>(null)
  useLoad(() => distribution.start())
  // The pages opened from here deal with the students' locations, so the pins and the count of
  // missing ones may be out of date afterwards.
  useReturn(() => distribution.refreshHomes())
  // Before the map is there the region is undefined; the cubit then falls back on the last region
  // it knows, or searches without one. The old students stay on the map until the region has been
  // read, since applyFilters is what clears them.
  const applyDistributionFilters = async (wanted: DistributionFilter) =>
    distribution.applyFilters(wanted, await map.current?.readVisibleRegion())
  return (
    <Screen
      title={t('Student distribution')}
      subtitle={t('Assign students to buses on the map')}
      actions={
        <>
          <IconButton
            icon={listChecksIcon}
            label={t('Location change requests')}
            onPress={() => void service(Router).push('/supervisor/location-review-requests')}
          />
          <MissingLocationsButton />
        </>
      }
    >
      <DistributionMap
        above={above}
        below={below}
        onLoad={drawn => {
          map.current = drawn
        }}
      />
      <View
        ref={above}
        pointerEvents="box-none"
        style={{position: 'absolute', top: 12, start: 12, end: 12, alignItems: 'center'}}
      >
        <View pointerEvents="box-none" style={{width: '100%', maxWidth: contentWidth, gap: space.small}}>
          <DistributionTripBar />
          <DistributionFilterBar onFilter={wanted => void applyDistributionFilters(wanted)} />
          <MissingPinsNotice />
        </View>
      </View>
      <View ref={below} pointerEvents="none" style={{position: 'absolute', bottom: 12 + bottom, left: 12}}>
        {hasRoomForLegend ? <DistributionLegend hasFocus={!!focus?.members} /> : null}
      </View>
      {loadingStudents ? (
        <View pointerEvents="none" style={{position: 'absolute', bottom: 16 + bottom, right: 16}}>
          <Spinner size={22} />
        </View>
      ) : null}
    </Screen>
  )
}

/** Says why the map does not show all students, or none at all. */
function MissingPinsNotice() {
  const {t} = useTexts()
  const colors = useColors()
  // Takes the whole state, since the text depends on the students, the filter, the focus and how
  // far the loading got.
  const text = missingPinsText(useHolderState(useHolder(StudentDistributionCubit)))
  if (!text) return null
  return (
    <View
      role="status"
      style={{alignSelf: 'center', borderRadius: corners.larger, backgroundColor: colors.surface}}
    >
      <StatusChip
        icon={text === 'Zoom in to see students' ? magnifyingGlassPlusIcon : mapPinAreaIcon}
        label={t(text)}
        color="#F5A623"
      />
    </View>
  )
}

/**
 * The first reason that fits wins, so the order matters: a cut-off list comes before any statement
 * about who is missing. The result is a text key, and the notice compares it to choose its icon,
 * so a changed zoom key has to be changed there too.
 */
function missingPinsText(state: StudentDistributionCubit['state']): TextKey | undefined {
  const {students, isNarrowed, isAnswered, truncated, focus} = state
  if (truncated) return 'Zoom in to see students'
  // Until the server has answered for this filter, an empty list proves nothing, and "No students
  // found" would flash up during each search.
  if (!isAnswered) return undefined
  // Keeps the students who have a point for their home; the others are loaded but have no pin.
  const drawn = [...students.values()].filter(studentHomePointOf)
  // Five students without a home give "Students without location"; no students at all give "No
  // students found".
  if (drawn.length === 0) return students.size > 0 ? 'Students without location' : 'No students found'
  // Needs a filter and a loaded trip that has riders. If the trip carries omar and the search
  // leaves only rim on the map, the notice appears; a single drawn rider of the trip is enough to
  // keep it away.
  const isHidden =
    isNarrowed && !!focus?.members?.size && !drawn.some(({user_id}) => focus.members!.has(user_id))
  return isHidden ? 'transport.dist.tripHidden' : undefined
}

function MissingLocationsButton() {
  const {t} = useTexts()
  // Stays 0 until the cubit has the answer, as that is its starting value.
  const count = useHolderState(useHolder(StudentDistributionCubit), state => state.missingLocationCount)
  return (
    <CountButton
      icon={mapPinAreaIcon}
      label={t('Students without location')}
      count={count}
      onPress={() => void service(Router).push('/supervisor/student-distribution/missing-locations')}
    />
  )
}

/** The filters of the map. */
function DistributionFilterBar({onFilter}: {onFilter: (filter: DistributionFilter) => void}) {
  const {t} = useTexts()
  const colors = useColors()
  // Holds the trimmed text that was last applied, not what stands in the field at the moment.
  const [search, setSearch] = useState('')
  const [place, setPlace] = useState<PlaceChoice>({})
  const [onlyUnassigned, setOnlyUnassigned] = useState(false)
  // Each control passes only what it changes, and the rest comes from the present state. The
  // filter is sent whole each time because the cubit replaces its old one instead of merging.
  const apply = (changed: {search?: string; place?: PlaceChoice; onlyUnassigned?: boolean}) => {
    // changed is spread last so that it wins: with the search "rim" set, a tap on the bus pill
    // gives "rim" and onlyUnassigned true. A place is replaced as a whole, so a section of the
    // former grade cannot linger.
    const next = {search, place, onlyUnassigned, ...changed}
    setSearch(next.search)
    setPlace(next.place)
    setOnlyUnassigned(next.onlyUnassigned)
    // Built from next, as the state variables keep their old values until the next render. With
    // nothing chosen all four values are falsy, which the cubit takes as not narrowed.
    onFilter({
      search: next.search,
      grade_id: next.place.grade?.id,
      section_id: next.place.section?.id,
      onlyUnassigned: next.onlyUnassigned,
    })
  }
  return (
    <View
      style={{
        gap: space.small,
        padding: space.small,
        borderRadius: corners.larger,
        backgroundColor: withOpacity(colors.surface, 0.94),
        boxShadow: '0 2px 8px #00000026',
      }}
    >
      <SearchField
        hint={t('Search students...')}
        delay={searchDelay}
        onChange={text => {
          // A space typed after "rim" trims to the same text and starts no new search, which would
          // empty the map and load it again.
          if (text.trim() !== search) apply({search: text.trim()})
        }}
      />
      <PillRow inset={8}>
        <FilterPill
          icon={busIcon}
          label={t('No bus only')}
          isSelected={onlyUnassigned}
          onPress={() => apply({onlyUnassigned: !onlyUnassigned})}
        />
        <GradeSectionPills place={place} onChange={chosen => apply({place: chosen})} />
      </PillRow>
    </View>
  )
}
