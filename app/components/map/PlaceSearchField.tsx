import {useRef} from 'react'
import {ScrollView, type TextInput, View} from 'react-native'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {PlaceSearchCubit} from '#/components/map/PlaceSearchCubit'
import type {PlaceSearchResult} from '#/components/map/PlaceSearchService'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {magnifyingGlassIcon} from '#/icons/magnifyingGlassIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {xIcon} from '#/icons/xIcon'
import type {MapPoint} from '#/platform/map/MapPoint'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState, useOwnHolder} from '#/state/useHolder'

interface PlaceSearchFieldProps {
  onPlaceSelected: (point: MapPoint) => void
  /** Places near this point come first. */
  biasPoint: () => MapPoint
}

/** Lies over a map: finds an area or a street by its name. */
export function PlaceSearchField({onPlaceSelected, biasPoint}: PlaceSearchFieldProps) {
  const {t} = useTexts()
  const colors = useColors()
  const search = useOwnHolder(() => new PlaceSearchCubit())
  const {text, places} = useHolderState(search)
  const field = useRef<TextInput>(null)
  const choose = (place: PlaceSearchResult) => {
    onPlaceSelected(place.point)
    search.selectPlace(place)
    field.current?.blur()
  }
  return (
    <View style={stacked.tiny}>
      <View
        style={{
          borderRadius: corners.large,
          boxShadow: '0 2px 8px #00000026',
          backgroundColor: colors.surface,
        }}
      >
        <TextField
          ref={field}
          value={text}
          onChange={typed => search.onQueryChanged(typed, biasPoint)}
          hint={t('Search for an area or street…')}
          icon={magnifyingGlassIcon}
          inputMode="search"
          enterKeyHint="search"
          autoComplete="off"
          trailing={
            text ? (
              <IconButton
                icon={xIcon}
                size={20}
                label={t('Clear')}
                onPress={() => search.onQueryChanged('', biasPoint)}
              />
            ) : null
          }
        />
      </View>
      {places ? (
        <View
          aria-live="polite"
          style={{
            maxHeight: 300,
            borderRadius: corners.large,
            backgroundColor: colors.surface,
            boxShadow: '0 4px 16px #00000033',
            overflow: 'hidden',
          }}
        >
          <ScrollView keyboardShouldPersistTaps="handled">
            {places.map(place => (
              <PlaceRow key={JSON.stringify(place)} place={place} onPress={() => choose(place)} />
            ))}
            {places.length === 0 ? (
              <View style={[beside.medium, {padding: space.medium}]}>
                <Icon icon={magnifyingGlassIcon} size={20} color={colors.asText(colors.mutedText)} />
                <Text tone="muted">{t('No places found')}</Text>
              </View>
            ) : null}
          </ScrollView>
        </View>
      ) : null}
    </View>
  )
}

function PlaceRow({place: {name, subtitle}, onPress}: {place: PlaceSearchResult; onPress: () => void}) {
  const colors = useColors()
  return (
    <Pressable onPress={onPress} style={[beside.medium, {minHeight: 48, padding: space.medium}]}>
      <Icon icon={mapPinIcon} size={20} color={colors.asText(colors.brand)} />
      <View style={{flex: 1}}>
        <Text numberOfLines={2}>{name}</Text>
        {subtitle ? (
          <Text variant="caption" tone="muted" numberOfLines={2}>
            {subtitle}
          </Text>
        ) : null}
      </View>
    </Pressable>
  )
}
