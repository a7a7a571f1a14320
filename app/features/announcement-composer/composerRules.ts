import type {SchoolNotificationType} from '#/api/types.generated'
import {addDays, formatIsoDate, parseIsoDate} from '#/components/format/dates'
import {
  type AnnouncementComposerState,
  challengeFieldsOf,
  defaultChallenge,
  initialComposerState,
  parseHourMinute,
  pollFieldsOf,
  subjectChoice,
} from '#/features/announcement-composer/composerState'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {
  allowedTargetScopes,
  baseTargetScopes,
  isStudentOnlyPostType,
  type TargetChoice,
  type TargetScope,
} from '#/features/announcements/targetScopes'
import type {CustomPostType} from '#/features/post-types/AvailablePostTypesCubit'
import {builtInPostTypeOrder} from '#/features/post-types/builtInPostTypes'
import {customPostTypeIdOf, customPostTypeKey} from '#/features/post-types/customPostTypeKey'
import {currentUserRole, type SessionState} from '#/session/SessionState'

/*
 * How the parts of an announcement depend on each other while it is written.
 */

type State = AnnouncementComposerState

export interface ComposerContext {
  readonly session: SessionState
  /** The announcement that is being changed; undefined for a new one. */
  readonly edited: AnnouncementDetails | undefined
}

/**
 * Whom it goes to, its answers and its points are settled: it was sent, or somebody has approved or rejected it.
 * Until it is approved all of it can be changed.
 */
export const isLocked = (edited: AnnouncementDetails | undefined): boolean =>
  edited !== undefined && edited.approval_status !== 'PENDING'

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

/** Of the types that this person may write, those that an announcement can still become. */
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
  // The trips of an announcement that is there cannot be changed any more.
  return edited && edited.target_scope !== 'TRIP' ? scopes.filter(scope => scope !== 'TRIP') : scopes
}

/** The scope, or the next best where it does not fit. */
export function normalizeTargetScope(state: State, context: ComposerContext): TargetScope {
  const allowed = targetScopesFor(state, context)
  const wanted = [state.targetScope, 'SUBJECT', 'ALL', 'SECTION'] as const
  return wanted.find(scope => allowed.includes(scope)) ?? 'STUDENT'
}

const noAudience = {selectedGrades: [], selectedSections: [], selectedStudents: [], selectedTripTemplates: []}
const noSubject = {selectedSubjects: [], subjectGradeId: undefined, subjectGradeName: undefined}

/** A single child's parents talk to the school alone: there is nobody to moderate for. */
const withFittingComments = (state: State): State =>
  state.targetScope === 'STUDENT' && state.commentsMode === 'MODERATED'
    ? {...state, commentsMode: 'OPEN'}
    : state

/** Who was chosen before does not go along unseen. */
export const chooseScope = (state: State, targetScope: TargetScope): State =>
  targetScope === state.targetScope ? state : withFittingComments({...state, ...noAudience, targetScope})

export const targetLists = {
  GRADE: 'selectedGrades',
  SECTION: 'selectedSections',
  STUDENT: 'selectedStudents',
  TRIP: 'selectedTripTemplates',
} as const
export type ListedScope = keyof typeof targetLists

/** Adds to those who were chosen, or begins anew with another kind of them. */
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

/** What an announcement is about decides to whom it can go; undefined for no subject. */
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

/** Once it is known in which sections a subject is taught, they are who it goes to. */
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

/** Takes a type, or "CUSTOM:" and the id of one of the school's own, with all that follows from it. */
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

