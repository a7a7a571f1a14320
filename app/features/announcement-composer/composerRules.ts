import type {SchoolNotificationType} from '#/api/types.generated'
import {
  type AnnouncementComposerState,
  challengeFieldsOf,
  composerStateOf,
  defaultChallenge,
  pollFieldsOf,
  subjectChoice,
} from '#/features/announcement-composer/composerState'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import type {CustomPostType} from '#/features/post-types/AvailablePostTypesCubit'
import {customPostTypeIdOf, customPostTypeKey} from '#/features/post-types/customPostTypeKey'
import {
  allowedTargetScopes,
  isStudentOnlyPostType,
  type TargetChoice,
  type TargetScope,
} from '#/features/post-types/targetScopes'
import type {SessionState} from '#/session/SessionState'
import type {TextKey} from '#/shell/texts/Texts'

/* How the fields of an announcement depend on each other while it is written. */

type State = AnnouncementComposerState

export interface ComposerContext {
  readonly session: SessionState
  /** The announcement that is being changed; undefined for a new one. */
  readonly edited: AnnouncementDetails | undefined
}

/**
 * Whether audience, answers and points are settled: the announcement was sent, approved or rejected. Before that, all
 * of it can be changed.
 */
export const isLocked = (edited: AnnouncementDetails | undefined): boolean =>
  edited !== undefined && edited.approval_status !== 'PENDING'

/** Why the field is settled. An announcement that has not gone out yet must not be called sent. */
export const settledText = (edited: AnnouncementDetails, onceSent: TextKey): TextKey =>
  edited.is_sent ? onceSent : edited.approval_status ? 'ann.edit.settledByDecision' : 'ann.edit.settled'

/** Types whose answers parents have given, or that only some people may see. */
const interactiveTypes = ['RATING', 'POLL', 'INTERNAL', 'NOTES_SKILLS', 'POINTS_CHALLENGE']

export const isInteractiveTypeLocked = (edited: AnnouncementDetails | undefined): boolean =>
  isLocked(edited) && interactiveTypes.includes(edited!.type)

export const currentPostTypeValue = ({postType, customPostTypeId}: State): string =>
  customPostTypeId ? customPostTypeKey(customPostTypeId) : postType

/** Parents never see it. */
export const hasNoAudience = ({postType, visibleToParents}: State): boolean =>
  postType === 'INTERNAL' || (postType === 'NOTES_SKILLS' && !visibleToParents)

export const canBeInEvents = (type: string): boolean =>
  ['EVENT', 'TRIP', 'ACTIVITY', 'MEETING'].includes(type)

/** The types that this person may write and to which the announcement can still be changed. */
export function offeredPostTypes(
  state: State,
  available: readonly string[],
  {edited}: ComposerContext,
): readonly string[] {
  const current = currentPostTypeValue(state)
  if (!edited || !isLocked(edited)) return [...new Set([...available, current])]
  const canBecome = (type: string) =>
    !interactiveTypes.includes(type) &&
    customPostTypeIdOf(type) === undefined &&
    (edited.target_scope === 'STUDENT' || !isStudentOnlyPostType(type))
  return [...new Set([...available.filter(canBecome), current])]
}

export function targetScopesFor(state: State, {session, edited}: ComposerContext): readonly TargetScope[] {
  const scopes = allowedTargetScopes(state.postType, state.selectedSubjects.length > 0, session)
  // The trips of an announcement cannot be changed once it exists.
  return edited && edited.target_scope !== 'TRIP' ? scopes.filter(scope => scope !== 'TRIP') : scopes
}

/** The scope, or the next best where it does not fit. */
export function normalizeTargetScope(state: State, context: ComposerContext): TargetScope {
  const allowed = targetScopesFor(state, context)
  const wanted = [state.targetScope, 'SUBJECT', 'ALL', 'SECTION'] as const
  return wanted.find(scope => allowed.includes(scope)) ?? 'STUDENT'
}

export const noAudience = {
  selectedGrades: [],
  selectedSections: [],
  selectedStudents: [],
  selectedTripTemplates: [],
}
export const noSubject = {selectedSubjects: [], subjectGradeId: undefined, subjectGradeName: undefined}

/** A single child's parents talk to the school alone: there is nobody to moderate for. */
export const withFittingComments = (state: State): State =>
  state.targetScope === 'STUDENT' && state.commentsMode === 'MODERATED'
    ? {...state, commentsMode: 'OPEN'}
    : state

/** People who were chosen for the scope before are dropped. The trips of an existing announcement always stay. */
export function chooseScope(state: State, targetScope: TargetScope, edited?: AnnouncementDetails): State {
  if (targetScope === state.targetScope) return state
  const {selectedTripTemplates} = edited && targetScope === 'TRIP' ? composerStateOf(edited) : noAudience
  return withFittingComments({...state, ...noAudience, selectedTripTemplates, targetScope})
}

