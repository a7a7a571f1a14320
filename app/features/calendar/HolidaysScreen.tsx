import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {CountedHeading} from '#/components/CountedHeading'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {useFeedback} from '#/components/floating/useFeedback'
import {isolatedDaysText} from '#/components/format/isolatedText'
import {useToday} from '#/components/format/useNow'
import {HeaderCard} from '#/components/HeaderCard'
import {HolderList} from '#/components/HolderList'
import {IconTile} from '#/components/IconTile'
import {Screen} from '#/components/Screen'
import {searchDelay} from '#/components/SearchBar'
import {SearchField} from '#/components/SearchField'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {CalendarBloc, type HolidayInfo} from '#/features/calendar/CalendarBloc'
import {filterHolidays, type HolidayFilter} from '#/features/calendar/holidayFilter'
import {openHolidayForm} from '#/features/calendar/openHolidayForm'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {calendarXIcon} from '#/icons/calendarXIcon'
import {islandIcon} from '#/icons/islandIcon'
import {plusIcon} from '#/icons/plusIcon'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The school's holidays. */
export function HolidaysScreen() {
  const {t} = useTexts()
  const page = usePage()
  const today = useToday()
  const calendar = useHolder(CalendarBloc)
  const mayManage = hasPermission(useSession(), 'HOLIDAY_MANAGE')
  const [filter, setFilter] = useState<HolidayFilter>('all')
  const [query, setQuery] = useState('')
  const {holidays} = useHolderState(calendar)
  const select = (all: readonly HolidayInfo[]) => filterHolidays(all, {filter, query, today})
  useFeedback(calendar)
  useLoad(() => calendar.loadHolidays())
  return (
    <Screen
      title={t('Holidays & Vacations')}
      action={
        mayManage && <Button icon={plusIcon} label={t('Add holiday')} onPress={() => openHolidayForm(page)} />
      }
    >
      <HolderList
        holder={calendar}
        part="holidays"
        rowHeight={96}
        select={select}
        siftedBy={`${filter} ${query}`}
        intro={
          <View style={{gap: space.medium, paddingBottom: space.medium}}>
            <HeaderCard icon={calendarDotsIcon} title={t('Calendar & Holidays')} subtitle={t('Holidays')} />
            <SearchField hint={t('Search holidays...')} onChange={setQuery} delay={searchDelay} />
            <SegmentedChoice
              label={t('Holidays')}
              options={[
                {value: 'all', label: t('All')},
                {value: 'upcoming', label: t('holidays.upcoming')},
                {value: 'past', label: t('holidays.past')},
              ]}
              value={filter}
              onChange={setFilter}
            />
          </View>
        }
        header={
          <View style={{paddingBottom: space.medium}}>
            <CountedHeading title={t('Holidays')} count={select(holidays).length} />
          </View>
        }
        empty={{
          icon: calendarXIcon,
          message: t('No holidays defined'),
          detail: mayManage && holidays.length === 0 ? t('Add holiday') : undefined,
        }}
        row={holiday => <HolidayTile holiday={holiday} />}
      />
    </Screen>
  )
}

function HolidayTile({holiday}: {holiday: HolidayInfo}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const calendar = useHolder(CalendarBloc)
  const mayManage = hasPermission(useSession(), 'HOLIDAY_MANAGE')
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: holiday.name,
      message: t('Are you sure you want to delete this holiday?'),
    })
    if (isSure) void calendar.deleteHoliday(holiday.id)
  }
  return (
    <SurfaceCard
      padding={space.medium}
      trailing={
        <EditDeleteMenu
          onEdit={mayManage && (() => openHolidayForm(page, holiday))}
          onDelete={mayManage && remove}
        />
      }
    >
      <View style={beside.medium}>
        <IconTile icon={islandIcon} color={colors.amber} />
        <View style={{flex: 1, gap: space.hair}}>
          <Text weight="bold">{holiday.name}</Text>
          <Text variant="label" weight="regular" tone="muted">
            {isolatedDaysText(holiday.start_date, holiday.end_date, '-')}
          </Text>
          <StatusChip label={holiday.academic_year.name} color={colors.brand} isDense />
        </View>
      </View>
    </SurfaceCard>
  )
}
