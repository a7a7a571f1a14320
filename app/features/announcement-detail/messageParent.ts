import {showLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {tellFailure} from '#/components/floating/tellFailure'
import {showIconChoiceSheet} from '#/components/showIconChoiceSheet'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {fullNameOf} from '#/session/fullNameOf'
import {isCurrentUserTeacher, type SessionState} from '#/session/SessionState'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {runSingleFlight} from '#/state/runSingleFlight'
import type {PageScope} from '#/state/useHolder'

/** Opens a letter to a parent about one of their children, whom the user chooses where there are several. */
export const messageParent = (page: PageScope, parentId: string, session: SessionState): Promise<unknown> =>
  runSingleFlight('message-parent', parentId, async () => {
    const children = await childrenOf(parentId)
    if (!children) return
    if (children.length === 0) return showAppSnackbar(translate('ann.comments.parentNoStudents'), 'warning')
    const child =
      children.length === 1
        ? children[0]
        : await showIconChoiceSheet(page, {
            title: translate('Select Student'),
            icon: graduationCapIcon,
            options: children,
          })
    if (!child) return
    const home = isCurrentUserTeacher(session) ? 'teacher' : 'supervisor'
    const router = service(Router)
    const preset = {studentUserId: child.id, studentName: child.name}
    const ticketId = await router.push(`/${home}/messages/new-ticket`, preset)
    if (typeof ticketId === 'string') void router.push(`/${home}/messages/ticket`, {ticketId})
  })

/** Undefined after a failure, which the user is told. */
async function childrenOf(parentId: string) {
  const hide = showLoadingOverlay()
  try {
    const links = await service(StudentsRepository).listParentLinksOfParent(parentId)
    return links.map(({student_user_id: id, student}) => ({id, name: fullNameOf(student) || id}))
  } catch (error) {
    tellFailure(error)
    return undefined
  } finally {
    hide()
  }
}
