import type {SchoolNotificationType} from '#/api/types.generated'
import {addDays, formatIsoDate, parseIsoDate, parseSchoolTime} from '#/components/format/dates'
import {
  addTarget,
  applyPostTypeRules,
  type ComposerContext,
  noAudience,
  normalizeTargetScope,
  noSubject,
  setPostType,
  withFittingComments,
} from '#/features/announcement-composer/composerRules'
import {
  type AnnouncementComposerState,
  initialComposerState,
  parseHourMinute,
  pollFieldsOf,
  subjectChoice,
} from '#/features/announcement-composer/composerState'
import {type AnnouncementDetails, subjectsOf} from '#/features/announcements/AnnouncementDetails'
import type {AvailablePostTypes} from '#/features/post-types/AvailablePostTypesCubit'
import {baseTargetScopes, isStudentOnlyPostType, type TargetScope} from '#/features/post-types/targetScopes'
import {isCurrentUserTeacher, type SessionState} from '#/session/SessionState'

/* The first fields of an announcement: empty, or from another page, a template, or an earlier year. */

type State = AnnouncementComposerState

/** The fields that another page may give to a new announcement. */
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
    targetScope: isCurrentUserTeacher(session) ? 'SECTION' : 'ALL',
    selectedSubjects: subjectId ? [{id: subjectId, label: subjectName}] : [],
    assessmentCategoryId: presets.assessmentCategoryId,
    assessmentId: presets.assessmentId,
  }
  const scoped = {...state, targetScope: normalizeTargetScope(state, context)}
  return studentUserId ? addTarget(scoped, 'STUDENT', {id: studentUserId, label: studentName}) : scoped
}

/** The part of another announcement that could not be taken over. */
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
  const wanted = isStudentOnlyPostType(postType) ? 'STUDENT' : source.scope
  const isScopeAvailable = baseTargetScopes(postType, session).includes(wanted)
  const missing: Unavailable = isScopeAvailable ? undefined : 'scope'
  const unavailable: Unavailable = source.isTypeAvailable ? missing : 'type'
  return {postType, targetScope: isScopeAvailable ? wanted : state.targetScope, unavailable}
}

const isIn = ({builtIn}: Pick<AvailablePostTypes, 'builtIn'>, type: string) =>
  builtIn.some(other => other === type)

interface TemplateContent {
  readonly title: string
  readonly type: SchoolNotificationType
  readonly target_scope: TargetScope
}

/** The body is put into the editor, not here. */
export function applyTemplate(
  state: State,
  template: TemplateContent,
  context: ComposerContext,
  types: Pick<AvailablePostTypes, 'builtIn'>,
): Applied {
  const {type, target_scope: scope} = template
  const isTypeAvailable = isIn(types, type)
  const {unavailable, ...taken} = takeOver(state, {type, scope, isTypeAvailable}, context.session)
  const noOwnType = isTypeAvailable && {customPostTypeId: undefined, customPostSubtypeId: undefined}
  const next = {...state, ...taken, ...noOwnType, ...noAudience, ...noSubject, title: template.title}
  // A template has no subject: an announcement for a subject's students gets another audience.
  const scoped = {...next, targetScope: normalizeTargetScope(next, context)}
  return {state: applyPostTypeRules(withFittingComments(scoped), context), unavailable}
}

interface School {
  /** The announcement types that this person may write. */
  readonly types: AvailablePostTypes
  readonly assessmentCategories: readonly {readonly id: string}[]
  readonly today: Date
}

/** Last year's announcement again, with this year's date. Its audience is chosen anew. */
export function applyPastAnnouncement(
  state: State,
  post: AnnouncementDetails,
  context: ComposerContext,
  {types, assessmentCategories, today}: School,
): Applied {
  const customType = types.custom.find(({id}) => id === post.custom_post_type_id)
  const isTypeAvailable = post.type === 'CUSTOM' ? customType !== undefined : isIn(types, post.type)
  const source = {type: post.type, scope: post.target_scope, isTypeAvailable}
  const {unavailable, ...taken} = takeOver(state, source, context.session)
  const subtype = customType?.subtypes.find(
    ({id, is_active}) => id === post.custom_post_subtype_id && is_active,
  )
  const subject = subjectsOf(post)[0]
  const isKindKnown = assessmentCategories.some(({id}) => id === post.assessment_category_id)
  const next = {
    ...state,
    ...taken,
    ...(isTypeAvailable && {customPostTypeId: customType?.id, customPostSubtypeId: subtype?.id}),
    title: post.title,
    behaviorKind: post.behavior_kind ?? undefined,
    assessmentCategoryId: (isKindKnown && post.assessment_category_id) || state.assessmentCategoryId,
    assessmentId: undefined,
    eventDate: dueAnew(post, today),
    startTime: parseHourMinute(post.start_time),
    endTime: parseHourMinute(post.end_time),
    place: post.location ?? '',
    commentsMode: post.comments_mode,
    // Only notes on skills can be hidden from parents, and only they show that they are.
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
  // The scope may not fit the new subject.
  const scoped = subject ? {...next, targetScope: normalizeTargetScope(next, context)} : next
  const ruled = applyPostTypeRules(withFittingComments(scoped), {...context, edited: undefined})
  return {state: taken.postType === 'POLL' ? {...ruled, ...pollFieldsOf(post)} : ruled, unavailable}
}

/**
 * As many years later as the announcement is: an exam in January that was announced in December is due next January. 29
 * February becomes 1 March where there is none.
 */
function dueAnew({due_date, sent_at, created_at}: AnnouncementDetails, today: Date): string | undefined {
  const due = parseIsoDate(due_date ?? '')
  const sent = parseSchoolTime(sent_at ?? created_at) ?? due
  if (!due || !sent) return undefined
  const year = due.getFullYear() + today.getFullYear() - sent.getFullYear()
  return formatIsoDate(addDays(new Date(year, due.getMonth(), due.getDate()), 0))
}
