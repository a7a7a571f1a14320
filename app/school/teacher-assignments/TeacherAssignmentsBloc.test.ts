/*
 * Runs the bloc against an in-memory repository whose reads and writes each finish a timer tick
 * later, so overlapping changes could interleave. The tests change subjects through the bloc, then
 * compare the set that the fake holds in the end.
 */
import {expect, test} from 'vitest'
import {TeacherAssignmentsBloc} from '#/school/teacher-assignments/TeacherAssignmentsBloc'
import type {TeacherAssignmentsRepository} from '#/school/teacher-assignments/TeacherAssignmentsRepository'

const place = {teacher_user_id: 'rana', section_id: 'first-a', academic_year_id: 'this'}

/** A server that takes whole sets, a moment later. */
function serverWith(subjects: readonly string[], keeps = (ids: readonly string[]) => ids) {
  let stored = subjects
  const later = () => new Promise(resolve => setTimeout(resolve))
  const repository = {
    listAllAssignments: async () => {
      await later()
      return stored.map(subject_id => ({id: subject_id, subject_id}))
    },
    setSubjects: async ({subject_ids}: {subject_ids: readonly string[]}) => {
      await later()
      // `keeps` can drop ids without an error, so the bloc can notice the loss only by reading the
      // set again.
      stored = keeps(subject_ids)
    },
  } as unknown as TeacherAssignmentsRepository
  return {holder: new TeacherAssignmentsBloc(repository), stored: () => stored}
}

test('two quick changes do not undo each other, and a refused one does not hold up the next', async () => {
  const {holder, stored} = serverWith(['arabic', 'maths', 'music'])
  // Were these not queued, all three would start from the same three subjects, and a last write by
  // the third would bring maths and music back.
  await Promise.all([
    holder.assignTeacherToSubject({...place, removed: ['maths']}),
    holder.assignTeacherToSubject({...place, removed: ['music']}),
    holder.assignTeacherToSubject({...place, added: ['physics', 'arabic']}),
  ])
  expect(stored()).toEqual(['arabic', 'physics'])
})

test('subjects that were not kept are no success', async () => {
  const {holder, stored} = serverWith(['arabic'], ids => ids.filter(id => id !== 'physics'))
  await expect(holder.assignTeacherToSubject({...place, added: ['physics']})).rejects.toThrow()
  // Goes through only because the bloc swallows the earlier rejection before waiting on it.
  await holder.assignTeacherToSubject({...place, added: ['maths']})
  expect(stored()).toEqual(['arabic', 'maths'])
})
