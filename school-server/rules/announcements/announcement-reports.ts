import type {Call} from '../../service/Call'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {forbidden, notFound} from '../../service/refusals'
import type {Announcement, User} from '../../service/schema.generated'
import {studentIn} from '../academic/classes'
import {fullNameOf} from '../people/fullNameOf'
import {scopeOf} from '../people/scope'
import {parentsOf} from '../students/parentLinks'
import {audienceOf, yearOfPost} from './postAudience'
import {lifeOf, recipientsOf, responseSummary} from './postLife'
import {moderatedPostFor, requireRightToWrite} from './postRights'

/** Reports on a post: who read it, who answered, and who changed it. */
export const rules: Rules = {
  queries: {
    announcementSeenReport(call, {id}) {
      requireRightToWrite(call)
      const {school} = call
      const post = reportedPost(call, id)
      const {readAt} = lifeOf(post)
      const items = studentsFor(call, post).map(({user}) => {
        const parents = parentsOf(school, user.id)
        return {
          student_user_id: user.id,
          student_name: fullNameOf(user),
          section_name: sectionOf(call, post, user),
          seen: parents.some(parent => readAt.has(parent.id)),
          parents: parents.map(parent => ({
            parent_user_id: parent.id,
            parent_name: fullNameOf(parent),
            is_read: readAt.has(parent.id),
            read_at: readAt.get(parent.id) ?? null,
          })),
        }
      })
      return {total_students: items.length, seen_students: items.filter(({seen}) => seen).length, items}
    },

    announcementResponseReport(call, {id}) {
      requireRightToWrite(call)
      const post = reportedPost(call, id)
      const summary = responseSummary(post)
      if (!summary) throw notFound()
      const {answers} = lifeOf(post)
      const recipients = recipientsOf(call.school, post, studentsFor(call, post))
      const items = [...recipients].map(([parent, children]) => {
        const {
          at = null,
          rating = null,
          note = null,
          selected_option_ids = null,
        } = answers.get(parent.id) ?? {}
        return {
          parent_user_id: parent.id,
          parent_name: fullNameOf(parent),
          student_names: children.map(fullNameOf),
          responded: answers.has(parent.id),
          rating,
          note,
          selected_option_ids,
          responded_at: at,
        }
      })
      const responded_count = items.filter(({responded}) => responded).length
      const {average_rating, option_counts} = summary
      return {total_recipients: items.length, responded_count, average_rating, option_counts, items}
    },

    announcementAuditList(call, {input}) {
      if (call.user.role !== 'GENERAL_SUPERVISOR') throw forbidden()
      const post = call.school.Announcement.get(input.filter.announcement_id)
      return page(lifeOf(post).changes, input, newestFirst)
    },

    announcementRevisionList(call, {input}) {
      return page(lifeOf(moderatedPostFor(call, input.filter.announcement_id)).revisions, input)
    },
  },
}

/** Refuses posts that parents do not get. */
function reportedPost(call: Call, id: string) {
  const post = moderatedPostFor(call, id)
  if (post.type === 'INTERNAL' || (post.type === 'NOTES_SKILLS' && !post.visible_to_parents))
    throw forbidden()
  return post
}

/** Some supervisors are limited to their grades and sections, also where a post was for the whole school. */
const studentsFor = (call: Call, post: Announcement) => audienceOf(call.school, post).filter(scopeOf(call))

/** The class in which the student got the post. */
function sectionOf({school}: Call, post: Announcement, {id}: User): string | null {
  const section = school.Section.find(studentIn(school, id, yearOfPost(school, post) ?? '').section_id)
  return section ? `${section.grade.name} — ${section.name}` : null
}
