import type {BehaviorKind, ChallengeIcon, CommentsMode, SchoolNotificationType} from '#/api/types.generated'
import {parseIsoDate} from '#/components/format/dates'
import {type AnnouncementDetails, joinedNames, subjectsOf} from '#/features/announcements/AnnouncementDetails'
import type {TargetChoice, TargetScope} from '#/features/post-types/targetScopes'
import {fullNameOf} from '#/session/fullNameOf'

/* The fields of the page on which an announcement is written, without its text and its files. */

export interface PollOption {
  /** Tells the inputs apart while options come and go. */
  readonly key: number
  readonly label: string
}

export interface AnnouncementComposerState {
  readonly title: string
  /** "CUSTOM" for a type of the school's own. */
  readonly postType: SchoolNotificationType
  readonly customPostTypeId: string | undefined
  readonly customPostSubtypeId: string | undefined
  readonly behaviorKind: BehaviorKind | undefined

  readonly targetScope: TargetScope
  /** The chosen grades, sections and others; only those of the scope are filled, and the subject. */
  readonly selectedGrades: readonly TargetChoice[]
  readonly selectedSections: readonly TargetChoice[]
  readonly selectedStudents: readonly TargetChoice[]
  readonly selectedTripTemplates: readonly TargetChoice[]
  readonly selectedSubjects: readonly TargetChoice[]
  readonly subjectGradeId: string | undefined
  readonly subjectGradeName: string | undefined

  /** Undefined until one is chosen: then the school's first type counts. */
  readonly assessmentCategoryId: string | undefined
  readonly assessmentId: string | undefined
  /** An ISO day. */
  readonly eventDate: string | undefined
  /** As `09:05`. */
  readonly startTime: string | undefined
  readonly endTime: string | undefined
  readonly place: string

  readonly pollOptions: readonly PollOption[]
  readonly pollAllowMultiple: boolean
  readonly challengeMaxPoints: number
  readonly challengeIcon: ChallengeIcon
  readonly challengeReward: string
  readonly challengeActive: boolean

  readonly commentsMode: CommentsMode
  readonly visibleToParents: boolean
  readonly isAchievement: boolean
  readonly inEvents: boolean
  readonly resendNotification: boolean
  readonly scheduleLater: boolean
  /** A moment, independent of the phone's and the server's time zones. */
  readonly scheduledAt: string | undefined
}

export const defaultChallenge = {
  challengeMaxPoints: 5,
  challengeIcon: 'STAR',
  challengeReward: '',
  challengeActive: true,
} as const

export const initialComposerState: AnnouncementComposerState = {
  title: '',
  postType: 'GENERAL',
  customPostTypeId: undefined,
  customPostSubtypeId: undefined,
  behaviorKind: undefined,
  targetScope: 'ALL',
  selectedGrades: [],
  selectedSections: [],
  selectedStudents: [],
  selectedTripTemplates: [],
  selectedSubjects: [],
  subjectGradeId: undefined,
  subjectGradeName: undefined,
  assessmentCategoryId: undefined,
  assessmentId: undefined,
  eventDate: undefined,
  startTime: undefined,
  endTime: undefined,
  place: '',
  pollOptions: [],
  pollAllowMultiple: false,
  ...defaultChallenge,
  commentsMode: 'OPEN',
  visibleToParents: true,
  isAchievement: false,
  inEvents: false,
  resendNotification: false,
  scheduleLater: false,
  scheduledAt: undefined,
}

export const pollOptionsOf = (labels: readonly string[]): readonly PollOption[] =>
  labels.map((label, key) => ({key, label}))

const savedPollOptions = ({poll_options}: AnnouncementDetails) =>
  pollOptionsOf([...poll_options].sort((a, b) => a.sort_order - b.sort_order).map(({label}) => label))

/** The answers of a vote; two empty ones when it has none. */
export function pollFieldsOf(post: AnnouncementDetails | undefined) {
  const pollOptions = post?.type === 'POLL' ? savedPollOptions(post) : []
  return pollOptions.length < 2
    ? {pollOptions: pollOptionsOf(['', '']), pollAllowMultiple: false}
    : {pollOptions, pollAllowMultiple: post?.poll_allow_multiple ?? false}
}

