import {useState} from 'react'
import {View} from 'react-native'
import {changedFields} from '#/components/changedFields'
import {ErrorView} from '#/components/ErrorView'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {InfoHintRow} from '#/components/InfoHintRow'
import {Screen} from '#/components/Screen'
import {Spinner} from '#/components/Spinner'
import {AttendanceHoursCard} from '#/features/school-settings/AttendanceHoursCard'
import {AttendanceRulesCard} from '#/features/school-settings/AttendanceRulesCard'
import {SchoolContactCard} from '#/features/school-settings/SchoolContactCard'
import {SchoolLogoCard} from '#/features/school-settings/SchoolLogoCard'
import {SchoolSettingsBloc} from '#/features/school-settings/SchoolSettingsBloc'
import type {SettingsFormProps} from '#/features/school-settings/SettingsFormProps'
import {SharingCard} from '#/features/school-settings/SharingCard'
import {UploadQualityCard} from '#/features/school-settings/UploadQualityCard'
import {WeekendDaysCard} from '#/features/school-settings/WeekendDaysCard'
import {infoIcon} from '#/icons/infoIcon'
import {PictureUploadCubit} from '#/school/files/PictureUploadCubit'
import type {
  SchoolSettingsChanges,
  SchoolSettingsModel,
} from '#/school/school-settings/SchoolSettingsRepository'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

export function SchoolSettingsPage() {
  const {t} = useTexts()
  const school = useHolder(SchoolSettingsBloc)
  const {settings, loads} = useHolderState(school)
  useFeedback(school)
  useLoad(() => school.loadSettings())
  if (settings) return <SchoolSettingsForm saved={settings} />
  const failure = loads.settings?.error
  return (
    <Screen title={t('School Settings')}>
      {failure ? (
        <ErrorView error={failure} onRetry={() => school.loadSettings()} />
      ) : (
        <View style={{flex: 1, alignItems: 'center', justifyContent: 'center'}}>
          <Spinner size={40} />
        </View>
      )}
    </Screen>
  )
}

function SchoolSettingsForm({saved}: {saved: SchoolSettingsModel}) {
  const {t} = useTexts()
  const session = useSession()
  const school = useHolder(SchoolSettingsBloc)
  const leave = useLeavePage()
  const {isUploading} = useHolderState(useHolder(PictureUploadCubit))
  const [entered, setEntered] = useState<SchoolSettingsChanges>({})
  const changes = changedFields(saved, entered)
  const canEdit = isGeneralSupervisorSession(session)
  const form: SettingsFormProps = {
    settings: {...saved, ...entered} as SchoolSettingsModel,
    change: more => setEntered(before => ({...before, ...more})),
    canEdit,
  }
  async function save() {
    if (changes?.name === '') return showFieldRequiredWarning(t('School Name'))
    if (changes) await school.saveSettings(changes)
    showAppSnackbar(t('settings.parentModules.saved'), 'success')
    leave()
  }
  return (
    <FormScreen
      title={t('School Settings')}
      flight={['school-settings-save', 'school']}
      onSave={save}
      hasChanges={changes !== undefined}
      isReady={!isUploading}
      isReadOnly={!canEdit}
    >
      {canEdit ? null : (
        <InfoHintRow
          icon={infoIcon}
          text={t('Only the school owner can edit these settings. You can view them in read-only mode.')}
        />
      )}
      <SchoolLogoCard {...form} />
      <SchoolContactCard {...form} />
      {session.schoolManagementEnabled ? (
        <>
          <WeekendDaysCard {...form} savedWeekend={saved.weekend_days ?? []} />
          <AttendanceHoursCard {...form} />
          <AttendanceRulesCard {...form} />
        </>
      ) : null}
      <SharingCard {...form} />
      <UploadQualityCard {...form} />
    </FormScreen>
  )
}
