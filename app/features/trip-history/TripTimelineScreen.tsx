/*
 * Loads a trip's timeline and shows it as a map beside or above a list. TripTimelineScreen handles
 * loading and failure; TripOnMap holds the selection and the camera target that join the two
 * halves. A tap on a marker selects the event and scrolls the list to its row, while a press on a
 * row selects it and moves the map.
 */
import {useRef, useState} from 'react'
import {ScrollView, View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {Screen} from '#/components/Screen'
import {SkeletonList} from '#/components/SkeletonList'
import {StatusChip} from '#/components/StatusChip'
import {useCoveredFoot, useScreenSize} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {ClosedAutomatically} from '#/features/trip-history/ClosedAutomatically'
import {OverspeedRow, TripEventRow} from '#/features/trip-history/TripEventRow'
import {TripMapLegend} from '#/features/trip-history/TripMapLegend'
import {TripTimelineCubit, type TripToTell} from '#/features/trip-history/TripTimelineCubit'
import {pointOf, TripTimelineMap} from '#/features/trip-history/TripTimelineMap'
import {TripTimeRangeLabel} from '#/features/trip-history/TripTimeRangeLabel'
import {tripDurationText} from '#/features/trip-history/tripDurationText'
import {notepadIcon} from '#/icons/notepadIcon'
import type {MapPoint} from '#/platform/map/MapPoint'
import {directionLook} from '#/school/transport/directionLook'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** One past trip: its way on the map, and its events. */
export function TripTimelineScreen({extra}: ScreenProps<Pages['/supervisor/transport-trip/timeline']>) {
  const {t} = useTexts()
  const timeline = useHolder(TripTimelineCubit)
  const {trip, path} = useHolderState(timeline)
  // The two parts count as one here: a failure replaces the whole view, and the retry uses the
  // same reload.
  const {status, reload} = useLoads(timeline, 'trip', 'path')
  useLoad(() => timeline.loadTimeline(extra.trip))
  // Until the full trip arrives, the record from the route takes its place with no events, so the
  // map and the head can be drawn at once. An empty title gives way to the default one too, hence
  // the || instead of ??.
  return (
    <Screen title={extra.title || t('Trip timeline')} subtitle={t(directionLook(extra.trip).label)}>
      {status === 'failure' ? (
        <ErrorView message={t("Couldn't load the trip details")} onRetry={reload} />
      ) : (
        <TripOnMap
          trip={trip ?? {...extra.trip, events: [], overspeed_events: []}}
          path={path}
          isLoading={status === 'loading'}
        />
      )}
    </Screen>
  )
}

interface TripOnMapProps {
  trip: TripToTell
  path: readonly MapPoint[]
  /**
   * While this is true the legend doesn't say that the path is missing, and the list doesn't say
   * that nothing happened, since neither is known yet.
   */
  isLoading: boolean
}

/** The map and the list lead to each other. */
function TripOnMap({trip, path, isLoading}: TripOnMapProps) {
  // In both layouts the map comes first among the children. The reversed row puts it after the
  // list on a wide screen, and the column puts it on top elsewhere.
  const isWide = useScreenSize() === 'desktop'
  // Added to the list's bottom padding, so that the last row can be scrolled clear of whatever
  // covers the foot.
  const foot = useCoveredFoot()
  const [selectedId, setSelectedId] = useState<string>()
  // Set only by presses in the list. A tap on a marker leaves it alone, so the map doesn't move
  // under the finger.
  const [target, setTarget] = useState<MapPoint>()
  const list = useRef<ScrollView>(null)
  // The top of each event's row, by event id. It is a ref because a new layout needs no new
  // render. The measured y is relative to the row's parent, so it works as a scroll offset only
  // while the rows are direct children of the ScrollView.
  const places = useRef(new Map<string, number>())
  return (
    <View style={{flex: 1, flexDirection: isWide ? 'row-reverse' : 'column'}}>
      <View style={{flex: 3}}>
        <TripTimelineMap
          trip={trip}
          path={path}
          selectedId={selectedId}
          target={target}
          onSelect={id => {
            setSelectedId(id)
            // A row that has not been measured yet scrolls the list to its top.
            list.current?.scrollTo({y: places.current.get(id) ?? 0})
          }}
        />
        <TripMapLegend hasPath={isLoading || path.length > 0} />
      </View>
      <View style={{flex: 2}}>
        <TimelineHead trip={trip} />
        <ScrollView ref={list} contentContainerStyle={{paddingBottom: space.larger + foot}}>
          {isLoading ? <SkeletonList count={4} itemHeight={56} /> : null}
          {trip.overspeed_events.map(overspeed => (
            <OverspeedRow
              key={overspeed.id}
              overspeed={overspeed}
              onPress={() =>
                setTarget({latitude: overspeed.max_latitude, longitude: overspeed.max_longitude})
              }
            />
          ))}
          {trip.events.map(event => (
            <View
              key={event.id}
              onLayout={({nativeEvent}) => places.current.set(event.id, nativeEvent.layout.y)}
            >
              <TripEventRow
                event={event}
                isSelected={event.id === selectedId}
                onPress={() => {
                  setSelectedId(event.id)
                  // For an event without a place the target becomes undefined: the row is still
                  // selected, but the camera stays where it is.
                  setTarget(pointOf(event))
                }}
              />
            </View>
          ))}
          {isLoading ? null : <NothingHappened trip={trip} />}
        </ScrollView>
      </View>
    </View>
  )
}

function TimelineHead({trip}: {trip: TripToTell}) {
  const texts = useTexts()
  const colors = useColors()
  // Undefined for a trip without a readable end, and the chip is then left out.
  const duration = tripDurationText(trip, texts)
  return (
    <View style={{padding: space.large, gap: space.tiny, backgroundColor: colors.surface}}>
      <View style={wrapped.small}>
        <Text role="heading" variant="subtitle" weight="bold" grow="wrapping">
          {texts.t('Trip events')}
        </Text>
        <TripTimeRangeLabel trip={trip} />
        {duration ? <StatusChip label={duration} color={colors.brand} isDense /> : null}
      </View>
      {trip.auto_closed ? <ClosedAutomatically /> : null}
    </View>
  )
}

function NothingHappened({trip: {events, overspeed_events}}: {trip: TripToTell}) {
  const {t} = useTexts()
  // Overspeeds count too, so a trip with one overspeed and no student events shows no empty
  // message.
  if (events.length + overspeed_events.length > 0) return null
  return <EmptyListView icon={notepadIcon} message={t('No events recorded for this trip')} />
}
