import {ErrorNotice} from '#/components/ErrorNotice'
import {InfoRow} from '#/components/InfoRow'
import {SectionHeader} from '#/components/SectionHeader'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {LinkedParentsSection} from '#/features/students/LinkedParentsSection'
import {StudentFields} from '#/features/students/StudentDataView'
import {firstAidKitIcon} from '#/icons/firstAidKitIcon'
import {stackIcon} from '#/icons/stackIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import type {StudentSummary} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {useReturn} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** The student of an account, with the parents. */
export function StudentOfAccount({userId}: {userId: string}) {
  const {t} = useTexts()
  const students = useHolder(StudentsBloc)
  const {currentStudent} = useHolderState(students)
  const {status, error, reload} = useLoads(students, 'currentStudent')
  useLoad(() => students.loadStudentProfile(userId), [userId])
  useReturn(() => students.reload('currentStudent'))
  return (
    <>
      <SectionHeader title={t('student.data')}>
        {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
        {status === 'loading' && !currentStudent ? <Spinner size={24} /> : null}
        {status === 'success' && !currentStudent ? <Text tone="muted">—</Text> : null}
        {currentStudent ? (
          <>
            <StudentFields student={currentStudent} />
            <StudentStanding student={currentStudent} />
          </>
        ) : null}
      </SectionHeader>
      {currentStudent ? <LinkedParentsSection student={currentStudent} /> : null}
    </>
  )
}

function StudentStanding({student}: {student: StudentSummary}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <>
      <InfoRow icon={firstAidKitIcon} label={t('Medical Notes')} value={student.medical_notes} />
      <InfoRow icon={stackIcon} label={t('Enrollment Date')} value={student.enrollment_date?.slice(0, 10)} />
      <InfoRow
        icon={userCheckIcon}
        label={t('Status')}
        value={t(student.is_active ? 'Active' : 'Inactive')}
        color={student.is_active ? colors.success : colors.error}
      />
    </>
  )
}
