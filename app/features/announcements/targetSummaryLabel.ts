import {isolatedName} from '#/components/format/isolatedText'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {joinedNames} from '#/features/announcements/AnnouncementDetails'
import {fullNameOf} from '#/session/fullNameOf'
import type {Texts} from '#/shell/texts/Texts'

interface Placed {
  readonly name: string
  readonly grade: {readonly name: string} | null
}

/** An announcement's audience in one line. */
export function targetSummaryLabel(post: AnnouncementDetails, texts: Texts): string {
  const {t} = texts
  const counted = (ids: readonly string[] | null) => ids?.length ?? 1
  const withCount = (label: string, count: number) => (count > 1 ? `${label} (${count})` : label)
  switch (post.target_scope) {
    case 'ALL':
      return t('All')
    case 'GRADE': {
      const count = counted(post.target_grade_ids)
      if (count > 1) return t('ann.target.gradesCount', {count})
      return post.target_grade?.name || post.target_grades[0]?.name || t('notif.scope.grade')
    }
    case 'SECTION': {
      const count = counted(post.target_section_ids)
      if (count > 1) return withCommonGrade(t('ann.target.sectionsCount', {count}), post.target_sections)
      const section: Placed | undefined = post.target_section ?? post.target_sections[0]
      return section?.name ? joinedNames(section.grade?.name, section.name) : t('notif.scope.section')
    }
    case 'SUBJECT': {
      const count = counted(post.target_subject_ids)
      if (count > 1) return withCommonGrade(t('ann.target.subjectsCount', {count}), post.target_subjects)
      const subject: Placed | undefined = post.target_subject ?? post.target_subjects[0]
      return subject?.name ? joinedNames(subject.name, subject.grade?.name ?? '') : t('notif.scope.subject')
    }
    case 'STUDENT': {
      const {target_student, target_students: several} = post
      const only = target_student ?? (several.length === 1 ? several[0] : undefined)
      const name = only && fullNameOf(only)
      return name
        ? `${t('Private')} · ${name}`
        : withCount(t('Private'), counted(post.target_student_user_ids))
    }
    case 'TRIP': {
      const count = counted(post.target_trip_template_ids)
      return withCount((count === 1 && post.target_trip_template?.name) || t('notif.scope.trip'), count)
    }
    default:
      return post.target_scope
  }
}

function withCommonGrade(label: string, places: readonly Placed[]): string {
  const grades = new Set(places.flatMap(({grade}) => grade?.name || []))
  const [grade] = grades
  return grade && grades.size === 1 ? `${isolatedName(grade)} · ${label}` : label
}
