import type {IconShape} from '#/components/Icon'
import type {AuditEntry} from '#/features/announcement-reports/AnnouncementReportsCubit'
import {postTypeLabel} from '#/features/post-types/postTypeLook'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {chatCircleIcon} from '#/icons/chatCircleIcon'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {eyeIcon} from '#/icons/eyeIcon'
import {eyeSlashIcon} from '#/icons/eyeSlashIcon'
import {paperclipIcon} from '#/icons/paperclipIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {tagIcon} from '#/icons/tagIcon'
import type {TextKey, Texts} from '#/shell/texts/Texts'

interface AuditLook {
  readonly icon: IconShape
  readonly color: 'brand' | 'info' | 'warning' | 'success' | 'mutedText'
  /** Undefined for an action that the program does not know: the server's own word is shown. */
  readonly title?: TextKey
}

const looks: {readonly [action: string]: AuditLook | undefined} = {
  CONTENT_EDIT: {icon: pencilSimpleIcon, color: 'brand', title: 'ann.audit.contentEdit'},
  ATTACHMENTS_EDIT: {icon: paperclipIcon, color: 'brand', title: 'ann.audit.attachmentsEdit'},
  TYPE_EDIT: {icon: tagIcon, color: 'brand', title: 'ann.audit.typeEdit'},
  COMMENTS_MODE: {icon: chatCircleIcon, color: 'info', title: 'ann.audit.commentsMode'},
  HIDE: {icon: eyeSlashIcon, color: 'warning', title: 'ann.audit.hide'},
  UNHIDE: {icon: eyeIcon, color: 'success', title: 'ann.audit.unhide'},
  RESEND: {icon: bellRingingIcon, color: 'info', title: 'ann.audit.resend'},
}

export const auditLook = (action: string): AuditLook =>
  looks[action] ?? {icon: clockCounterClockwiseIcon, color: 'mutedText'}

const commentsModes: {readonly [mode: string]: TextKey | undefined} = {
  OPEN: 'ann.comments.open',
  MODERATED: 'ann.comments.moderated',
  CLOSED: 'ann.comments.closed',
}

/** The changed fields, where the log names them. */
export function auditDetail({action, details}: Pick<AuditEntry, 'action' | 'details'>, texts: Texts) {
  const {t} = texts
  const {from, to, recipients, added, removed} = (details ?? {}) as {readonly [name: string]: unknown}
  const commentsMode = (mode: unknown) => {
    const label = commentsModes[String(mode)]
    return label ? t(label) : String(mode)
  }
  switch (details ? action : undefined) {
    case 'COMMENTS_MODE':
      return t('ann.audit.fromTo', {from: commentsMode(from), to: commentsMode(to)})
    case 'TYPE_EDIT':
      return t('ann.audit.fromTo', {
        from: postTypeLabel(String(from), texts),
        to: postTypeLabel(String(to), texts),
      })
    case 'RESEND':
      return recipients === undefined ? undefined : t('ann.audit.resendTo', {count: Number(recipients)})
    case 'ATTACHMENTS_EDIT':
      return added === undefined && removed === undefined
        ? undefined
        : t('ann.audit.attachmentsDetail', {added: String(added ?? 0), removed: String(removed ?? 0)})
    default:
      return undefined
  }
}
