import type {TargetScope} from '#/features/post-types/targetScopes'
import type {TextKey, Texts} from '#/shell/texts/Texts'

const labels: {readonly [scope: string]: TextKey | undefined} = {
  ALL: 'All',
  GRADE: 'notif.scope.grade',
  SECTION: 'notif.scope.section',
  STUDENT: 'Student',
  SUBJECT: 'notif.scope.subject',
  TRIP: 'notif.scope.trip',
}

/** The kind of people to whom an announcement goes. */
export const targetScopeLabel = (scope: TargetScope, {t}: Texts): string => {
  const label = labels[scope]
  return label ? t(label) : scope
}
