import {useState} from 'react'
import {Button} from '#/components/Button'
import {CheckRow} from '#/components/CheckRow'
import {openSheet} from '#/components/floating/openSheet'
import {HolderList} from '#/components/HolderList'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {SearchSheet} from '#/components/SearchSheet'
import {useAskBeforeDismissing} from '#/components/useAskBeforeDismissing'
import {checkIcon} from '#/icons/checkIcon'
import {usersIcon} from '#/icons/usersIcon'
import {type StudentSummary, studentDetail, studentDisplayName} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, useLoad, useOwnHolder} from '#/state/useHolder'

/** Lets the user tick students of other sections, to move them into this one; undefined when the sheet is left. */
export const showAssignStudentsSheet = (
  page: PageScope,
  sectionId: string,
): Promise<readonly StudentSummary[] | undefined> =>
  openSheet<readonly StudentSummary[]>(page, close => (
    <AssignStudentsSheet sectionId={sectionId} onAssign={close} />
  ))

interface AssignStudentsSheetProps {
  sectionId: string
  onAssign: (students?: readonly StudentSummary[]) => void
}

function AssignStudentsSheet({sectionId, onAssign}: AssignStudentsSheetProps) {
  const {t} = useTexts()
  const section = useHolder(StudentsBloc)
  const students = useOwnHolder(() => new StudentsBloc())
  const [search, setSearch] = useState('')
  /** Kept while the search changes. */
  const [ticked, setTicked] = useState<readonly StudentSummary[]>([])
  useAskBeforeDismissing(ticked.length > 0, false, () => onAssign())
  useLoad(() => students.loadStudents({search}), [search])
  const isTicked = ({id}: StudentSummary) => ticked.some(other => other.id === id)
  const tick = (student: StudentSummary, value: boolean) => {
    if (value) section.expectMove(student)
    setTicked(value ? [...ticked, student] : ticked.filter(({id}) => id !== student.id))
  }
  return (
    <SearchSheet
      title={t('Assign Students')}
      hint={t('Select students to assign')}
      onSearch={setSearch}
      action={
        ticked.length > 0 && (
          <Button
            isWide
            icon={checkIcon}
            label={`${t('Assign')} (${ticked.length})`}
            onPress={() => onAssign(ticked)}
          />
        )
      }
    >
      <HolderList
        holder={students}
        part="students"
        search={search}
        isInSheet="aboveButtons"
        gap={0}
        select={all => all.filter(student => student.section_id !== sectionId)}
        empty={{icon: usersIcon, message: t('No available students')}}
        row={student => (
          <CheckRow
            title={studentDisplayName(student)}
            detail={studentDetail(student)}
            picture={<InitialsAvatar name={studentDisplayName(student)} letters={2} radius={22} />}
            value={isTicked(student)}
            onChange={value => tick(student, value)}
          />
        )}
      />
    </SearchSheet>
  )
}
