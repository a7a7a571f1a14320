import {View} from 'react-native'
import {changedFields} from '#/components/changedFields'
import {DateField} from '#/components/DateField'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning, showFieldWarning} from '#/components/floating/snackbar'
import {isolatedDaysText} from '#/components/format/isolatedText'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useSelectableDays} from '#/components/useSelectableDays'
import {useShownList} from '#/components/useShownList'
import {CalendarBloc, type HolidayInfo} from '#/features/calendar/CalendarBloc'
import {islandIcon} from '#/icons/islandIcon'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {coversDay} from '#/school/academic/coversDay'
import {NoYearView} from '#/school/academic/NoYearView'
import {useLacksYear} from '#/school/academic/useLacksYear'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'
import {type PageScope, useHolder} from '#/state/useHolder'

/** Changes a holiday; without one, a new one is added. */
export const openHolidayForm = (page: PageScope, holiday?: HolidayInfo): Promise<unknown> =>
  openSheet(page, close => <HolidayEditSheet holiday={holiday} onClose={close} />)

interface HolidayEditSheetProps {
  holiday: HolidayInfo | undefined
  onClose: () => void
}

function HolidayEditSheet({holiday, onClose}: HolidayEditSheetProps) {
  const {t} = useTexts()
  const calendar = useHolder(CalendarBloc)
  const days = useSelectableDays()
  const {currentAcademicYearId} = useSession()
  const lacksYear = useLacksYear()
  const opened = {
    name: holiday?.name ?? '',
    start_date: holiday?.start_date,
    end_date: holiday?.end_date,
  }
  const form = useForm(['holiday-save', holiday?.id], opened, {
    isNew: !holiday,
    ...useShownList(calendar, 'holidays'),
    describe: ({name, start_date, end_date}) => [name, isolatedDaysText(start_date, end_date)],
  })
  const {name, start_date, end_date} = form.fields

  async function save() {
    if (!name.trim()) return showFieldRequiredWarning(t('Holiday name'))
    if (!start_date) return showFieldRequiredWarning(t('Start Date'))
    if (!end_date) return showFieldRequiredWarning(t('End Date'))
    if (end_date < start_date) {
      return showFieldWarning(t('End Date'), t('End date must be after start date'))
    }
    const fields = {...form.fields, name: name.trim(), start_date, end_date}
    if (holiday) {
      const changes = changedFields(holiday, fields)
      if (changes) await calendar.updateHoliday({id: holiday.id, ...changes})
    } else {
      // Next year's holidays are entered while this one lasts.
      const academic = service(AcademicCalendarCubit)
      await academic.ensureYearsLoaded()
      const year = academic.state.years.find(one => coversDay(one, start_date))
      const academic_year_id = year?.id ?? currentAcademicYearId
      if (!academic_year_id) return showAppSnackbar(t('No academic year selected'), 'warning')
      await form.add(() => calendar.createHoliday({...fields, academic_year_id}))
    }
    onClose()
  }

  return (
    <FormSheet
      form={form}
      title={t(holiday ? 'Edit holiday' : 'Add holiday')}
      isReady={!lacksYear || !!holiday}
      onSave={save}
      onCancel={onClose}
    >
      {holiday ? null : <NoYearView />}
      <TextField
        isRequired
        label={t('Holiday name')}
        icon={islandIcon}
        value={name}
        onChange={name => form.change({name})}
        autoFocus={!holiday}
      />
      <View style={[columns.medium, {flexWrap: 'wrap'}]}>
        {/* Most holidays are a single day, and stay one when they are moved. */}
        <DateField
          isHalf
          {...days}
          isRequired
          label={t('Start Date')}
          value={start_date}
          onChange={start => {
            const isOneDay = !end_date || end_date === start_date
            form.change({start_date: start, end_date: isOneDay ? start : end_date})
          }}
        />
        <DateField
          isHalf
          {...days}
          isRequired
          label={t('End Date')}
          value={end_date}
          onChange={end_date => form.change({end_date})}
        />
      </View>
    </FormSheet>
  )
}
