import {View} from 'react-native'
import {Button} from '#/components/Button'
import {HolderView} from '#/components/HolderView'
import {PageFoot} from '#/components/PageFoot'
import {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {RouteStudentsPanel} from '#/features/bus-trip/RouteStudentsPanel'
import {startTripAfterLocationConfirm} from '#/features/bus-trip/startTripAfterLocationConfirm'
import {startTripSimulation} from '#/features/bus-trip/startTripSimulation'
import {TripTemplateChooser} from '#/features/bus-trip/TripTemplateChooser'
import {playIcon} from '#/icons/playIcon'
import {mayOperateTrips} from '#/session/permissions'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, stacked} from '#/shell/theme/layouts'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** The choices before a trip begins. The button stays under the thumb. */
export function TripSetUp({onlyId}: {onlyId: string | undefined}) {
  const {t} = useTexts()
  const page = usePage()
  const trip = useHolder(BusTripCubit)
  const {bus, templates, selectedTemplateId, tripBusy} = useHolderState(trip)
  // A bus without trips gets one by its first start.
  const isChosen = !!selectedTemplateId || !templates.some(({is_active}) => is_active)
  const areStudentsKnown = useHolderState(trip, () => !selectedTemplateId || trip.has('templateStudents'))
  const session = useSession()
  const mayRehearse = isGeneralSupervisorSession(session)
  return (
    <View style={{flex: 1}}>
      <HolderView holder={trip} parts={['bus']}>
        {() => (
          <View style={stacked.larger}>
            <TripTemplateChooser onlyId={onlyId} />
            <RouteStudentsPanel />
          </View>
        )}
      </HolderView>
      {bus && mayOperateTrips(session) ? (
        <PageFoot>
          <View style={columns.small}>
            <View style={{flex: 1}}>
              <Button
                isWide
                height={56}
                icon={playIcon}
                directional
                label={t('Start Trip')}
                isBusy={tripBusy}
                isDisabled={!isChosen}
                onPress={() => startTripAfterLocationConfirm(page, trip)}
              />
            </View>
            {mayRehearse ? (
              <View style={{minWidth: '32%'}}>
                <Button
                  isWide
                  look="tinted"
                  height={56}
                  label={t('Simulation')}
                  isDisabled={!isChosen || !areStudentsKnown}
                  onPress={() => startTripSimulation(page, trip)}
                />
              </View>
            ) : null}
          </View>
        </PageFoot>
      ) : null}
    </View>
  )
}
