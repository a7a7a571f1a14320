import {useState} from 'react'
import {Button} from '#/components/Button'
import {FilterPill} from '#/components/FilterPill'
import {showNoticeDialog} from '#/components/floating/showNoticeDialog'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {SearchBar} from '#/components/SearchBar'
import {saveOnce} from '#/components/saveOnce'
import {GradeSectionPills, type PlaceChoice} from '#/features/academic/GradeSectionPills'
import {studentDisplayName} from '#/features/students/records'
import {StudentSummaryCard} from '#/features/students/StudentSummaryCard'
import {StudentsBloc} from '#/features/students/StudentsBloc'
import {showAssignStudentsSheet} from '#/features/students/showAssignStudentsSheet'
import {studentIcon} from '#/icons/studentIcon'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** What the list begins with. A section by its id alone is the whole list: no other can be chosen. */
export interface StudentsListExtra {
  readonly gradeId?: string | undefined
  readonly gradeName?: string | undefined
  readonly sectionId?: string | undefined
  readonly sectionName?: string | undefined
  /** '1' for those who have no tuition plan. */
  readonly withoutTuitionPlan?: string | undefined
}

/** The school's students: found by name or number, narrowed to a grade or a section. */
export function StudentsListScreen({extra = {}}: ScreenProps<StudentsListExtra | undefined>) {
  const {t} = useTexts()
  const students = useHolder(StudentsBloc)
  const {total} = useHolderState(students, state => state.students)
  const ownSectionId = extra.gradeId || extra.sectionName ? undefined : extra.sectionId
  const [search, setSearch] = useState('')
  const [place, setPlace] = useState(() => placeIn(extra))
  const [isWithoutPlan, setIsWithoutPlan] = useState(extra.withoutTuitionPlan === '1')
  const mayAdd = hasPermission(useSession(), 'STUDENT_CREATE')
  useFeedback(students)
  const section_id = ownSectionId ?? place.section?.id
  const grade_id = place.grade?.id
  const without_tuition_plan = isWithoutPlan || undefined
  useLoad(
    () => students.loadStudents({section_id, grade_id, without_tuition_plan, search}),
    [section_id, grade_id, without_tuition_plan, search],
  )
  useReturn(() => students.reload('students'))

  return (
    <Screen
      title={t('Students')}
      subtitle={t('{count} students', {count: total})}
      action={
        mayAdd &&
        (ownSectionId ? <AssignButton sectionId={ownSectionId} /> : <AddStudentButton place={place} />)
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
      <HolderList
        holder={students}
        part="students"
        rowHeight={76}
        empty={{
          icon: studentIcon,
          message: t(section_id && !search ? 'No students in this section' : 'No students found'),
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

/** Brings students of other sections into this one, and says who could not be moved. */
function AssignButton({sectionId}: {sectionId: string}) {
  const {t} = useTexts()
  const page = usePage()
  const students = useHolder(StudentsBloc)
  const assign = async () => {
    const chosen = await showAssignStudentsSheet(page, sectionId)
    if (!chosen) return
    await saveOnce('assign-students', sectionId, async () => {
      const {notMoved, problem} = await students.assignStudentsToSection(chosen, sectionId)
      if (notMoved.length === 0) return
      const counts = {count: notMoved.length, total: chosen.length}
      await showNoticeDialog(page, {
        title: t('students.assignNotMoved', counts),
        message: `${notMoved.map(studentDisplayName).join('، ')}\n${problem}`,
      })
    })
  }
  return <Button icon={userPlusIcon} label={t('Assign Students')} onPress={assign} />
}
