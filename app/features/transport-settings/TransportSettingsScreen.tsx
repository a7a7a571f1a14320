/*
 * Shows a school's bus settings and saves what the user changed in them. The screen loads the
 * settings through SchoolSettingsBloc and mounts the form once they are there. The form's state
 * sits in one place: the four cards read its fields and hand back partial changes, so no card
 * holds a value of its own. Saving first checks the fields, then sends the differences from the
 * loaded settings, then leaves the page. Users other than a general supervisor see the same cards
 * with their controls disabled.
 */
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {HolderView} from '#/components/HolderView'
import {Icon} from '#/components/Icon'
import {InfoHintRow} from '#/components/InfoHintRow'
import {pickMapPoint} from '#/components/map/pickMapPoint'
import {Screen} from '#/components/Screen'
import {SwitchRow} from '#/components/SwitchRow'
import {Text} from '#/components/Text'
import {useForm} from '#/components/useForm'
import {SchoolSettingsBloc} from '#/features/school-settings/SchoolSettingsBloc'
import {SecondsField} from '#/features/school-settings/SecondsField'
import {SettingsCard} from '#/features/school-settings/SettingsCard'
import {SwitchNumberRow} from '#/features/school-settings/SwitchNumberRow'
import {
  changesIn,
  type Limit,
  problemIn,
  type TransportSettingsForm,
  transportSettingsForm,
} from '#/features/transport-settings/transportSettingsForm'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {clockIcon} from '#/icons/clockIcon'
import {gaugeIcon} from '#/icons/gaugeIcon'
import {gpsSlashIcon} from '#/icons/gpsSlashIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {mapTrifoldIcon} from '#/icons/mapTrifoldIcon'
import {pathIcon} from '#/icons/pathIcon'
import {targetIcon} from '#/icons/targetIcon'
import type {SchoolSettingsModel} from '#/school/school-settings/SchoolSettingsRepository'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The notices that parents get about buses, and the speed limit. */
export function TransportSettingsScreen() {
  const {t} = useTexts()
  const school = useHolder(SchoolSettingsBloc)
  const {settings} = useHolderState(school)
  // The load is started before the early return below, because React needs the same hooks in the
  // same order on every render.
  useLoad(() => school.loadSettings())
  if (settings) return <SettingsForm settings={settings} />
  // The child draws nothing: as soon as there are settings, the return above has already switched
  // to the form.
  return (
    <Screen title={t('transportSettings.title')}>
      <HolderView holder={school} parts={['settings']}>
        {() => null}
      </HolderView>
    </Screen>
  )
}

/**
 * A component of its own, so that its hooks first run when the settings are there;
 * transportSettingsForm can't build the starting fields without them.
 */
function SettingsForm({settings}: {settings: SchoolSettingsModel}) {
  const {t} = useTexts()
  const school = useHolder(SchoolSettingsBloc)
  const leave = useLeavePage()
  const canEdit = isGeneralSupervisorSession(useSession())
  const form = useForm(['transport-settings-save', 'school'], transportSettingsForm(settings))
  // Worked out anew on each render against the loaded settings, and undefined while nothing
  // differs. save uses the value of the render it was made in.
  const changes = changesIn(form.fields, settings)
  // The order matters: a problem ends the save before anything is sent, and the page is left after
  // the server call has finished. If that call rejects, neither the success message nor the
  // leaving happens.
  const save = async () => {
    const problem = problemIn(form.fields)
    if (problem) return showAppSnackbar(t(problem), 'warning')
    // Without changes the request is skipped, yet the user still gets the message and leaves the
    // page.
    if (changes) await school.saveSettings(changes)
    showAppSnackbar(t('settings.parentModules.saved'), 'success')
    leave()
  }
  // One set of props for all four cards; each picks the fields it needs from the form.
  const parts: PartProps = {form: form.fields, canEdit, change: form.change}
  return (
    <FormScreen form={form} title={t('transportSettings.title')} onSave={save} isReadOnly={!canEdit}>
      {canEdit ? null : (
        <InfoHintRow
          text={t('Only the school owner can edit these settings. You can view them in read-only mode.')}
        />
      )}
      <SchoolPlaceCard {...parts} />
      <ArrivalAlertCard {...parts} />
      <OverspeedCard {...parts} />
      <ParentMapCard {...parts} />
    </FormScreen>
  )
}

/**
 * What each card gets. A card must report edits through change, as the fields are read-only and
 * shared with problemIn and changesIn.
 */
interface PartProps {
  form: TransportSettingsForm
  /**
   * Takes just the fields that differ, such as {distance: next}, so a card needn't know the
   * others' fields.
   */
  change: (more: Partial<TransportSettingsForm>) => void
  canEdit: boolean
}

/**
 * The location can be set or moved here but not removed, since change is called with a picked
 * point and never with undefined.
 */
