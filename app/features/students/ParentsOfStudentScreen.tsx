import {Button} from '#/components/Button'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {openLinkParentSheet} from '#/features/students/openLinkParentSheet'
import {ParentLinkCard} from '#/features/students/ParentLinkCard'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {usersFourIcon} from '#/icons/usersFourIcon'
import {parentDisplayName, type StudentSummary, studentDisplayName} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** A student's parents, with the one whom the school calls first. */
export function ParentsOfStudentScreen({extra}: ScreenProps<StudentSummary>) {
  const {t} = useTexts()
  const page = usePage()
  const students = useHolder(StudentsBloc)
  // The names of father and mother in the student's present record are those of new accounts.
  const student = useHolderState(students, state => state.currentStudent) ?? extra
  const mayChange = hasPermission(useSession(), 'USER_INVITE')
  useFeedback(students)
  useLoad(() => students.loadStudentParentLinks(extra.user_id))
  useLoad(() => students.loadStudent(extra.id))
  return (
    <Screen
      title={t('Parents')}
      subtitle={studentDisplayName(student)}
      action={
        mayChange && (
          <Button
            icon={userPlusIcon}
            label={t('Link Parent')}
            onPress={() => openLinkParentSheet(page, student)}
          />
        )
      }
    >
      <HolderList
        holder={students}
        part="parentLinks"
        nameOf={parentDisplayName}
        rowHeight={88}
        empty={{icon: usersFourIcon, message: t('No parents linked')}}
        row={link => <ParentLinkCard link={link} student={student} mayChange={mayChange} />}
      />
    </Screen>
  )
}
