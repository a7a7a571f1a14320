import {useEffect, useRef, useState} from 'react'
import {StyleSheet, View} from 'react-native'
import {Button} from '#/components/Button'
import {Icon} from '#/components/Icon'
import {fitCameraToPoints} from '#/components/map/fitCameraToPoints'
import {distanceBetween} from '#/components/map/geodesy'
import {locateMe} from '#/components/map/locateMe'
import {MapCanvas} from '#/components/map/MapCanvas'
import {MapLegendDot} from '#/components/map/MapLegendDot'
import {defaultMapCentre, normalPoint} from '#/components/map/mapFeatures'
import {PlaceSearchField} from '#/components/map/PlaceSearchField'
import {pointLayers} from '#/components/map/pointLayers'
import {Pressable} from '#/components/Pressable'
import {Screen} from '#/components/Screen'
import {Spinner} from '#/components/Spinner'
import {contentWidth} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {checkIcon} from '#/icons/checkIcon'
import {gpsFixIcon} from '#/icons/gpsFixIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {geolocation} from '#/platform/geolocation'
import type {MapControl} from '#/platform/map/MapControl'
import type {MapPoint} from '#/platform/map/MapPoint'
import {useSafeAreaInsets} from '#/platform/safe-area'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside, columns} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface MapPickerReferencePoint {
  readonly point: MapPoint
  /** Already in the user's language. */
  readonly label: string
}

/** What the map asks its user to choose. */
export interface MapPointQuestion {
  /** Where the map opens, when any point is known. */
  readonly startPoint?: MapPoint | undefined
  /** Places beside the pin, to compare with. */
  readonly firstReference?: MapPickerReferencePoint | undefined
  readonly secondReference?: MapPickerReferencePoint | undefined
  /** "Home location" without it. */
  readonly title?: string | undefined
  /** "Save" without it. */
  readonly saveLabel?: string | undefined
  /** Shows the start point, and lets nobody choose another. */
  readonly isViewOnly?: boolean
}

export const referenceColors = {first: '#1AABAA', second: '#F59E0B', third: '#6366F1'}

const closeZoom = 16
const framing = {
  padding: {left: 60, top: 120, right: 60, bottom: 120},
  zoom: closeZoom,
  span: 0.0004,
  how: 'at once',
} as const

const pinSize = 44
/** The pin's tip points at the map's middle; in its picture the tip is so far below the middle. */
const pinDrop = pinSize * (104 / 256)

/** People move the map under a pin that stands still, and save the point under its tip. */
export function MapPointPicker({extra: question}: ScreenProps<MapPointQuestion>) {
  const {startPoint, firstReference, secondReference, title, saveLabel, isViewOnly = false} = question
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const {bottom} = useSafeAreaInsets()
  const [map, setMap] = useState<MapControl>()
  const [isLocating, setIsLocating] = useState(false)
  /** Whether the picker looks for the device by itself or was asked to. */
  const locating = useRef<'by itself' | 'asked'>(undefined)

  const centre = () => map?.camera.centre ?? startPoint ?? defaultMapCentre
  // Without a glide: somebody who saves while the map still moves would save a place on the way.
  const goTo = (point: MapPoint) => map?.moveTo(normalPoint(point), closeZoom, 'at once')
  const locate = async (how: 'by itself' | 'asked', find: () => Promise<MapPoint | undefined>) => {
    if (locating.current === 'asked') return
    locating.current = how
    setIsLocating(true)
    const found = await find().catch(() => undefined)
    if (locating.current !== how) return
    locating.current = undefined
    setIsLocating(false)
    if (found) goTo(found)
  }
  useEffect(() => {
    if (!map) return
    const references = [firstReference?.point, secondReference?.point].filter(point => point !== undefined)
    // Somebody who saves without moving the map means the point at which it opened: that stays in the middle.
    const framed = startPoint
      ? references.flatMap(point => [point, oppositeOf(point, startPoint)])
      : references
    if (framed.length > 1) fitCameraToPoints(map, framed, framing)
    if (!startPoint && !isViewOnly) void locate('by itself', () => findQuietly(map))
  }, [map])

  const shown = pointLayers('layer', 9, [
    {name: 'picker-view', point: isViewOnly ? startPoint : undefined, color: colors.brand},
    {name: 'picker-ref', point: firstReference?.point, color: referenceColors.first},
    {name: 'picker-suggested', point: secondReference?.point, color: referenceColors.second},
  ])
  return (
    <Screen title={title ?? t('Home location')}>
      <MapCanvas
        camera={{centre: normalPoint(startPoint ?? defaultMapCentre), zoom: startPoint ? closeZoom : 13}}
        {...shown}
        onLoad={setMap}
      />
      {isViewOnly || !map ? null : <Pin />}
      <View
        pointerEvents="box-none"
        style={{position: 'absolute', top: 12, start: 16, end: 16, alignItems: 'center'}}
      >
        <View style={{width: '100%', maxWidth: contentWidth}}>
          <PlaceSearchField onPlaceSelected={goTo} biasPoint={centre} />
        </View>
      </View>
      <View
        pointerEvents="box-none"
        style={{
          position: 'absolute',
          bottom: 16 + bottom,
          start: 16,
          end: 16,
          alignItems: 'center',
          gap: space.medium,
        }}
      >
        <References {...question} />
        {isViewOnly ? null : (
          <View style={[columns.medium, {width: '100%', maxWidth: 420}]}>
            <LocateButton isLocating={isLocating} onPress={() => locate('asked', () => locateMe(page))} />
            <View style={{flex: 1}}>
              <Button
                icon={checkIcon}
                label={saveLabel ?? t('Save')}
                height={56}
                isWide
                // Before the map is there, its middle is nobody's home.
                isDisabled={!map}
                onPress={() => service(Router).pop(centre())}
              />
            </View>
          </View>
        )}
      </View>
    </Screen>
  )
}

