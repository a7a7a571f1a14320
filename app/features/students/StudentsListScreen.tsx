import {useState} from 'react'
import {Button} from '#/components/Button'
import {FilterPill} from '#/components/FilterPill'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {PageHead} from '#/components/PageHead'
import {RowName} from '#/components/rowName'
import {Screen} from '#/components/Screen'
import {SearchBar} from '#/components/SearchBar'
import {TabCount} from '#/components/TabCount'
import {useSpokenChange} from '#/components/useSpokenChange'
import {mayImportStudents, openStudentImport} from '#/features/student-import/openStudentImport'
import {AssignStudentsButton} from '#/features/students/AssignStudentsButton'
import {StudentSummaryCard} from '#/features/students/StudentSummaryCard'
import {studentIcon} from '#/icons/studentIcon'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {GradeSectionPills, type PlaceChoice} from '#/school/academic/GradeSectionPills'
import type {SectionChoice} from '#/school/academic/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The filter with which the list begins. With a section's id alone, no other section can be chosen. */
export interface StudentsListExtra {
  readonly gradeId?: string | undefined
  readonly gradeName?: string | undefined
  readonly sectionId?: string | undefined
  readonly sectionName?: string | undefined
  /** '1' for students without a tuition plan. */
  readonly withoutTuitionPlan?: string | undefined
}

/** The school's students: found by name or number, narrowed to a grade or a section. */
export function StudentsListScreen({extra = {}}: ScreenProps<StudentsListExtra | undefined>) {
  const {t} = useTexts()
  const students = useHolder(StudentsBloc)
  const {total} = useHolderState(students, state => state.students)
  const isKnown = useHolderState(students, () => students.has('students'))
  const count = isKnown ? t('{count} students', {count: total}) : undefined
  const ownSectionId = extra.gradeId || extra.sectionName ? undefined : extra.sectionId
  const [search, setSearch] = useState('')
  const [place, setPlace] = useState(() => placeIn(extra))
  const [isWithoutPlan, setIsWithoutPlan] = useState(extra.withoutTuitionPlan === '1')
  const session = useSession()
  const mayAdd = hasPermission(session, 'STUDENT_CREATE')
  const mayImport = mayImportStudents(session)
  useFeedback(students)
  useSpokenChange(total > 0 ? count : undefined)
  const section_id = ownSectionId ?? place.section?.id
  const grade_id = place.grade?.id
  const without_tuition_plan = isWithoutPlan || undefined
  useLoad(
    () => students.loadStudents({section_id, grade_id, without_tuition_plan, search}),
    [section_id, grade_id, without_tuition_plan, search],
  )
  const emptyText = () => {
    if (search || (grade_id && !section_id) || isWithoutPlan) return 'No students found'
    return section_id ? 'No students in this section' : 'Nobody yet'
  }
  return (
    <Screen
      title={t('Students')}
      subtitle={count}
      action={
        ownSectionId
          ? mayAdd && <AssignStudentsButton sectionId={ownSectionId} />
          : mayAdd && <AddStudentButton place={place} />
      }
    >
      <SearchBar
        hint={t('Search students...')}
        onSearch={setSearch}
        filters={
          <>
            {ownSectionId ? null : (
              <>
                <FilterPill
                  label={t('All')}
                  isSelected={!place.grade && !place.section}
                  onPress={() => setPlace({})}
                />
                <GradeSectionPills place={place} onChange={setPlace} />
              </>
            )}
            {isWithoutPlan ? (
              <FilterPill
                label={t('Students without a plan')}
                isSelected
                onPress={() => setIsWithoutPlan(false)}
                onClear={() => setIsWithoutPlan(false)}
              />
            ) : null}
          </>
        }
      />
      {mayAdd && place.section ? <MoveInto section={place.section} /> : null}
      <HolderList
        holder={students}
        part="students"
        search={search}
        rowHeight={76}
        header={<TabCount>{count}</TabCount>}
        empty={{
          icon: studentIcon,
          message: t(emptyText()),
          // An empty school can begin by importing its class list.
          ...(emptyText() === 'Nobody yet' &&
            mayImport && {
              actionLabel: t('Import students from file'),
              onAction: () => void openStudentImport(),
            }),
        }}
        row={student => (
          <StudentSummaryCard
            student={student}
            onPress={() => service(Router).push('/supervisor/students/detail', student)}
          />
        )}
      />
    </Screen>
  )
}

/** Also for an empty section. */
function MoveInto({section}: {section: SectionChoice}) {
  return (
    <PageHead style={{alignItems: 'flex-start', paddingTop: space.small}}>
      <RowName name={section.name}>
        <AssignStudentsButton look="tinted" sectionId={section.id} />
      </RowName>
    </PageHead>
  )
}

const placeIn = ({gradeId, gradeName, sectionId, sectionName}: StudentsListExtra): PlaceChoice => ({
  grade: gradeId ? {id: gradeId, name: gradeName ?? ''} : undefined,
  section: sectionId && (gradeId || sectionName) ? {id: sectionId, name: sectionName ?? ''} : undefined,
})

function AddStudentButton({place: {grade, section}}: {place: PlaceChoice}) {
  const {t} = useTexts()
  const open = () =>
    service(Router).push('/supervisor/users/create', {
      initialRole: 'STUDENT',
      allowedRoles: ['STUDENT', 'PARENT'],
      gradeId: grade?.id,
      gradeName: grade?.name,
      sectionId: section?.id,
      sectionName: section?.name,
    })
  return <Button icon={userPlusIcon} label={t('Add Student')} onPress={open} />
}