/** What only some types have begins anew with them and ends with them. */
function applyPostTypeRules(state: State, {edited}: ComposerContext): State {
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

/** What a page that leads here may know already. */
export interface ComposerPresets {
  readonly type?: string | undefined
  readonly assessmentCategoryId?: string | undefined
  readonly assessmentId?: string | undefined
  readonly assessmentName?: string | undefined
  readonly subjectId?: string | undefined
  readonly subjectName?: string | undefined
  readonly studentUserId?: string | undefined
  readonly studentName?: string | undefined
}

export function newAnnouncement(presets: ComposerPresets, session: SessionState): State {
  const {subjectId, subjectName = '', studentUserId, studentName = ''} = presets
  const context = {session, edited: undefined}
  const typed = setPostType(initialComposerState, presets.type ?? 'GENERAL', context)
  const state: State = {
    ...typed,
    targetScope: currentUserRole(session) === 'teacher' ? 'SECTION' : 'ALL',
    selectedSubjects: subjectId ? [{id: subjectId, label: subjectName}] : [],
    assessmentCategoryId: presets.assessmentCategoryId,
    assessmentId: presets.assessmentId,
  }
  const scoped = {...state, targetScope: normalizeTargetScope(state, context)}
  return studentUserId ? addTarget(scoped, 'STUDENT', {id: studentUserId, label: studentName}) : scoped
}

/** What of another announcement could not be taken over. */
export type Unavailable = 'type' | 'scope' | undefined

interface Applied {
  readonly state: State
  readonly unavailable: Unavailable
}

/** The type and the scope of a source, as far as this person may write such an announcement. */
function takeOver(
  state: State,
  source: {readonly type: string; readonly scope: TargetScope; readonly isTypeAvailable: boolean},
  session: SessionState,
) {
  const postType = (source.isTypeAvailable ? source.type : state.postType) as SchoolNotificationType
  const isScopeAvailable = baseTargetScopes(postType, session).includes(source.scope)
  const targetScope = isStudentOnlyPostType(postType)
    ? 'STUDENT'
    : isScopeAvailable
      ? source.scope
      : state.targetScope
  const unavailable: Unavailable = !source.isTypeAvailable
    ? 'type'
    : targetScope === source.scope || targetScope === 'STUDENT'
      ? undefined
      : 'scope'
  return {postType, targetScope, unavailable}
}

const isBuiltIn = (type: string) => builtInPostTypeOrder.some(other => other === type)

interface TemplateContent {
  readonly title: string
  readonly type: SchoolNotificationType
  readonly target_scope: TargetScope
}

/** The body goes to the editor. */
export function applyTemplate(state: State, template: TemplateContent, context: ComposerContext): Applied {
  const {type, target_scope: scope} = template
  const isTypeAvailable = isBuiltIn(type)
  const {unavailable, ...taken} = takeOver(state, {type, scope, isTypeAvailable}, context.session)
  const noOwnType = isTypeAvailable && {customPostTypeId: undefined, customPostSubtypeId: undefined}
  const next = {...state, ...taken, ...noOwnType, ...noAudience, ...noSubject, title: template.title}
  return {state: applyPostTypeRules(withFittingComments(next), context), unavailable}
}

/** The closer kinds of the chosen type; one that is switched off by now stays where it was chosen. */
export const activeCustomSubtypes = (
  {customPostTypeId, customPostSubtypeId}: State,
  types: readonly CustomPostType[] = [],
) =>
  (types.find(({id}) => id === customPostTypeId)?.subtypes ?? []).filter(
    ({is_active, id}) => is_active || id === customPostSubtypeId,
  )

interface School {
  /** The school's own types that can be chosen. */
  readonly customTypes: readonly CustomPostType[]
  readonly assessmentCategories: readonly {readonly id: string}[]
  readonly today: Date
}

/** Last year's announcement again, with this year's date. Whom it goes to is chosen anew. */
export function applyPastAnnouncement(
  state: State,
  post: AnnouncementDetails,
  context: ComposerContext,
  {customTypes, assessmentCategories, today}: School,
): Applied {
  const customType = customTypes.find(({id}) => id === post.custom_post_type_id)
  const isTypeAvailable = post.type === 'CUSTOM' ? customType !== undefined : isBuiltIn(post.type)
  const source = {type: post.type, scope: post.target_scope, isTypeAvailable}
  const {unavailable, ...taken} = takeOver(state, source, context.session)
  const subtype = customType?.subtypes.find(
    ({id, is_active}) => id === post.custom_post_subtype_id && is_active,
  )
  const [subject] = post.target_subjects
  const isKindKnown = assessmentCategories.some(({id}) => id === post.assessment_category_id)
  const next = {
    ...state,
    ...taken,
    ...(isTypeAvailable && {customPostTypeId: customType?.id, customPostSubtypeId: subtype?.id}),
    title: post.title,
    behaviorKind: post.behavior_kind ?? undefined,
    assessmentCategoryId: (isKindKnown && post.assessment_category_id) || state.assessmentCategoryId,
    assessmentId: undefined,
    eventDate: inYearOf(today, post.due_date),
    startTime: parseHourMinute(post.start_time),
    endTime: parseHourMinute(post.end_time),
    place: post.location ?? '',
    commentsMode: post.comments_mode,
    // Only such posts can be hidden from parents, and only they show that they are.
    visibleToParents: taken.postType !== 'NOTES_SKILLS' || post.visible_to_parents,
    isAchievement: false,
    inEvents: false,
    ...noAudience,
    ...noSubject,
    ...(subject && {
      selectedSubjects: [subjectChoice(subject)],
      subjectGradeId: subject.grade?.id,
      subjectGradeName: subject.grade?.name,
    }),
    pollOptions: [],
  }
  const ruled = applyPostTypeRules(withFittingComments(next), {...context, edited: undefined})
  return {state: taken.postType === 'POLL' ? {...ruled, ...pollFieldsOf(post)} : ruled, unavailable}
}

/** 29 February becomes 1 March where there is none. */
function inYearOf(today: Date, day: string | null): string | undefined {
  const date = parseIsoDate(day ?? '')
  return date && formatIsoDate(addDays(new Date(today.getFullYear(), date.getMonth(), date.getDate()), 0))
}