export const challengeFieldsOf = (post: AnnouncementDetails | undefined) =>
  post?.type === 'POINTS_CHALLENGE'
    ? {
        challengeMaxPoints: post.challenge_max_points ?? defaultChallenge.challengeMaxPoints,
        challengeIcon: post.challenge_icon ?? defaultChallenge.challengeIcon,
        challengeReward: post.challenge_reward ?? '',
        challengeActive: post.challenge_is_active ?? true,
      }
    : defaultChallenge

/** `9:5:00` is 09:05; undefined for another text. */
export function parseHourMinute(text: string | null | undefined): string | undefined {
  const [, hour, minute] = /^\s*(\d{1,2})\s*:\s*(\d{1,2})\s*(?::|$)/.exec(text ?? '') ?? []
  if (!hour || !minute || Number(hour) > 23 || Number(minute) > 59) return undefined
  return `${hour.padStart(2, '0')}:${minute.padStart(2, '0')}`
}

type Ids = readonly string[] | null

/** Each id with the name that came for it. */
function targetsIn(ids: Ids, id: string | null, named: readonly TargetChoice[]): readonly TargetChoice[] {
  const all = ids ?? (id ? [id] : [])
  return all.map(wanted => named.find(target => target.id === wanted) ?? {id: wanted, label: ''})
}

interface Placed {
  readonly id: string
  readonly name: string
  readonly grade: {readonly name: string} | null
}

const labelled = ({id, name}: {readonly id: string; readonly name: string}) => ({id, label: name})
export const sectionChoice = ({id, name, grade}: Placed) => ({id, label: joinedNames(grade?.name, name)})
export const subjectChoice = ({id, name, grade}: Placed) => ({
  id,
  label: joinedNames(name, grade?.name ?? ''),
})

const present = <Item>(one: Item | null, several: readonly Item[]): readonly Item[] =>
  several.length > 0 || one === null ? several : [one]

/** An announcement's fields when somebody begins to change it. */
export function composerStateOf(post: AnnouncementDetails): AnnouncementComposerState {
  const scope = post.target_scope
  const subjects = subjectsOf(post)
  const grade = subjects.length === 1 ? subjects[0]!.grade : null
  const scheduled = post.is_sent ? undefined : parseIsoDate(post.scheduled_at ?? '')
  return {
    title: post.title,
    postType: post.type,
    customPostTypeId: post.custom_post_type_id ?? undefined,
    customPostSubtypeId: post.custom_post_subtype_id ?? undefined,
    behaviorKind: post.behavior_kind ?? undefined,
    targetScope: scope,
    selectedGrades:
      scope === 'GRADE'
        ? targetsIn(
            post.target_grade_ids,
            post.target_grade_id,
            present(post.target_grade, post.target_grades).map(labelled),
          )
        : [],
    selectedSections:
      scope === 'SECTION'
        ? targetsIn(
            post.target_section_ids,
            post.target_section_id,
            present(post.target_section, post.target_sections).map(sectionChoice),
          )
        : [],
    selectedStudents:
      scope === 'STUDENT'
        ? targetsIn(
            post.target_student_user_ids,
            post.target_student_user_id,
            present(post.target_student, post.target_students).map(student => ({
              id: student.id,
              label: fullNameOf(student),
            })),
          )
        : [],
    selectedTripTemplates:
      scope === 'TRIP'
        ? targetsIn(
            post.target_trip_template_ids,
            post.target_trip_template_id,
            present(post.target_trip_template, post.target_trip_templates).map(labelled),
          )
        : [],
    selectedSubjects: targetsIn(post.target_subject_ids, post.target_subject_id, subjects.map(subjectChoice)),
    subjectGradeId: grade?.id,
    subjectGradeName: grade?.name,
    assessmentCategoryId: post.assessment_category_id ?? undefined,
    assessmentId: post.assessment_id ?? undefined,
    eventDate: post.due_date ?? undefined,
    startTime: parseHourMinute(post.start_time),
    endTime: parseHourMinute(post.end_time),
    place: post.location ?? '',
    ...(post.type === 'POLL' ? pollFieldsOf(post) : {pollOptions: [], pollAllowMultiple: false}),
    ...challengeFieldsOf(post),
    commentsMode: post.comments_mode,
    visibleToParents: post.visible_to_parents,
    isAchievement: post.is_achievement,
    inEvents: post.in_events,
    resendNotification: false,
    scheduleLater: scheduled !== undefined,
    scheduledAt: scheduled?.toISOString(),
  }
}
