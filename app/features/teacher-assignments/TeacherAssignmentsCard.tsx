import {EntryCard} from '#/components/EntryCard'
import {ErrorNotice} from '#/components/ErrorNotice'
import {SectionHeader} from '#/components/SectionHeader'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {classNameOf} from '#/school/students/records'
import {TeacherAssignmentsBloc} from '#/school/teacher-assignments/TeacherAssignmentsBloc'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useLoadsOfYear} from '#/session/useLoadsOfYear'
import {useReturn} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState} from '#/state/useHolder'

/** A teacher's classes and subjects, to be read. */
export function TeacherAssignmentsCard({teacherId}: {teacherId: string}) {
  const {t} = useTexts()
  const assignments = useHolder(TeacherAssignmentsBloc)
  const {ofTeacher} = useHolderState(assignments)
  const {status, error, reload} = useLoadsOfYear(assignments, 'ofTeacher')
  useLoadOfYear(yearId => assignments.loadAssignmentsOf(teacherId, yearId), [teacherId])
  useReturn(() => assignments.reload('ofTeacher'))
  return (
    <SectionHeader title={t('deletePreview.user.teachingAssignments')}>
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
      {status === 'loading' && ofTeacher.length === 0 ? <Spinner size={24} /> : null}
      {status === 'success' && ofTeacher.length === 0 ? (
        <Text tone="muted">{t('teacherAssign.none')}</Text>
      ) : null}
      {ofTeacher.map(({id, subject, section}) => (
        <EntryCard key={id} icon={bookOpenIcon} title={subject.name} detail={classNameOf({section})} />
      ))}
    </SectionHeader>
  )
}
