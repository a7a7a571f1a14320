import {View} from 'react-native'
import {ErrorView} from '#/components/ErrorView'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {InfoHintRow} from '#/components/InfoHintRow'
import {Screen} from '#/components/Screen'
import {Spinner} from '#/components/Spinner'
import {useForm} from '#/components/useForm'
import {AttendanceHoursCard} from '#/features/school-settings/AttendanceHoursCard'
import {AttendanceRulesCard} from '#/features/school-settings/AttendanceRulesCard'
import {SchoolContactCard} from '#/features/school-settings/SchoolContactCard'
import {SchoolLogoCard} from '#/features/school-settings/SchoolLogoCard'
import {SchoolSettingsBloc} from '#/features/school-settings/SchoolSettingsBloc'
import type {SettingsFormProps} from '#/features/school-settings/SettingsFormProps'
import {SharingCard} from '#/features/school-settings/SharingCard'
import {UploadQualityCard} from '#/features/school-settings/UploadQualityCard'
import {WeekendDaysCard} from '#/features/school-settings/WeekendDaysCard'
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
  const opened: object = saved
  const form = useForm<SchoolSettingsChanges>(['school-settings-save', 'school'], opened)
  const canEdit = isGeneralSupervisorSession(session)
  const shared: SettingsFormProps = {
    settings: {...saved, ...form.fields} as SchoolSettingsModel,
    change: form.change,
    canEdit,
  }
  async function save() {
    const {changes} = form
    if (changes?.name === '') return showFieldRequiredWarning(t('School Name'))
    if (changes) await school.saveSettings(changes)
    showAppSnackbar(t('settings.parentModules.saved'), 'success')
    leave()
  }
  return (
    <FormScreen
      form={form}
      title={t('School Settings')}
      onSave={save}
      isReady={!isUploading}
      isReadOnly={!canEdit}
    >
      {canEdit ? null : (
        <InfoHintRow
          text={t('Only the school owner can edit these settings. You can view them in read-only mode.')}
        />
      )}
      <SchoolLogoCard {...shared} />
      <SchoolContactCard {...shared} />
      {session.schoolManagementEnabled ? (
        <>
          <WeekendDaysCard {...shared} savedWeekend={saved.weekend_days ?? []} />
          <AttendanceHoursCard {...shared} />
          <AttendanceRulesCard {...shared} />
        </>
      ) : null}
      <SharingCard {...shared} />
      <UploadQualityCard {...shared} />
    </FormScreen>
  )
}