function SchoolPlaceCard({form: {schoolPoint}, change, canEdit}: PartProps) {
  const {t} = useTexts()
  const colors = useColors()
  const pick = async () => {
    // The map opens with the present point, which is undefined for a school that has none yet.
    const point = await pickMapPoint({startPoint: schoolPoint, title: t('School location')})
    // Without this check, leaving the map without a choice would wipe the point already in the
    // form.
    if (point) change({schoolPoint: point})
  }
  return (
    <SettingsCard icon={mapPinIcon} title={t('School location')}>
      <View style={beside.medium}>
        <Text tone="muted" grow>
          {t('The bus destination on the map for go-to-school trips')}
        </Text>
        <Icon
          icon={schoolPoint ? checkCircleIcon : gpsSlashIcon}
          look={schoolPoint ? 'fill' : 'line'}
          color={colors.asText(schoolPoint ? colors.success : colors.warning)}
        />
      </View>
      <Button
        look="tinted"
        label={t(schoolPoint ? 'Change the school location' : 'Set the school location')}
        isDisabled={!canEdit}
        onPress={pick}
      />
    </SettingsCard>
  )
}

/** The props of a limit's switch and field. */
const limitProps = (limit: Limit, onChange: (limit: Limit) => void) => ({
  value: limit.isOn,
  // The text is carried along when the switch moves, so a distance of 500 is still there after
  // switching off and on again.
  onChange: (isOn: boolean) => onChange({...limit, isOn}),
  number: limit.text,
  // Keeps the switch as it is while the text changes; an emptied field therefore stays on, and
  // problemIn reports it when saving.
  onNumberChange: (text: string) => onChange({...limit, text}),
})

/**
 * The hint depends on both switches together. Both on explains that the first condition met sends
 * the alert, both off says that there is no automatic alert, and with just one on there is nothing
 * to explain, so it disappears.
 */
function ArrivalAlertCard({form: {distance, time}, change, canEdit}: PartProps) {
  const {t} = useTexts()
  return (
    <SettingsCard icon={bellRingingIcon} title={t('Bus arrival alert mode')}>
      <SwitchNumberRow
        icon={pathIcon}
        title={t('Distance before arrival')}
        unit={t('m')}
        isDisabled={!canEdit}
        {...limitProps(distance, next => change({distance: next}))}
      />
      <SwitchNumberRow
        icon={clockIcon}
        title={t('Time before arrival')}
        unit={t('min')}
        hasFraction
        isDisabled={!canEdit}
        {...limitProps(time, next => change({time: next}))}
      />
      {distance.isOn === time.isOn ? (
        <InfoHintRow
          text={t(
            distance.isOn
              ? 'The alert is sent when either condition is met — whichever comes first.'
              : 'No automatic alert — staff can still notify manually from the roster.',
          )}
        />
      ) : null}
    </SettingsCard>
  )
}

/**
 * The two seconds fields are shown while the limit is on. Their texts live in the form, so they
 * survive being hidden; problemIn and changesIn also pass over them while the limit is off.
 */
function OverspeedCard({form: {speed, minSeconds, resetSeconds}, change, canEdit}: PartProps) {
  const {t} = useTexts()
  return (
    <SettingsCard icon={gaugeIcon} title={t('transportSettings.overspeed.title')}>
      <SwitchNumberRow
        title={t('transportSettings.overspeed.switch')}
        fieldLabel={t('transportSettings.overspeed.title')}
        unit={t('unit.kmh')}
        isDisabled={!canEdit}
        {...limitProps(speed, next => change({speed: next}))}
      />
      {speed.isOn ? (
        <>
          <SecondsField
            label={t('transportSettings.overspeed.minSeconds')}
            help={t('transportSettings.overspeed.minSecondsHelp')}
            value={minSeconds}
            onChange={text => change({minSeconds: text})}
            isDisabled={!canEdit}
          />
          <SecondsField
            label={t('transportSettings.overspeed.resetSeconds')}
            help={t('transportSettings.overspeed.resetSecondsHelp')}
            value={resetSeconds}
            onChange={text => change({resetSeconds: text})}
            isDisabled={!canEdit}
          />
        </>
      ) : null}
      <InfoHintRow text={t('transportSettings.overspeed.subtitle')} />
    </SettingsCard>
  )
}

function ParentMapCard({form, change, canEdit}: PartProps) {
  const {t} = useTexts()
  const {showsParentMap, radius, hidesAfterBoarding} = form
  // The radius and the hiding after boarding mean something only while parents see the map, so
  // they are locked without it. Their values stay in the form and come back unchanged when the map
  // is switched on.
  const isDisabled = !canEdit || !showsParentMap
  return (
    <SettingsCard icon={mapTrifoldIcon} title={t('school.parentBusMap.title')}>
      <SwitchRow
        title={t('school.parentBusMap.title')}
        detail={t('school.parentBusMap.subtitle')}
        value={showsParentMap}
        onChange={value => change({showsParentMap: value})}
        isDisabled={!canEdit}
      />
      <SwitchNumberRow
        icon={targetIcon}
        title={t('school.busMapRadius.title')}
        unit={t('m')}
        isDisabled={isDisabled}
        {...limitProps(radius, next => change({radius: next}))}
      />
      <InfoHintRow text={t('school.busMapRadius.subtitle')} />
      <SwitchRow
        title={t('school.busHideAfterBoarding.title')}
        detail={t('school.busHideAfterBoarding.subtitle')}
        value={hidesAfterBoarding}
        onChange={value => change({hidesAfterBoarding: value})}
        isDisabled={isDisabled}
      />
    </SettingsCard>
  )
}
