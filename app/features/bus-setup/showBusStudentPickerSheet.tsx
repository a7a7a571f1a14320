import {useLayoutEffect, useRef, useState} from 'react'
import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {openSheet} from '#/components/floating/openSheet'
import {doubleTap, TapShield} from '#/components/floating/TapShield'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {PersonRow} from '#/components/PersonRow'
import {PillRow} from '#/components/PillRow'
import {SearchSheet} from '#/components/SearchSheet'
import {StatusChip} from '#/components/StatusChip'
import {BusDetailCubit} from '#/features/bus-setup/BusDetailCubit'
import {busIcon} from '#/icons/busIcon'
import {plusIcon} from '#/icons/plusIcon'
import {namedView} from '#/platform/spoken'
import {GradeSectionPills, type PlaceChoice} from '#/school/academic/GradeSectionPills'
import {classNameOf, type StudentSummary, studentDisplayName} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolder, useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'
import {useSame} from '#/state/useSame'

/** Lets the user put one student after another on the page's trip. */
export const showBusStudentPickerSheet = (
  page: PageScope,
  onPick: (student: StudentSummary) => unknown,
): Promise<unknown> => openSheet(page, () => <BusStudentPicker onPick={onPick} />)

function BusStudentPicker({onPick}: {onPick: (student: StudentSummary) => unknown}) {
  const {t} = useTexts()
  const colors = useColors()
  const found = useOwnHolder(() => new StudentsBloc())
  const riders = useHolderState(useHolder(BusDetailCubit), state => state.students)
  const [search, setSearch] = useState('')
  const [place, setPlace] = useState<PlaceChoice>({})
  const [isIncomplete, setIsIncomplete] = useState(true)
  const filter = useSame({
    search,
    bus_enrolled: true,
    grade_id: place.grade?.id,
    section_id: place.section?.id,
    ...(isIncomplete && {without_trip: 'INCOMPLETE' as const}),
  })
  useLoad(() => found.loadStudents(filter), [filter])
  const shown = useRef(riders.length)
  const changedAt = useRef(0)
  useLayoutEffect(() => {
    if (shown.current !== riders.length) changedAt.current = Date.now()
    shown.current = riders.length
  }, [riders.length])
  const pick = (student: StudentSummary) => {
    // `TapShield` keeps fingers off the row that takes the chosen one's place, but not keys.
    if (Date.now() - changedAt.current > doubleTap) onPick(student)
  }
  const present = new Set(riders.map(({student_user_id}) => student_user_id))
  const isWholeSchool = !search.trim() && !place.grade && !place.section
  const hasFound = useHolderState(found, ({students}) => students.items.length > 0)
  const enrollSome = async () => {
    await service(Router).push('/supervisor/students-tab')
    void found.reload('students')
  }
  const emptyText = () => {
    if (hasFound) return 'All students are already on this bus'
    return isIncomplete && isWholeSchool ? 'transport.people.allHaveTrips' : 'No students found'
  }
  const wayOn = isWholeSchool
    ? {
        detail: t('transport.people.whoRides'),
        actionLabel: t('Students'),
        onAction: () => void enrollSome(),
      }
    : isIncomplete && {
        actionLabel: t('transport.people.searchAll'),
        onAction: () => setIsIncomplete(false),
      }
  return (
    <SearchSheet
      title={t('studentPicker.multi.title')}
      hint={t('Search by name or student number…')}
      onSearch={setSearch}
      filters={
        <PillRow>
          <FilterPill
            icon={busIcon}
            label={t('Without a trip')}
            isSelected={isIncomplete}
            onPress={() => setIsIncomplete(!isIncomplete)}
          />
          <GradeSectionPills place={place} onChange={setPlace} />
        </PillRow>
      }
    >
      <HolderList
        holder={found}
        part="students"
        search={search}
        isInSheet
        rowHeight={68}
        select={students => students.filter(({user_id}) => !present.has(user_id))}
        nameOf={studentDisplayName}
        empty={{message: t(emptyText()), ...(!hasFound && wayOn)}}
        row={student => (
          <PersonRow
            name={studentDisplayName(student)}
            detail={[classNameOf(student), student.student_number].filter(Boolean).join(' · ')}
            chip={<TripCoverageBadge student={student} />}
            onPress={() => pick(student)}
          >
            <View {...namedView} role="img" aria-label={t('studentPicker.add')}>
              <Icon icon={plusIcon} size={20} color={colors.asText(colors.brand)} />
            </View>
          </PersonRow>
        )}
      />
      {/* A double tap must not choose the row that takes the chosen one's place. */}
      <TapShield key={riders.length} />
    </SearchSheet>
  )
}

/** The directions in which a student has no bus yet; one missing direction has another colour than both. */
function TripCoverageBadge({student: {bus_trip_directions: directions}}: {student: StudentSummary}) {
  const {t} = useTexts()
  const colors = useColors()
  const goes = directions.includes('GO_TO_SCHOOL')
  const returns = directions.includes('RETURN_FROM_SCHOOL')
  if (goes && returns) return null
  if (!goes && !returns) return <StatusChip label={t('Without a trip')} color={colors.amber} isDense />
  const lack = goes ? 'Without a return trip' : 'Without a pickup trip'
  return <StatusChip label={t(lack)} color={colors.indigo} isDense />
}
