import type {SchoolNotificationType} from '#/api/types.generated'
import type {SchoolFilter, SentFilter} from '#/features/announcements/AnnouncementsRepository'
import {customPostTypeIdOf} from '#/features/post-types/customPostTypeKey'
import type {TargetScope} from '#/features/post-types/targetScopes'

interface Named {
  readonly id: string
  readonly name: string
}

/** Selects announcements. A choice by id keeps its name, for the pill that shows it. */
export interface AnnouncementListFilter {
  readonly type?: SchoolNotificationType
  /** The school's own type of announcement, and its category. */
  readonly customPostTypeId?: string
  readonly customPostSubtypeId?: string | undefined
  readonly targetScope?: TargetScope
  readonly grade?: Named
  readonly section?: Named
  readonly subject?: Named
  /** Only the user's announcements with comments that are unread or to be reviewed. */
  readonly needsAttention?: boolean
}

type Filter = AnnouncementListFilter

export function withoutType({type, customPostTypeId, customPostSubtypeId, ...rest}: Filter): Filter {
  return rest
}

/** `picked` is the answer of the picker of types. */
export function withType(filter: Filter, picked: string): Filter {
  const customPostTypeId = customPostTypeIdOf(picked)
  return customPostTypeId
    ? {...withoutType(filter), type: 'CUSTOM', customPostTypeId}
    : {...withoutType(filter), type: picked as SchoolNotificationType}
}

/** The subject also filters alone, beside any scope but its own. */
export function withoutScope(filter: Filter): Filter {
  const {targetScope, grade, section, subject, ...rest} = filter
  return subject && targetScope !== 'SUBJECT' ? {...rest, subject} : rest
}

interface ChosenScope extends Pick<Filter, 'grade' | 'section' | 'subject'> {
  readonly targetScope: TargetScope
}

export function withScope({subject, ...filter}: Filter, chosen: ChosenScope): Filter {
  return {...withoutScope(filter), ...chosen}
}

export function withoutSubject({subject, ...filter}: Filter): Filter {
  return filter.targetScope === 'SUBJECT' ? withoutScope(filter) : filter
}

/** No announcement goes to a grade and to a subject at once. */
export function withSubject(filter: Filter, subject: Named): Filter {
  return {...(filter.targetScope === 'SUBJECT' ? filter : withoutScope(filter)), subject}
}

/** The filter for the server, without empty fields. */
export function schoolFilterOf(filter: Filter): SchoolFilter {
  const wanted = {
    type: filter.type,
    custom_post_type_id: filter.customPostTypeId,
    custom_post_subtype_id: filter.customPostSubtypeId,
    target_scope: filter.targetScope,
    target_grade_id: filter.grade?.id,
    target_section_id: filter.section?.id,
    target_subject_id: filter.subject?.id,
  }
  return Object.fromEntries(Object.entries(wanted).filter(([, value]) => value !== undefined))
}

export const sentFilterOf = (filter: Filter): SentFilter => ({
  ...schoolFilterOf(filter),
  ...(filter.needsAttention && {needs_attention: true}),
})
