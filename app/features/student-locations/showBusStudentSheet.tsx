import {View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon, type IconShape} from '#/components/Icon'
import {referenceColors} from '#/components/map/MapPointPicker'
import {showMapPoint} from '#/components/map/pickMapPoint'
import {RowName} from '#/components/rowName'
import {Text} from '#/components/Text'
import {HomeLocationReviewCubit} from '#/features/student-locations/HomeLocationReviewCubit'
import {LocationReviewActions} from '#/features/student-locations/LocationReviewActions'
import {type HomeLocationReview, homeOf, suggestionOf} from '#/features/student-locations/locationReview'
import {houseIcon} from '#/icons/houseIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import type {MapPoint} from '#/platform/map/MapPoint'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolderState, useOwnHolder} from '#/state/useHolder'

/** Asks for a decision on a student's home location, over the present page. */
export const showBusStudentSheet = (page: PageScope, review: HomeLocationReview): Promise<unknown> =>
  openSheet(page, close => <BusStudentSheet review={review} onDone={() => close()} />)

function BusStudentSheet({review, onDone}: {review: HomeLocationReview; onDone: () => void}) {
  const {t} = useTexts()
  const decisions = useOwnHolder(() => new HomeLocationReviewCubit(review))
  const {location} = useHolderState(decisions)
  const {home, returnPoint, shown: suggested, label} = suggestionOf(location)
  return (
    <SheetScroll contentContainerStyle={stacked.large}>
      <Text role="heading" variant="subtitle" weight="bold">
        {t('Review home location')} · {review.name}
      </Text>
      <View style={stacked.small}>
        <LocationRow
          icon={houseIcon}
          color={referenceColors.first}
          label={t('Current location')}
          point={homeOf(location)}
        />
        <LocationRow icon={mapPinIcon} color={referenceColors.second} label={t(label)} point={suggested} />
        {home && returnPoint ? (
          <LocationRow
            icon={mapPinIcon}
            color={referenceColors.third}
            label={t('Parent suggestion for the return trip')}
            point={returnPoint}
          />
        ) : null}
      </View>
      <LocationReviewActions
        decisions={decisions}
        name={review.name}
        currentLabel={t('Old location')}
        onDone={onDone}
      />
    </SheetScroll>
  )
}

interface LocationRowProps {
  icon: IconShape
  color: string
  label: string
  point: MapPoint | undefined
}

function LocationRow({icon, color, label, point}: LocationRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <RowName name={label}>
      <View style={[beside.medium, {minHeight: 48}]}>
        <Icon icon={icon} size={24} color={colors.asText(color)} />
        <View style={{flex: 1}}>
          <Text weight="medium">{label}</Text>
          <Text variant="caption" tone="muted">
            {point ? isolatedText(`${point.latitude.toFixed(5)}, ${point.longitude.toFixed(5)}`) : '—'}
          </Text>
        </View>
        {point ? (
          <Button look="plain" label={t('View')} onPress={() => void showMapPoint(point, label)} />
        ) : null}
      </View>
    </RowName>
  )
}
