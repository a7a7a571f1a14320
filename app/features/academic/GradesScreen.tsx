import {Button} from '#/components/Button'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {GradeCard} from '#/features/academic/GradeCard'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {plusIcon} from '#/icons/plusIcon'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import {openGradeForm} from '#/school/academic/openGradeForm'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The school's grades, each with its sections of all years. */
export function GradesScreen() {
  const {t} = useTexts()
  const page = usePage()
  const structure = useHolder(AcademicStructureBloc)
  const {sections} = useHolderState(structure)
  const session = useSession()
  const mayAdd = hasPermission(session, 'GRADE_CREATE')
  useFeedback(structure)
  useLoad(() => structure.loadGrades())
  useLoad(() => structure.loadSections())
  useLoad(() => structure.loadAcademicYears())

  return (
    <Screen
      title={t('Grades & Sections')}
      action={mayAdd && <Button icon={plusIcon} label={t('Add Grade')} onPress={() => openGradeForm(page)} />}
    >
      <HolderList
        holder={structure}
        part="grades"
        alongside={['sections']}
        extras={['years']}
        rowHeight={80}
        empty={{message: t('No grades added yet'), detail: t('Add Grade'), icon: graduationCapIcon}}
        row={(grade, handle) => (
          <GradeCard
            grade={grade}
            sections={sections.filter(section => section.grade_id === grade.id)}
            handle={handle}
          />
        )}
        onMove={hasPermission(session, 'GRADE_UPDATE') && ((from, to) => structure.reorderGrades(from, to))}
      />
    </Screen>
  )
}
