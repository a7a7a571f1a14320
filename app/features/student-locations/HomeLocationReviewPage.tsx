import {ScrollView, View} from 'react-native'
import {fitCameraToPoints} from '#/components/map/fitCameraToPoints'
import {MapCanvas} from '#/components/map/MapCanvas'
import {MapLegendDot} from '#/components/map/MapLegendDot'
import {referenceColors} from '#/components/map/MapPointPicker'
import {defaultMapCentre, normalPoint} from '#/components/map/mapFeatures'
import {pointLayers} from '#/components/map/pointLayers'
import {PageFoot} from '#/components/PageFoot'
import {Screen} from '#/components/Screen'
import {HomeLocationReviewCubit} from '#/features/student-locations/HomeLocationReviewCubit'
import {LocationReviewActions} from '#/features/student-locations/LocationReviewActions'
import {type HomeLocationReview, homeOf, suggestionOf} from '#/features/student-locations/locationReview'
import {useLeavePage} from '#/session/useLeavePage'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, stacked} from '#/shell/theme/layouts'
import {useHolderState, useOwnHolder} from '#/state/useHolder'

const framing = {padding: {left: 60, top: 100, right: 60, bottom: 140}, zoom: 15, how: 'at once'} as const

/** A parent has suggested another home on the map: staff see both places and decide. */
export function HomeLocationReviewPage({extra: review}: ScreenProps<HomeLocationReview>) {
  const {t} = useTexts()
  const leave = useLeavePage()
  const decisions = useOwnHolder(() => new HomeLocationReviewCubit(review))
  const {location} = useHolderState(decisions)
  const current = homeOf(location)
  const {home, returnPoint, shown: suggested, label} = suggestionOf(location)
  // Approving takes both places.
  const other = home && returnPoint
  const points = [current, suggested, other].filter(point => point !== undefined)
  return (
    <Screen title={t('Review home location')} subtitle={review.name}>
      <MapCanvas
        // A newer suggestion may lie elsewhere.
        key={location.parent_location_changed_at}
        camera={{centre: normalPoint(suggested ?? current ?? defaultMapCentre), zoom: 15}}
        {...pointLayers('circle', 10, [
          {name: 'review-current', point: current, color: referenceColors.first},
          {name: 'review-suggested', point: suggested, color: referenceColors.second},
          {name: 'review-return', point: other, color: referenceColors.third},
        ])}
        onLoad={map => {
          if (points.length > 1) fitCameraToPoints(map, points, framing)
        }}
      />
      {/* In large letters the text would leave the map no room. */}
      <ScrollView style={{flexGrow: 0, maxHeight: '60%'}}>
        <PageFoot>
          <View style={stacked.medium}>
            <View style={[columns.large, {flexWrap: 'wrap', justifyContent: 'center'}]}>
              {current ? <MapLegendDot color={referenceColors.first} label={t('Current location')} /> : null}
              {suggested ? <MapLegendDot color={referenceColors.second} label={t(label)} /> : null}
              {other ? (
                <MapLegendDot
                  color={referenceColors.third}
                  label={t('Parent suggestion for the return trip')}
                />
              ) : null}
            </View>
            <LocationReviewActions
              decisions={decisions}
              name={review.name}
              currentLabel={t('Current location')}
              onDone={leave}
            />
          </View>
        </PageFoot>
      </ScrollView>
    </Screen>
  )
}
