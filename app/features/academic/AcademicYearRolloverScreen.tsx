import {View} from 'react-native'
import {Button} from '#/components/Button'
import {DateField} from '#/components/DateField'
import {ErrorView} from '#/components/ErrorView'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar, showFieldRequiredWarning, showFieldWarning} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {Icon} from '#/components/Icon'
import {SectionHeader} from '#/components/SectionHeader'
import {SkeletonList} from '#/components/SkeletonList'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useSelectableDays} from '#/components/useSelectableDays'
import {GradeProgression} from '#/features/academic/GradeProgression'
import {arrowsClockwiseIcon} from '#/icons/arrowsClockwiseIcon'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {infoIcon} from '#/icons/infoIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import type {AcademicYearInfo} from '#/school/academic/records'
import {useLeavePage} from '#/session/useLeavePage'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** Takes the school from one year into the next, once its user has seen which students move where. */
export function AcademicYearRolloverScreen({extra: year}: ScreenProps<Pick<AcademicYearInfo, 'id'>>) {
  const {t} = useTexts()
  const structure = useHolder(AcademicStructureBloc)
  const leave = useLeavePage()
  const {rolloverPreview: preview} = useHolderState(structure)
  const {status, error, reload} = useLoads(structure, 'rolloverPreview')
  const form = useForm<NewYear>(['year-rollover', year.id], {name: '', start_date: '', end_date: ''})
  const newYear = form.fields
  const planned = usePlannedYear(year.id)
  useFeedback(structure)
  useLoad(() => structure.loadRolloverPreview(year.id), [year.id])

  async function rollOver() {
    const name = newYear.name.trim()
    if (!name) return showFieldRequiredWarning(t('Academic Year'))
    if (!newYear.start_date) return showFieldRequiredWarning(t('Start Date'))
    if (!newYear.end_date) return showFieldRequiredWarning(t('End Date'))
    if (newYear.end_date < newYear.start_date) {
      return showFieldWarning(t('End Date'), t('End date must be after start date'))
    }
    const input = {...newYear, name, current_academic_year_id: year.id}
    const other = await structure.rolloverAcademicYear(input)
    if (other) showAppSnackbar(t('rollover.isDone', {year: other.name}))
    else showAppSnackbar(t('Rollover completed successfully'), 'success')
    leave(() => service(Router).go('/supervisor/academic-config/years'))
  }

  const content = () => {
    if (preview) return <GradeProgression preview={preview} />
    if (status === 'failure') return <ErrorView error={error} onRetry={reload} />
    return <SkeletonList count={6} itemHeight={80} />
  }
  return (
    <FormScreen
      form={form}
      title={t('Academic Year Rollover')}
      subtitle={preview?.current_year.name}
      saveLabel={t('Confirm')}
      saveIcon={arrowsClockwiseIcon}
      onSave={rollOver}
      isReady={preview !== undefined && status === 'success'}
      hasCancel
    >
      {content()}
      {preview || status === 'failure' ? (
        <>
          <NewYearForm planned={planned} value={newYear} onChange={form.change} />
          <IrreversibleNotice />
        </>
      ) : null}
    </FormScreen>
  )
}

/** The year that the school has planned after the given one. */
function usePlannedYear(id: string): AcademicYearInfo | undefined {
  const calendar = service(AcademicCalendarCubit)
  const {years} = useHolderState(calendar)
  useLoad(() => calendar.ensureYearsLoaded())
  const start = years.find(year => year.id === id)?.start_date
  const later = years.filter(year => start !== undefined && year.start_date > start)
  return later.sort((one, other) => (one.start_date < other.start_date ? -1 : 1))[0]
}

interface NewYear {
  readonly name: string
  readonly start_date: string
  readonly end_date: string
}

interface NewYearFormProps {
  planned: AcademicYearInfo | undefined
  value: NewYear
  onChange: (entered: Partial<NewYear>) => void
}

function NewYearForm({planned, value, onChange}: NewYearFormProps) {
  const {t} = useTexts()
  const days = useSelectableDays()
  return (
    <SectionHeader title={t('Configure New Year')}>
      {planned ? (
        <Button
          look="tinted"
          icon={calendarDotsIcon}
          label={`${planned.name} · ${t('Upcoming')}`}
          onPress={() => {
            const {name, start_date, end_date} = planned
            onChange({name, start_date, end_date})
          }}
        />
      ) : null}
      <TextField
        isRequired
        label={t('Academic Year')}
        icon={pencilSimpleIcon}
        value={value.name}
        onChange={name => onChange({name})}
      />
      <DateField
        {...days}
        isRequired
        label={t('Start Date')}
        value={value.start_date}
        onChange={start_date => onChange({start_date})}
      />
      <DateField
        {...days}
        isRequired
        label={t('End Date')}
        value={value.end_date}
        onChange={end_date => onChange({end_date})}
      />
    </SectionHeader>
  )
}

function IrreversibleNotice() {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View style={beside.small}>
      <Icon icon={infoIcon} size={20} color={colors.asText(colors.warning)} />
      <Text tone="warning" grow>
        {t('This action cannot be undone')}
      </Text>
    </View>
  )
}
