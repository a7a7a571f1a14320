import {useState} from 'react'
import {ScrollView, View} from 'react-native'
import {Button} from '#/components/Button'
import {ErrorView} from '#/components/ErrorView'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {Screen} from '#/components/Screen'
import {Spinner} from '#/components/Spinner'
import {contentWidth, pagePaddingWithBottomSpace, useScreenSize} from '#/components/screenSize'
import {PictureUploadCubit} from '#/features/files/PictureUploadCubit'
import {AttendanceHoursCard} from '#/features/school-settings/AttendanceHoursCard'
import {AttendanceRulesCard} from '#/features/school-settings/AttendanceRulesCard'
import {InfoHintRow} from '#/features/school-settings/InfoHintRow'
import {SchoolContactCard} from '#/features/school-settings/SchoolContactCard'
import {SchoolLogoCard} from '#/features/school-settings/SchoolLogoCard'
import {SchoolSettingsBloc} from '#/features/school-settings/SchoolSettingsBloc'
import type {SchoolSettings, SchoolSettingsChanges} from '#/features/school-settings/SchoolSettingsRepository'
import type {SettingsFormProps} from '#/features/school-settings/SettingsFormProps'
import {SharingCard} from '#/features/school-settings/SharingCard'
import {UploadQualityCard} from '#/features/school-settings/UploadQualityCard'
import {WeekendDaysCard} from '#/features/school-settings/WeekendDaysCard'
import {checkIcon} from '#/icons/checkIcon'
import {infoIcon} from '#/icons/infoIcon'
import {useKeyboardHeight} from '#/platform/keyboard'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

export function SchoolSettingsScreen() {
  const {t} = useTexts()
  const school = useHolder(SchoolSettingsBloc)
  const {settings, loads} = useHolderState(school)
  useFeedback(school)
  useLoad(() => school.loadSettings())
  const content = () => {
    if (settings) return <SchoolSettingsForm saved={settings} />
    const failure = loads.settings?.error
    if (failure) return <ErrorView error={failure} onRetry={() => school.loadSettings()} />
    return (
      <View style={{flex: 1, alignItems: 'center', justifyContent: 'center'}}>
        <Spinner size={40} />
      </View>
    )
  }
  return <Screen title={t('School Settings')}>{content()}</Screen>
}

function SchoolSettingsForm({saved}: {saved: SchoolSettings}) {
  const {t} = useTexts()
  const size = useScreenSize()
  const session = useSession()
  const [changes, setChanges] = useState<SchoolSettingsChanges>({})
  const canEdit = isGeneralSupervisorSession(session)
  const form: SettingsFormProps = {
    settings: {...saved, ...changes} as SchoolSettings,
    change: more => setChanges(before => ({...before, ...more})),
    canEdit,
  }
  return (
    <>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{...pagePaddingWithBottomSpace(size), paddingBottom: 32, gap: 16}}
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
      </ScrollView>
      {canEdit ? <SaveBar changes={changes} /> : null}
    </>
  )
}

function SaveBar({changes}: {changes: SchoolSettingsChanges}) {
  const {t} = useTexts()
  const colors = useColors()
  const insets = useSafeAreaInsets()
  const keyboard = useKeyboardHeight()
  const school = useHolder(SchoolSettingsBloc)
  const {saving} = useHolderState(school)
  const {isUploading} = useHolderState(useHolder(PictureUploadCubit))
  const save = async () => {
    await school.saveSettings(withoutOuterSpaces(changes))
    showAppSnackbar(t('settings.parentModules.saved'), 'success')
    // Whoever has gone back meanwhile stays where they are.
    if (!school.isClosed) service(Router).pop()
  }
  return (
    <View
      style={{
        padding: 12,
        paddingBottom: 12 + (keyboard || insets.bottom),
        borderTopWidth: 1,
        borderColor: colors.outline,
        backgroundColor: colors.surface,
      }}
    >
      <View style={{alignSelf: 'center', width: '100%', maxWidth: contentWidth}}>
        <Button
          isWide
          height={52}
          icon={checkIcon}
          label={t('Save')}
          isBusy={saving}
          isDisabled={isUploading}
          // The page tells what went wrong.
          onPress={() => save().catch(() => {})}
        />
      </View>
    </View>
  )
}

const withoutOuterSpaces = (changes: SchoolSettingsChanges): SchoolSettingsChanges =>
  Object.fromEntries(
    Object.entries(changes).map(([field, value]) => [
      field,
      typeof value === 'string' ? value.trim() : value,
    ]),
  )
