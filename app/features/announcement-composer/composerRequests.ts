import {canBeInEvents, hasNoAudience, isLocked} from '#/features/announcement-composer/composerRules'
import type {AnnouncementComposerState} from '#/features/announcement-composer/composerState'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import type {
  AnnouncementAudiencePreviewInput,
  AnnouncementCreateInput,
  AnnouncementUpdateVariables,
} from '#/features/announcements/operations.generated'
import {commentsSectionShown} from '#/features/announcements/postRights'
import {splitTargetIds, typeNeedsSubject} from '#/features/post-types/targetScopes'
import {isCurrentUserTeacher, type SessionState} from '#/session/SessionState'
import type {TextKey} from '#/shell/texts/Texts'

/* Checks an announcement before it is sent, and makes the request for it. */

/** An announcement as the page holds it. */
export interface ComposedAnnouncement {
  readonly state: AnnouncementComposerState
  /** The text with its markup; undefined for a blank one. */
  readonly body: string | undefined
  readonly fileIds: readonly string[]
  /** The attachments that the school's gallery shows too. */
  readonly galleryFileIds: readonly string[]
}

const answersIn = ({pollOptions}: AnnouncementComposerState) =>
  pollOptions.map(({label}) => label.trim()).filter(Boolean)

/** The first problem that keeps the announcement from being sent. */
export function problemOf(
  state: AnnouncementComposerState,
  edited: AnnouncementDetails | undefined,
  session: SessionState,
  now: Date,
): TextKey | undefined {
  if (!state.title.trim()) return 'Title is required'
  if (state.postType === 'BEHAVIOR' && !state.behaviorKind) return 'behavior.sentiment.required'
  if (state.postType === 'POLL' && answersIn(state).length < 2) return 'poll.options.required'
  const isTeacher = isCurrentUserTeacher(session)
  const targetError = isLocked(edited) ? undefined : composerTargetError(state, {isTeacher, isEdit: !!edited})
  return targetError ?? scheduleError(state, edited, now)
}

function composerTargetError(
  state: AnnouncementComposerState,
  {isTeacher, isEdit}: {readonly isTeacher: boolean; readonly isEdit: boolean},
): TextKey | undefined {
  const {postType, targetScope: scope} = state
  const hasSubject = state.selectedSubjects.length > 0
  if (typeNeedsSubject(postType) && !hasSubject) return 'composer.subject.required'
  if (postType === 'ASSESSMENT' && !state.eventDate) return 'composer.assessment.needsDate'
  if ((postType === 'WARNING' || scope === 'STUDENT') && state.selectedStudents.length === 0) {
    return 'notif.warningNeedsStudent'
  }
  if (scope === 'SUBJECT' && !hasSubject) return 'Select a subject'
  if (scope === 'TRIP' && state.selectedTripTemplates.length === 0 && !isEdit) return 'notif.selectTrip'
  if (scope === 'GRADE' && !isTeacher && state.selectedGrades.length === 0) return 'Select grade'
  if (scope === 'SECTION' && state.selectedSections.length === 0) return 'Select section'
  return undefined
}

/** Without a time, or with one that has passed, it would go to everybody at once. */
function scheduleError(
  {scheduleLater, scheduledAt}: AnnouncementComposerState,
  edited: AnnouncementDetails | undefined,
  now: Date,
): TextKey | undefined {
  if (!scheduleLater || edited?.is_sent) return undefined
  if (!scheduledAt) return 'ann.schedule.needsTime'
  const isUntouched = !!edited?.scheduled_at && Date.parse(edited.scheduled_at) === Date.parse(scheduledAt)
  return Date.parse(scheduledAt) <= now.getTime() && !isUntouched ? 'ann.schedule.past' : undefined
}

/** The announcement's audience, without people who were chosen for another scope before. */
export function targetInputOf(state: AnnouncementComposerState): AnnouncementAudiencePreviewInput {
  const {targetScope: target_scope, selectedStudents} = state
  const subject = splitTargetIds(state.selectedSubjects)
  const subjects = {target_subject_id: subject.id, target_subject_ids: subject.ids}
  switch (target_scope) {
    case 'GRADE': {
      const {id, ids} = splitTargetIds(state.selectedGrades)
      return {target_scope, ...subjects, target_grade_id: id, target_grade_ids: ids}
    }
    case 'SECTION': {
      const {id, ids} = splitTargetIds(state.selectedSections)
      return {target_scope, ...subjects, target_section_id: id, target_section_ids: ids}
    }
    case 'TRIP': {
      const {id, ids} = splitTargetIds(state.selectedTripTemplates)
      return {target_scope, ...subjects, target_trip_template_id: id, target_trip_template_ids: ids}
    }
    case 'STUDENT':
      return {target_scope, ...subjects, target_student_user_ids: selectedStudents.map(({id}) => id)}
    default:
      return {target_scope, ...subjects}
  }
}

