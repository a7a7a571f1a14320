import type {ReactNode} from 'react'
import {Button} from '#/components/Button'
import {EntryCard} from '#/components/EntryCard'
import {ErrorNotice} from '#/components/ErrorNotice'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {tellFailure} from '#/components/floating/tellFailure'
import {useFeedback} from '#/components/floating/useFeedback'
import {SectionHeader} from '#/components/SectionHeader'
import {Spinner} from '#/components/Spinner'
import {offerLessons} from '#/features/teacher-assignments/offerLessons'
import {type ClassLinkChoice, pickClassLink} from '#/features/teacher-assignments/pickClassLink'
import {removeClassLink} from '#/features/user-form/removeClassLink'
import type {PendingClassLink} from '#/features/user-form/UserFormState'
import {useUserForm} from '#/features/user-form/useUserForm'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {plusIcon} from '#/icons/plusIcon'
import {classNameOf} from '#/school/students/records'
import {TeacherAssignmentsBloc} from '#/school/teacher-assignments/TeacherAssignmentsBloc'
import {TimetableBloc} from '#/school/timetable/TimetableBloc'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useLoadsOfYear} from '#/session/useLoadsOfYear'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** The classes and subjects of a new teacher. */
export function NewClassLinksSection() {
  const {form, change} = useUserForm()
  const {pendingClassLinks} = form
  return (
    <ClassLinksFrame
      onAdd={choice =>
        change(({pendingClassLinks: present}) => ({
          pendingClassLinks: [
            ...present,
            ...linksOf(choice).filter(link => !present.some(other => isSameLink(other, link))),
          ],
        }))
      }
    >
      {pendingClassLinks.map(link => (
        <EntryCard
          key={`${link.sectionId} ${link.subjectId}`}
          icon={bookOpenIcon}
          title={link.subjectLabel}
          detail={link.sectionLabel}
          onRemove={() => change({pendingClassLinks: pendingClassLinks.filter(other => other !== link)})}
        />
      ))}
    </ClassLinksFrame>
  )
}

const linksOf = ({section, subjects}: ClassLinkChoice): PendingClassLink[] =>
  subjects.map(subject => ({
    sectionId: section.id,
    sectionLabel: classNameOf({section}),
    subjectId: subject.id,
    subjectLabel: subject.name,
  }))

const isSameLink = (one: PendingClassLink, other: PendingClassLink) =>
  one.sectionId === other.sectionId && one.subjectId === other.subjectId

/** A teacher's classes and subjects; each change is saved at once. */
export function ClassLinksSection({teacher}: {teacher: SchoolUserRecord}) {
  const {t} = useTexts()
  const page = usePage()
  const {currentAcademicYearId} = useSession()
  const assignments = useHolder(TeacherAssignmentsBloc)
  const {ofTeacher} = useHolderState(assignments)
  const {status, error, reload} = useLoadsOfYear(assignments, 'ofTeacher')
  useLoadOfYear(yearId => assignments.loadAssignmentsOf(teacher.id, yearId), [teacher.id])
  useFeedback(useHolder(TimetableBloc))

  const add = ({section, subjects}: ClassLinkChoice) => {
    if (!currentAcademicYearId) return showAppSnackbar(t('Select Academic Year'), 'warning')
    const yearId = currentAcademicYearId
    const subjectIds = subjects.map(({id}) => id)
    const place = {teacher_user_id: teacher.id, section_id: section.id, academic_year_id: yearId}
    const offer = () =>
      offerLessons(page, {
        id: teacher.id,
        name: staffDisplayName(teacher),
        yearId,
        links: [{sectionId: section.id, subjectIds}],
      })
    void assignments
      .assignTeacherToSubject({...place, added: subjectIds})
      .then(offer)
      .catch(tellFailure)
  }
  return (
    <ClassLinksFrame onAdd={add}>
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
      {status !== 'success' && status !== 'failure' && ofTeacher.length === 0 ? <Spinner size={24} /> : null}
      {ofTeacher.map(item => (
        <EntryCard
          key={item.id}
          icon={bookOpenIcon}
          title={item.subject.name}
          detail={classNameOf(item)}
          onRemove={() => void removeClassLink(page, item)}
        />
      ))}
    </ClassLinksFrame>
  )
}

interface ClassLinksFrameProps {
  onAdd: (choice: ClassLinkChoice) => void
  children: ReactNode
}

function ClassLinksFrame({onAdd, children}: ClassLinksFrameProps) {
  const {t} = useTexts()
  const page = usePage()
  const add = async () => {
    const choice = await pickClassLink(page)
    if (choice) onAdd(choice)
  }
  return (
    <SectionHeader title={t('Class Links')}>
      {children}
      <Button isWide look="tinted" icon={plusIcon} label={t('Add Class Link')} onPress={add} />
    </SectionHeader>
  )
}