export const targetLists = {
  GRADE: 'selectedGrades',
  SECTION: 'selectedSections',
  STUDENT: 'selectedStudents',
  TRIP: 'selectedTripTemplates',
} as const
export type ListedScope = keyof typeof targetLists

/** Whether an audience has been chosen. */
export function targetsComplete(state: State): boolean {
  const {targetScope: scope} = state
  if (scope === 'ALL') return true
  if (scope === 'SUBJECT') return state.selectedSubjects.length > 0
  return scope in targetLists && state[targetLists[scope as ListedScope]].length > 0
}

/** Adds to the chosen people, or begins anew with another scope. */
export function addTarget(state: State, scope: ListedScope, target: TargetChoice): State {
  const scoped = chooseScope(state, scope)
  const list = scoped[targetLists[scope]]
  return list.some(({id}) => id === target.id) ? scoped : {...scoped, [targetLists[scope]]: [...list, target]}
}

export const removeTarget = (state: State, scope: ListedScope, id: string): State => ({
  ...state,
  [targetLists[scope]]: state[targetLists[scope]].filter(target => target.id !== id),
})

interface SubjectOfGrade {
  readonly gradeId: string
  readonly gradeName: string
  readonly subject: {readonly id: string; readonly name: string}
}

/** The subject decides which audiences are possible; undefined for none. */
export function chooseSubject(
  state: State,
  chosen: SubjectOfGrade | undefined,
  context: ComposerContext,
): State {
  if (chosen && state.selectedSubjects.length === 1 && state.selectedSubjects[0]!.id === chosen.subject.id) {
    return state
  }
  const subject = chosen
    ? {
        selectedSubjects: [subjectChoice({...chosen.subject, grade: {name: chosen.gradeName}})],
        subjectGradeId: chosen.gradeId || undefined,
        subjectGradeName: chosen.gradeName,
      }
    : noSubject
  const next = {...state, ...noAudience, ...subject, assessmentId: undefined}
  return withFittingComments({...next, targetScope: normalizeTargetScope(next, context)})
}

/** Once the sections are known in which a subject is taught, they are the audience. */
export function targetSubjectSections(
  state: State,
  sections: readonly TargetChoice[],
  context: ComposerContext,
): State {
  const allowed = targetScopesFor(state, context)
  const preferred = sections.length > 0 ? (['SECTION', 'SUBJECT'] as const) : (['SUBJECT'] as const)
  const targetScope = preferred.find(scope => allowed.includes(scope))
  if (!targetScope) return state
  return {
    ...state,
    ...noAudience,
    targetScope,
    selectedSections: targetScope === 'SECTION' ? sections : [],
  }
}

/** Takes a type, or "CUSTOM:" and the id of one of the school's own, with all its consequences. */
export function setPostType(state: State, value: string, context: ComposerContext): State {
  if (value === currentPostTypeValue(state)) return state
  const customPostTypeId = customPostTypeIdOf(value)
  const postType = (customPostTypeId === undefined ? value : 'CUSTOM') as SchoolNotificationType
  const typed = {...state, postType, customPostTypeId, customPostSubtypeId: undefined}
  return applyPostTypeRules(isLocked(context.edited) ? typed : withFittingScope(typed, context), context)
}

function withFittingScope(state: State, context: ComposerContext): State {
  const targetScope = normalizeTargetScope(state, context)
  if (targetScope === state.targetScope) return state
  const {selectedStudents} = targetScope === 'STUDENT' ? state : noAudience
  return withFittingComments({...state, ...noAudience, ...noSubject, selectedStudents, targetScope})
}

/** Fields that only some types have begin anew with the type and end with it. */
export function applyPostTypeRules(state: State, {edited}: ComposerContext): State {
  const {postType, pollOptions} = state
  const isPoll = postType === 'POLL'
  return {
    ...state,
    behaviorKind: postType === 'BEHAVIOR' ? state.behaviorKind : undefined,
    inEvents: canBeInEvents(postType) && state.inEvents,
    ...(postType === 'POINTS_CHALLENGE' ? challengeFieldsOf(edited) : defaultChallenge),
    ...(isPoll
      ? pollOptions.length === 0 && pollFieldsOf(edited)
      : {pollOptions: [], pollAllowMultiple: false}),
  }
}

/** The subtypes of the chosen type; one that is switched off by now stays where it was chosen. */
export const activeCustomSubtypes = (
  {customPostTypeId, customPostSubtypeId}: State,
  types: readonly CustomPostType[] = [],
) =>
  (types.find(({id}) => id === customPostTypeId)?.subtypes ?? []).filter(
    ({is_active, id}) => is_active || id === customPostSubtypeId,
  )