/** All fields of the announcement but its targets. */
function contentOf({state, body, fileIds, galleryFileIds}: ComposedAnnouncement, session: SessionState) {
  const {postType: type} = state
  const isAssessment = type === 'ASSESSMENT'
  const isPoll = type === 'POLL'
  const isChallenge = type === 'POINTS_CHALLENGE'
  return {
    title: state.title.trim(),
    type,
    body,
    scheduled_at: state.scheduleLater ? state.scheduledAt : undefined,
    due_date: state.eventDate,
    start_time: state.startTime,
    end_time: state.endTime,
    location: state.place.trim() || undefined,
    assessment_category_id: isAssessment ? state.assessmentCategoryId : undefined,
    assessment_id: isAssessment ? state.assessmentId : undefined,
    behavior_kind: state.behaviorKind,
    comments_mode: commentsSectionShown(type, session) ? state.commentsMode : undefined,
    attachment_file_ids: fileIds,
    gallery_file_ids: galleryFileIds,
    poll_options: isPoll ? answersIn(state) : undefined,
    poll_allow_multiple: isPoll ? state.pollAllowMultiple : undefined,
    custom_post_type_id: state.customPostTypeId,
    custom_post_subtype_id: state.customPostSubtypeId,
    visible_to_parents: type !== 'NOTES_SKILLS' || state.visibleToParents,
    is_achievement: state.isAchievement,
    in_events: canBeInEvents(type) && state.inEvents,
    challenge_max_points: isChallenge ? state.challengeMaxPoints : undefined,
    challenge_icon: isChallenge ? state.challengeIcon : undefined,
    challenge_is_active: isChallenge ? state.challengeActive : undefined,
    challenge_reward: isChallenge ? state.challengeReward.trim() || undefined : undefined,
  }
}

export function createInputOf(
  announcement: ComposedAnnouncement,
  session: SessionState,
): AnnouncementCreateInput {
  const {attachment_file_ids, gallery_file_ids, ...content} = contentOf(announcement, session)
  return {
    ...content,
    ...targetInputOf(announcement.state),
    ...(attachment_file_ids.length > 0 && {attachment_file_ids}),
    ...(gallery_file_ids.length > 0 && {gallery_file_ids}),
  }
}

/** The name of the field that a `clear_…` flag empties. */
type Emptied<Flag> = Flag extends `clear_${infer Field}`
  ? `${Field}_id` extends keyof AnnouncementUpdateVariables
    ? `${Field}_id`
    : Field
  : never

/** An absent value leaves the field as it was, so some fields have flags that empty them. */
const emptying: {readonly [Field in 'body' | Emptied<keyof AnnouncementUpdateVariables>]: object} = {
  body: {body: ''},
  due_date: {clear_due_date: true},
  start_time: {clear_start_time: true},
  end_time: {clear_end_time: true},
  location: {clear_location: true},
  assessment_id: {clear_assessment: true},
  custom_post_subtype_id: {clear_custom_post_subtype: true},
  challenge_reward: {clear_challenge_reward: true},
}

const settledOnceApproved = [
  'custom_post_type_id',
  'poll_options',
  'poll_allow_multiple',
  'challenge_max_points',
  'challenge_icon',
]

/** The changes of an announcement; undefined without any. */
export function changesOf(
  opened: ComposedAnnouncement,
  now: ComposedAnnouncement,
  edited: AnnouncementDetails,
  session: SessionState,
): Omit<AnnouncementUpdateVariables, 'id'> | undefined {
  const before: {readonly [field: string]: unknown} = contentOf(opened, session)
  const isSettled = (field: string) =>
    (isLocked(edited) && settledOnceApproved.includes(field)) || (edited.is_sent && field === 'scheduled_at')
  const changed = Object.entries(contentOf(now, session)).filter(
    ([field, value]) => !isSettled(field) && JSON.stringify(value) !== JSON.stringify(before[field]),
  )
  const changes = Object.assign(
    {},
    ...changed.map(([field, value]) =>
      value === undefined ? emptying[field as keyof typeof emptying] : {[field]: value},
    ),
    changedFiles(opened, now),
    !isLocked(edited) && changedTargets(opened.state, now.state),
    resendAvailable(now.state, edited) && now.state.resendNotification && {resend_notification: true},
  )
  return Object.keys(changes).length > 0 ? changes : undefined
}

const filesOf = ({fileIds, galleryFileIds}: ComposedAnnouncement) => ({
  attachment_file_ids: fileIds,
  gallery_file_ids: galleryFileIds,
})

/** A new list of files would take all of them out of the gallery, unless it says which ones stay there. */
function changedFiles(opened: ComposedAnnouncement, now: ComposedAnnouncement) {
  const files = filesOf(now)
  return JSON.stringify(files) === JSON.stringify(filesOf(opened)) ? undefined : files
}

/** The targets belong together: all of them are sent, or none. */
function changedTargets(opened: AnnouncementComposerState, now: AnnouncementComposerState) {
  const targets = targetInputOf(now)
  if (JSON.stringify(targets) === JSON.stringify(targetInputOf(opened))) return undefined
  const {target_trip_template_id: _, target_trip_template_ids: __, ...changeable} = targets
  return changeable
}

export const resendAvailable = (
  state: AnnouncementComposerState,
  edited: AnnouncementDetails | undefined,
): boolean => edited?.is_sent === true && !edited.is_hidden && !hasNoAudience(state)
