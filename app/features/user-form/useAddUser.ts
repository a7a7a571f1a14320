import {showNoticeDialog} from '#/components/floating/showNoticeDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {keepFromTelling, tellFailure} from '#/components/floating/tellFailure'
import {listText} from '#/components/format/listText'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {offerLessons} from '#/features/teacher-assignments/offerLessons'
import {newUserOf} from '#/features/user-form/requests'
import type {PendingClassLink} from '#/features/user-form/UserFormState'
import type {NewPersonForm} from '#/features/user-form/useNewPerson'
import {TeacherAssignmentsBloc} from '#/school/teacher-assignments/TeacherAssignmentsBloc'
import {nameWithRole} from '#/school/users/nameWithRole'
import {RolesBloc} from '#/school/users/RolesBloc'
import {fullNameOf} from '#/session/fullNameOf'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, usePage} from '#/state/useHolder'

/** Adds a member of the staff or a parent, and then their classes, scopes or children. */
export function useAddUser(): (form: NewPersonForm) => Promise<void> {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const roles = useHolder(RolesBloc)
  const assignments = useHolder(TeacherAssignmentsBloc)
  const {currentAcademicYearId} = useSession()

  const assignCreatedTeacherClassLinks = async (
    teacher: {readonly id: string; readonly name: string},
    links: readonly PendingClassLink[],
  ) => {
    const yearId = currentAcademicYearId
    if (!yearId) return showAppSnackbar(t('Select Academic Year'), 'warning')
    const saved: {sectionId: string; subjectIds: readonly string[]}[] = []
    const failed: string[] = []
    for (const sectionId of new Set(links.map(link => link.sectionId))) {
      const ofSection = links.filter(link => link.sectionId === sectionId)
      const place = {teacher_user_id: teacher.id, section_id: sectionId, academic_year_id: yearId}
      const subjectIds = ofSection.map(({subjectId}) => subjectId)
      try {
        await assignments.assignTeacherToSubject({...place, added: subjectIds})
        saved.push({sectionId, subjectIds})
      } catch (error) {
        keepFromTelling(error)
        failed.push(ofSection[0]!.sectionLabel)
      }
    }
    if (failed.length > 0)
      showAppSnackbar(t('classLinks.failed', {sections: listText(failed, texts)}), 'error')
    // After a failure the teacher is added all the same.
    await offerLessons(page, {...teacher, yearId, links: saved}).catch(tellFailure)
  }

  return async form => {
    const {userType, pendingClassLinks, pendingScopes} = form.fields
    const person = newUserOf(form.fields)
    const {id, knownAs} = await form.add(() => roles.createUser(person))
    // With the role: the form begins with the one that has most permissions.
    const added = {name: fullNameOf(form.fields), role: userRoleLabel(person.role, texts)}
    const news = [
      t('account.added', added),
      knownAs && t('account.kept', {owner: nameWithRole(knownAs, texts)}),
    ]
    showAppSnackbar(news.filter(Boolean).join('. '), 'success')
    if (userType === 'TEACHER' && pendingClassLinks.length > 0)
      await assignCreatedTeacherClassLinks({id, name: added.name}, pendingClassLinks)
    // A supervisor without a scope is in charge of the whole school: that must be read before the form is gone.
    if (userType === 'SUPERVISOR' && pendingScopes.length > 0) {
      await roles.assignUserRole(id, pendingScopes).catch(error => {
        keepFromTelling(error)
        const failed = t('scopes.failed', {problem: userFacingErrorText(error)})
        const message = `${failed}\n\n${t('scopes.failed.next')}`
        return showNoticeDialog(page, {title: fullNameOf(form.fields), message})
      })
    }
  }
}
