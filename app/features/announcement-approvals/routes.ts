import type {ApprovalReviewArguments} from '#/features/announcement-approvals/ApprovalReviewScreen'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/notifications/approvals': undefined
    '/supervisor/notifications/approvals/review': ApprovalReviewArguments
  }
}

/** A text by itself is the announcement's id. */
function readReview(extra: unknown): ApprovalReviewArguments | undefined {
  if (typeof extra === 'string') return {notificationId: extra}
  const given = recordIn<ApprovalReviewArguments>(extra)
  return given?.notification || given?.notificationId ? given : undefined
}

export const routes = [
  route({
    path: '/supervisor/notifications/approvals',
    screen: async () => (await import('#/features/announcement-approvals/ApprovalsScreen')).ApprovalsScreen,
  }),
  route({
    path: '/supervisor/notifications/approvals/review',
    screen: async () =>
      (await import('#/features/announcement-approvals/ApprovalReviewScreen')).ApprovalReviewScreen,
    read: readReview,
    // Also after a reload: the list knows who may decide.
    without: '/supervisor/notifications/approvals',
  }),
]
