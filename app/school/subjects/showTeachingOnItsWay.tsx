import {useEffect} from 'react'
import {openSheet} from '#/components/floating/openSheet'
import {PickerSheet} from '#/components/PickerSheet'
import {booksIcon} from '#/icons/booksIcon'
import type {TeacherAssignmentItem} from '#/school/teacher-assignments/TeacherAssignmentsRepository'
import {useTeacherAssignments} from '#/session/useTeacherAssignments'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

type Assignments = readonly TeacherAssignmentItem[]

/** Waits until the signed-in teacher's classes are loaded, and says when there are none or they cannot be. */
export const showTeachingOnItsWay = (page: PageScope): Promise<Assignments | undefined> =>
  openSheet<Assignments>(page, close => <TeachingOnItsWay onKnown={close} />)

function TeachingOnItsWay({onKnown}: {onKnown: (assignments: Assignments) => void}) {
  const {t} = useTexts()
  const {teacherAssignments, loads} = useTeacherAssignments()
  useEffect(() => {
    if (teacherAssignments.length > 0) onKnown(teacherAssignments)
  }, [teacherAssignments])
  return (
    <PickerSheet
      title={t('Select a subject')}
      icon={booksIcon}
      emptyText={t('teacher.home.noTeaching')}
      options={[]}
      loads={loads}
    />
  )
}
