import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyListView} from '#/components/EmptyListView'
import {FilterPill} from '#/components/FilterPill'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {PageHead} from '#/components/PageHead'
import {PillRow} from '#/components/PillRow'
import {Screen} from '#/components/Screen'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {freePeriodFrom, slotsOfDay, takenPeriods} from '#/features/timetable/places'
import {ScheduleSlotCard} from '#/features/timetable/ScheduleSlotCard'
import {TimetableSlotHeader} from '#/features/timetable/TimetableSlotHeader'
import {type ShownTimetable, useShownTimetable} from '#/features/timetable/useShownTimetable'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {clockIcon} from '#/icons/clockIcon'
import {couchIcon} from '#/icons/couchIcon'
import {doorIcon} from '#/icons/doorIcon'
import {plusIcon} from '#/icons/plusIcon'
import {PeriodPicker} from '#/school/academic/PeriodPicker'
import {dayNameLabel, isSchoolDayName} from '#/school/timetable/schoolWeek'
import {TimetableBloc} from '#/school/timetable/TimetableBloc'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

/** The week of a section, or of all the sections of a teacher, one day at a time. */
export function TimetableScreen({extra}: ScreenProps<Pages['/supervisor/timetable']>) {
  const {t} = useTexts()
  const timetable = useHolder(TimetableBloc)
  const shown = useShownTimetable(extra)
  useFeedback(timetable)
  return (
    <Screen
      title={t('Timetable')}
      actions={<BellScheduleMenu termId={shown.termId} />}
      action={<AddButton shown={shown} />}
    >
      {shown.isTeachers || shown.section ? (
        <>
          <Choices shown={shown} />
          <SlotsOfDay shown={shown} />
        </>
      ) : (
        <EmptyListView
          icon={doorIcon}
          message={t('timetable.pickSection')}
          actionLabel={t('Select Section')}
          onAction={shown.pickSection}
        />
      )}
    </Screen>
  )
}

function BellScheduleMenu({termId}: {termId: string | undefined}) {
  const {t} = useTexts()
  if (!isGeneralSupervisorSession(useSession())) return null
  const open = () => void service(Router).push('/supervisor/timetable/periods', {termId})
  return <MoreOptionsButton items={[{icon: clockIcon, label: t('periods.title'), onPress: open}]} />
}

/** Chooses the section, term and day. */
function Choices({shown}: {shown: ShownTimetable}) {
  const texts = useTexts()
  const {t} = texts
  const timetable = useHolder(TimetableBloc)
  const {isTeachers, section, pickSection, classes, classId, setClassId, termId, setTermId, days, day} = shown
  const slotCount = useHolderState(timetable, ({slots}) =>
    timetable.has('slots')
      ? slots.filter(({section_id}) => !classId || section_id === classId).length
      : undefined,
  )
  const {weekendDays} = useSession()
  const ofTeacher = classes.find(({id}) => id === classId)?.label ?? t('My Classes')
  return (
    <PageHead style={stacked.small}>
      <TimetableSlotHeader
        title={isTeachers ? ofTeacher : (section?.label ?? '')}
        slotCount={slotCount}
        onSwitch={isTeachers ? undefined : pickSection}
      />
      {isTeachers && classes.length > 0 ? (
        <PillRow>
          <FilterPill
            label={t('All')}
            isSelected={classId === undefined}
            onPress={() => setClassId(undefined)}
          />
          {classes.map(({id, label}) => (
            <FilterPill key={id} label={label} isSelected={id === classId} onPress={() => setClassId(id)} />
          ))}
        </PillRow>
      ) : null}
      <PeriodPicker value={termId} onChange={setTermId} />
      <PillRow>
        {days.map(name => {
          const isSchoolDay = isSchoolDayName(name, weekendDays)
          const label = dayNameLabel(name, texts)
          return (
            <FilterPill
              key={name}
              {...(!isSchoolDay && {icon: couchIcon})}
              label={isSchoolDay ? label : `${label} · ${t('timetable.dayOffTag')}`}
              isSelected={name === day}
              onPress={() => shown.setDay(name)}
            />
          )
        })}
      </PillRow>
    </PageHead>
  )
}

function SlotsOfDay({shown}: {shown: ShownTimetable}) {
  const {t} = useTexts()
  const colors = useColors()
  const {weekendDays} = useSession()
  const {day, termId, classId} = shown
  return (
    <HolderList
      holder={useHolder(TimetableBloc)}
      part="slots"
      rowHeight={72}
      select={slots =>
        slotsOfDay(slots, {day, termId, sectionId: classId}).map((slot, place) => ({slot, place}))
      }
      keyOf={({slot}) => slot.id}
      nameOf={({slot}) => `${slot.subject.name}, ${slot.start_time}`}
      {...(!isSchoolDayName(day, weekendDays) && {
        header: (
          <View style={{paddingBottom: space.medium}}>
            <TintedNoticeRow icon={couchIcon} color={colors.amber} text={t('timetable.dayOffLessons')} />
          </View>
        ),
      })}
      empty={{
        icon: calendarBlankIcon,
        message: t('No schedule slots'),
        detail: shown.canAdd ? t('Add Schedule Slot') : undefined,
      }}
      row={({slot, place}) => <ScheduleSlotCard slot={slot} place={place} shown={shown} />}
    />
  )
}

function AddButton({shown}: {shown: ShownTimetable}) {
  const {t} = useTexts()
  const {slots} = useHolderState(useHolder(TimetableBloc))
  const {section, day, termId, canAdd} = shown
  if (!canAdd || !section) return null
  const add = () =>
    service(Router).push('/supervisor/timetable/slot', {
      sectionId: section.id,
      sectionName: section.label,
      gradeId: section.gradeId,
      termId,
      day,
      slotNumber: freePeriodFrom(1, takenPeriods(slots, {day, termId})) ?? 1,
    })
  return <Button icon={plusIcon} label={t('Add Schedule Slot')} onPress={() => void add()} />
}