/** As far from the centre as the point, on its other side. */
const oppositeOf = (point: MapPoint, centre: MapPoint): MapPoint => ({
  latitude: 2 * centre.latitude - point.latitude,
  longitude: 2 * centre.longitude - point.longitude,
})

/** The pin, which stands still over the map's middle. */
function Pin() {
  const colors = useColors()
  return (
    <View
      pointerEvents="none"
      style={[StyleSheet.absoluteFill, {alignItems: 'center', justifyContent: 'center'}]}
    >
      <View style={{marginBottom: 2 * pinDrop}}>
        <Icon icon={mapPinIcon} size={pinSize} color={colors.asFill(colors.brand)} look="fill" />
      </View>
    </View>
  )
}

/** The legend of the points that are shown for comparison. */
function References({firstReference, secondReference, isViewOnly}: MapPointQuestion) {
  const {t} = useTexts()
  const colors = useColors()
  if (!firstReference && !secondReference) return null
  return (
    <View
      style={{
        gap: space.small,
        padding: space.medium,
        borderRadius: corners.larger,
        backgroundColor: withOpacity(colors.surface, 0.88),
      }}
    >
      {firstReference ? <MapLegendDot color={referenceColors.first} label={firstReference.label} /> : null}
      {secondReference ? <MapLegendDot color={referenceColors.second} label={secondReference.label} /> : null}
      {isViewOnly ? null : (
        <View style={beside.small}>
          <Icon icon={mapPinIcon} size={14} color={colors.asText(colors.brand)} look="fill" />
          <Text variant="caption">{t('New location')}</Text>
        </View>
      )}
    </View>
  )
}

/** The device's own place, if the program may know it without a question, and as long as nobody has moved the map. */
async function findQuietly(map: MapControl): Promise<MapPoint | undefined> {
  if (!['ok', 'reducedAccuracy'].includes(await geolocation.readiness(false))) return undefined
  const position = await geolocation.current(10_000)
  return distanceBetween(map.camera.centre, defaultMapCentre) <= 50 ? position : undefined
}

function LocateButton({isLocating, onPress}: {isLocating: boolean; onPress: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <Pressable
      label={t('My current location')}
      aria-busy={isLocating}
      onPress={onPress}
      style={{
        width: 56,
        height: 56,
        borderRadius: corners.round,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: colors.surface,
        boxShadow: '0 2px 8px #00000033',
      }}
    >
      {isLocating ? (
        <Spinner size={20} />
      ) : (
        <Icon icon={gpsFixIcon} size={24} color={colors.asText(colors.brand)} />
      )}
    </Pressable>
  )
}
