import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useMapPointChoice} from '#/components/map/useMapPointChoice'
import {saveOnce} from '#/components/saveOnce'
import type {HomeLocationReviewCubit} from '#/features/student-locations/HomeLocationReviewCubit'
import {
  adjust,
  approve,
  homeOf,
  ignore,
  type LocationDecision,
  suggestionOf,
} from '#/features/student-locations/locationReview'
import {checkIcon} from '#/icons/checkIcon'
import {mapPinAreaIcon} from '#/icons/mapPinAreaIcon'
import {maySetHomes} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useHolderState} from '#/state/useHolder'

interface LocationReviewActionsProps {
  decisions: HomeLocationReviewCubit
  /** The student's name. */
  name: string
  /** The label of the present home, beside the chosen one. */
  currentLabel: string
  /** Called once a decision has been saved. */
  onDone: () => void
}

/** The buttons that decide on a suggested home location. */
export function LocationReviewActions({decisions, name, currentLabel, onDone}: LocationReviewActionsProps) {
  const {t} = useTexts()
  const {location, saving} = useHolderState(decisions)
  const maySet = maySetHomes(useSession())
  const approved = approve(location)
  const kept = ignore(location)

  const resolve = async (decision: LocationDecision) => {
    await decisions.resolve(decision)
    if (!decisions.isClosed) onDone()
  }
  const decide = (decision: LocationDecision) =>
    void saveOnce('home-location', location.user_id, () => resolve(decision))
  const choosePoint = useMapPointChoice(point => resolve(adjust(location, point)))
  const choose = () => {
    const current = homeOf(location)
    const {shown: suggested, label} = suggestionOf(location)
    void choosePoint({
      startPoint: suggested ?? current,
      firstReference: current && {point: current, label: currentLabel},
      secondReference: suggested && {point: suggested, label: t(label)},
      title: name,
    })
  }
  if (!maySet) return null
  return (
    <View style={stacked.small}>
      {approved ? (
        <Button
          isWide
          icon={checkIcon}
          label={t('Approve suggestion')}
          isBusy={saving}
          onPress={() => decide(approved)}
        />
      ) : null}
      <Button
        isWide
        look="tinted"
        icon={mapPinAreaIcon}
        label={t('Adjust manually')}
        isDisabled={saving}
        onPress={choose}
      />
      {kept ? (
        <Button
          isWide
          look="plain"
          label={t('Ignore suggestion')}
          isDisabled={saving}
          onPress={() => decide(kept)}
        />
      ) : null}
    </View>
  )
}
