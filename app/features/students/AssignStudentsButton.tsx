import {Button, type ButtonProps} from '#/components/Button'
import {showNoticeDialog} from '#/components/floating/showNoticeDialog'
import {listText} from '#/components/format/listText'
import {saveOnce} from '#/components/saveOnce'
import {showAssignStudentsSheet} from '#/features/students/showAssignStudentsSheet'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {studentDisplayName} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, usePage} from '#/state/useHolder'

interface AssignStudentsButtonProps extends Pick<ButtonProps, 'look'> {
  sectionId: string
}

/** Brings students of other sections into this one, and says who could not be moved. */
export function AssignStudentsButton({sectionId, look = 'filled'}: AssignStudentsButtonProps) {
  const texts = useTexts()
  const {t} = texts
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
        message: `${listText(notMoved.map(studentDisplayName), texts)}\n${problem}`,
      })
    })
  }
  return <Button look={look} icon={userPlusIcon} label={t('Assign Students')} onPress={assign} />
}
