import {View} from 'react-native'
import {Button} from '#/components/Button'
import {pickMapPoint} from '#/components/map/pickMapPoint'
import {saveOnce} from '#/components/saveOnce'
import {HomeLocationReviewCubit} from '#/features/student-locations/HomeLocationReviewCubit'
import {
  adjust,
  approve,
  type HomeLocationReview,
  homeOf,
  ignore,
  type LocationDecision,
  suggestionOf,
} from '#/features/student-locations/locationReview'
import {checkIcon} from '#/icons/checkIcon'
import {mapPinAreaIcon} from '#/icons/mapPinAreaIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolderState, useOwnHolder} from '#/state/useHolder'

interface LocationReviewActionsProps {
  review: HomeLocationReview
  /** What the student's present home is called beside the one that is chosen. */
  currentLabel: string
  /** A decision has been saved. */
  onDone: () => void
}

/** What can be made of a suggested home location. */
export function LocationReviewActions({review, currentLabel, onDone}: LocationReviewActionsProps) {
  const {t} = useTexts()
  const decisions = useOwnHolder(() => new HomeLocationReviewCubit())
  const isSaving = useHolderState(decisions, state => state.saving)
  const {studentUserId, location} = review
  const approved = approve(location)
  const kept = ignore(location)

  const resolve = (decision: LocationDecision) =>
    void saveOnce('home-location', studentUserId, async () => {
      await decisions.resolve(review, decision)
      if (!decisions.isClosed) onDone()
    })
  const choose = async () => {
    const current = homeOf(location)
    const {shown: suggested} = suggestionOf(location)
    const point = await pickMapPoint({
      startPoint: suggested ?? current,
      firstReference: current && {point: current, label: currentLabel},
      secondReference: suggested && {point: suggested, label: t('Parent suggestion')},
      title: review.name,
    })
    if (point) resolve(adjust(location, point))
  }
  return (
    <View style={{gap: 8}}>
      {approved ? (
        <Button
          isWide
          icon={checkIcon}
          label={t('Approve suggestion')}
          isBusy={isSaving}
          onPress={() => resolve(approved)}
        />
      ) : null}
      <Button
        isWide
        look="tinted"
        icon={mapPinAreaIcon}
        label={t('Adjust manually')}
        isDisabled={isSaving}
        onPress={() => void choose()}
      />
      {kept ? (
        <Button
          isWide
          look="plain"
          label={t('Ignore suggestion')}
          isDisabled={isSaving}
          onPress={() => resolve(kept)}
        />
      ) : null}
    </View>
  )
}
