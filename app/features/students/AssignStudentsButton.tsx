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

/** Brings students of other sections into this one, and says who could not be moved, or still has an old grade's fee. */
export function AssignStudentsButton({sectionId, look = 'filled'}: AssignStudentsButtonProps) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const students = useHolder(StudentsBloc)
  const assign = async () => {
    const chosen = await showAssignStudentsSheet(page, sectionId)
    if (!chosen) return
    await saveOnce('assign-students', sectionId, async () => {
      const {notMoved, problem, withOldFee} = await students.assignStudentsToSection(chosen, sectionId)
      const namesOf = (some: typeof chosen) => listText(some.map(studentDisplayName), texts)
      if (notMoved.length > 0) {
        const counts = {count: notMoved.length, total: chosen.length}
        const message = `${namesOf(notMoved)}\n${problem}`
        await showNoticeDialog(page, {title: t('students.assignNotMoved', counts), message})
      }
      if (withOldFee.length > 0)
        await showNoticeDialog(page, {title: t('students.withOldFee'), message: namesOf(withOldFee)})
    })
  }
  return <Button look={look} icon={userPlusIcon} label={t('Assign Students')} onPress={assign} />
}
