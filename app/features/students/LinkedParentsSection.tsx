import {Button} from '#/components/Button'
import {ErrorNotice} from '#/components/ErrorNotice'
import {RowName} from '#/components/rowName'
import {SectionHeader} from '#/components/SectionHeader'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {openLinkParentSheet} from '#/features/students/openLinkParentSheet'
import {ParentLinkCard} from '#/features/students/ParentLinkCard'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {parentDisplayName, type StudentSummary} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useReturn} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** The accounts of a student's parents; each change is saved at once. */
export function LinkedParentsSection({student}: {student: StudentSummary}) {
  const {t} = useTexts()
  const page = usePage()
  const students = useHolder(StudentsBloc)
  const {parentLinks} = useHolderState(students)
  const {status, error, reload} = useLoads(students, 'parentLinks')
  const mayChange = hasPermission(useSession(), 'USER_INVITE')
  useLoad(() => students.loadStudentParentLinks(student.user_id), [student.user_id])
  useReturn(() => students.reload('parentLinks'))
  return (
    <SectionHeader title={t('Linked Parents')}>
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
      {status === 'loading' && parentLinks.length === 0 ? <Spinner size={24} /> : null}
      {status === 'success' && parentLinks.length === 0 ? (
        <Text tone="muted">{t('No parents linked')}</Text>
      ) : null}
      {parentLinks.map(link => (
        <RowName key={link.id} name={parentDisplayName(link)}>
          <ParentLinkCard link={link} student={student} mayChange={mayChange} />
        </RowName>
      ))}
      {mayChange ? (
        <Button
          isWide
          look="tinted"
          icon={userPlusIcon}
          label={t('Link Parent')}
          onPress={() => openLinkParentSheet(page, student)}
        />
      ) : null}
    </SectionHeader>
  )
}
