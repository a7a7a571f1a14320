import {View} from 'react-native'
import {EditDeleteButtons} from '#/components/EditDeleteButtons'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {IconButton} from '#/components/IconButton'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {PageScroll} from '#/components/PageScroll'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {saveOnce} from '#/components/saveOnce'
import {StudentUpdateRequestRepository} from '#/features/edit-requests/StudentUpdateRequestRepository'
import {StudentBusTripsCard} from '#/features/students/StudentBusTripsCard'
import {StudentDoorGrid} from '#/features/students/StudentDoorGrid'
import {showStudentDeleteDialog} from '#/features/students/showStudentDeleteDialog'
import {bellSimpleRingingIcon} from '#/icons/bellSimpleRingingIcon'
import {UserAvatar} from '#/school/files/UserAvatar'
import {gradeOf, type StudentSummary, studentDisplayName} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {PersonPortrait} from '#/school/users/PersonPortrait'
import {canViewTransport, hasOwnerAccess, hasPermission} from '#/session/permissions'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** One student, with the buttons for all pages about the student. */
export function StudentProfileHub({extra}: ScreenProps<StudentSummary>) {
  const {t} = useTexts()
  const session = useSession()
  const students = useHolder(StudentsBloc)
  const student = useHolderState(students, state => state.currentStudent) ?? extra
  useFeedback(students)
  useLoad(() => students.loadStudent(extra.id))
  useReturn(() => {
    for (const part of ['currentStudent', 'parentLinks', 'emergencyContacts'] as const) students.reload(part)
  })
  return (
    <Screen title={t('Student Profile')} actions={<Actions student={student} />}>
      <PageScroll style={stacked.larger}>
        <Portrait student={student} />
        <StudentDoorGrid student={student} />
        {canViewTransport(session) ? <StudentBusTripsCard studentId={student.id} /> : null}
      </PageScroll>
    </Screen>
  )
}

function Portrait({student}: {student: StudentSummary}) {
  const colors = useColors()
  const name = studentDisplayName(student)
  const grade = gradeOf(student)
  return (
    <PersonPortrait
      name={name}
      detail={student.student_number}
      picture={
        <View style={{padding: space.tiny, borderRadius: corners.round, backgroundColor: colors.brand}}>
          <View style={{borderRadius: corners.round, backgroundColor: colors.page}}>
            <UserAvatar
              fileId={student.user.avatar_file_id}
              name={name}
              radius={64}
              fallback={<InitialsAvatar name={name} letters={2} radius={64} />}
            />
          </View>
        </View>
      }
    >
      {grade ? <StatusChip label={grade.name} color={colors.brand} /> : null}
      {student.section ? <StatusChip label={student.section.name} color={colors.indigo} /> : null}
    </PersonPortrait>
  )
}

function Actions({student}: {student: StudentSummary}) {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const students = useHolder(StudentsBloc)
  const leave = useLeavePage()

  const askParents = async () => {
    const question = {title: t('studentEditReq.notifyParents'), message: t('studentEditReq.toggleHint')}
    if (!(await showConfirmDialog(page, question))) return
    await saveOnce('student-ask-parents', student.id, async () => {
      const requests = service(StudentUpdateRequestRepository)
      const {requested_count} = await requests.requestStudentUpdatesFromParents([student.user_id])
      showAppSnackbar(t('studentEditReq.notifySent', {count: requested_count}), 'success')
    })
  }
  const remove = async () => {
    if (!(await showStudentDeleteDialog(page, student))) return
    await saveOnce('student-delete', student.id, async () => {
      await students.deleteStudent(student.id)
      leave()
    })
  }
  return (
    <>
      {isGeneralSupervisorSession(session) && session.parentStudentEditEnabled ? (
        <IconButton
          icon={bellSimpleRingingIcon}
          label={t('studentEditReq.notifyParents')}
          onPress={askParents}
        />
      ) : null}
      <EditDeleteButtons
        onEdit={
          hasPermission(session, 'STUDENT_UPDATE') &&
          (() => void service(Router).push('/supervisor/students/edit', student))
        }
        onDelete={hasPermission(session, 'STUDENT_DELETE') && hasOwnerAccess(session) && remove}
      />
    </>
  )
}
