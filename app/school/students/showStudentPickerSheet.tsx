import {useState} from 'react'
import {ScrollView, View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {TapShield} from '#/components/floating/TapShield'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {PersonRow} from '#/components/PersonRow'
import {Pressable} from '#/components/Pressable'
import {SearchSheet} from '#/components/SearchSheet'
import {Text} from '#/components/Text'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {plusIcon} from '#/icons/plusIcon'
import {studentIcon} from '#/icons/studentIcon'
import {xIcon} from '#/icons/xIcon'
import {GradeSectionPills, type PlaceChoice} from '#/school/academic/GradeSectionPills'
import {type StudentSummary, studentDetail, studentDisplayName} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'

interface StudentPickerOptions {
  /** Offers this section's students alone. */
  sectionId?: string | undefined
  /** Offers this grade's students alone. */
  gradeId?: string | undefined
  /** Lets the user choose several: called with each, as it is chosen. */
  onAdd?: ((student: StudentSummary) => void) | undefined
  /** Called with the user id of one that was chosen and is taken back. */
  onRemove?: ((userId: string) => void) | undefined
  /** The user ids of students that are not offered, since they are chosen already. */
  excludedUserIds?: ReadonlySet<string> | undefined
  /** The only sections whose students a teacher may choose. */
  allowedSectionIds?: ReadonlySet<string> | undefined
}

/**
 * Lets the user find a student by name or number; undefined when the sheet is left. With `onAdd` it stays open for
 * more than one, and answers nothing.
 */
export const showStudentPickerSheet = (
  page: PageScope,
  options: StudentPickerOptions = {},
): Promise<StudentSummary | undefined> =>
  openSheet<StudentSummary>(page, close => <StudentPickerSheet {...options} onClose={close} />)

function StudentPickerSheet({
  sectionId,
  gradeId,
  onAdd,
  onRemove,
  excludedUserIds,
  allowedSectionIds,
  onClose,
}: StudentPickerOptions & {onClose: (student?: StudentSummary) => void}) {
  const {t} = useTexts()
  const students = useOwnHolder(() => new StudentsBloc())
  const [search, setSearch] = useState('')
  const [place, setPlace] = useState<PlaceChoice>({})
  const [chosen, setChosen] = useState<readonly StudentSummary[]>([])
  const section_id = sectionId ?? place.section?.id
  const grade_id = gradeId ?? place.grade?.id
  useLoad(() => students.loadStudents({section_id, grade_id, search}), [section_id, grade_id, search])

  const hasFound = useHolderState(students, ({students}) => students.items.length > 0)
  const hidden = new Set([...(excludedUserIds ?? []), ...chosen.map(student => student.user_id)])
  const choose = (student: StudentSummary) => {
    if (!onAdd) return onClose(student)
    setChosen([student, ...chosen])
    onAdd(student)
  }
  const takeBack = ({user_id}: StudentSummary) => {
    setChosen(chosen.filter(student => student.user_id !== user_id))
    onRemove?.(user_id)
  }
  return (
    <SearchSheet
      title={t(onAdd ? 'studentPicker.multi.title' : 'Select Student')}
      hint={t('Search by name or student number…')}
      onSearch={setSearch}
      filters={
        <>
          {sectionId ? null : (
            <View style={wrapped.small}>
              <GradeSectionPills
                place={place}
                onChange={setPlace}
                gradeId={gradeId}
                allowedSectionIds={allowedSectionIds}
              />
            </View>
          )}
          {chosen.length > 0 ? <ChosenStudents students={chosen} onRemove={takeBack} /> : null}
        </>
      }
      action={
        onAdd && (
          <Button isWide label={t('studentPicker.done', {count: chosen.length})} onPress={() => onClose()} />
        )
      }
    >
      <HolderList
        holder={students}
        part="students"
        search={search}
        isInSheet={onAdd ? 'aboveButtons' : true}
        select={all => all.filter(student => !hidden.has(student.user_id))}
        empty={{
          icon: studentIcon,
          message: t(hasFound ? 'studentPicker.allAdded' : 'No students found'),
        }}
        row={student => (
          <StudentRow student={student} onPress={() => choose(student)} isOneOfSeveral={!!onAdd} />
        )}
      />
      {/* A double tap must not choose the row that takes the chosen one's place. */}
      <TapShield key={chosen.length} />
    </SearchSheet>
  )
}

interface StudentRowProps {
  student: StudentSummary
  onPress: () => void
  isOneOfSeveral: boolean
}

function StudentRow({student, onPress, isOneOfSeveral}: StudentRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <PersonRow
      name={studentDisplayName(student)}
      detail={studentDetail(student)}
      chip={
        isOneOfSeveral ? (
          <View style={beside.tiny}>
            <Icon icon={plusIcon} size={18} color={colors.asText(colors.brand)} />
            <Text variant="label" tone="accent">
              {t('studentPicker.add')}
            </Text>
          </View>
        ) : null
      }
      onPress={onPress}
    >
      {isOneOfSeveral ? null : (
        <Icon icon={caretRightIcon} size={16} color={colors.asText(colors.mutedText)} directional />
      )}
    </PersonRow>
  )
}

interface ChosenStudentsProps {
  students: readonly StudentSummary[]
  onRemove: (student: StudentSummary) => void
}

/** The latest first, so that a wrong tap can be taken back at once. */
function ChosenStudents({students, onRemove}: ChosenStudentsProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <ScrollView horizontal style={{flexGrow: 0}} contentContainerStyle={stacked.small}>
      {students.map(student => (
        <Pressable
          key={student.id}
          label={t('Remove {name}', {name: studentDisplayName(student)})}
          onPress={() => onRemove(student)}
          style={{
            flexDirection: 'row',
            alignItems: 'center',
            gap: space.small,
            minHeight: 44,
            maxWidth: 200,
            paddingHorizontal: space.medium,
            borderRadius: corners.round,
            backgroundColor: colors.track,
          }}
        >
          <Text variant="label" numberOfLines={1} grow>
            {studentDisplayName(student)}
          </Text>
          <Icon icon={xIcon} size={14} color={colors.asText(colors.mutedText)} />
        </Pressable>
      ))}
    </ScrollView>
  )
}
