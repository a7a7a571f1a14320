import {expect, test} from 'vitest'
import {
  type MissingLocationStudent,
  MissingLocationsCubit,
} from '#/features/student-locations/MissingLocationsCubit'
import type {BusRepository, MissingLocationFilter} from '#/school/transport/BusRepository'

/** A school with so many students without a home, whose server refuses the given request to ask parents. */
function school(count: number, refused?: number) {
  const reached = new Set(['u0'])
  const homeless = Array.from({length: count}, (_, index) => `u${index}`)
  const filters: MissingLocationFilter[] = []
  const asked: (readonly string[])[] = []
  const repository = {
    listMissingLocationStudents: async (filter: MissingLocationFilter, offset: number, limit: number) => {
      filters.push(filter)
      const items = homeless
        .slice(offset, offset + limit)
        .map(id => ({id, user_id: id, location_request_sent_today: reached.has(id)}))
      return {items: items as MissingLocationStudent[], total: homeless.length}
    },
    requestStudentLocations: async (ids: readonly string[]) => {
      if (asked.push(ids) === refused) throw new Error('refused')
      for (const id of ids) reached.add(id)
      return {requested_student_user_ids: ids, skipped_student_user_ids: []}
    },
    setStudentHomeLocation: async (id: string) => {
      homeless.splice(homeless.indexOf(id), 1)
      throw new Error('no answer')
    },
  } as unknown as BusRepository
  return {asked, filters, missing: new MissingLocationsCubit(repository)}
}

test('all parents are asked in portions, those of the list that was agreed to', async () => {
  const {asked, filters, missing} = school(250)
  await missing.loadStudents({grade_id: 'first'})
  const asking = missing.notifyAll()
  void missing.loadStudents({grade_id: 'second'})
  expect(await asking).toBe(249)
  expect(asked.map(ids => ids.length)).toEqual([200, 49])
  const forAsking = filters.filter(({grade_id}) => grade_id === 'first')
  // One request for the list, three to find all students.
  expect(forAsking).toHaveLength(4)
})

test('a run ends near a thousand; when it fails, those who were asked are marked', async () => {
  const {asked, missing} = school(2000, 3)
  await missing.loadStudents({})
  await expect(missing.notifyAll()).rejects.toThrow('refused')
  expect(asked.map(ids => ids.length)).toEqual([200, 200, 200])
  const {students, notifyingAll} = missing.state
  expect(students.items.every(student => student.location_request_sent_today)).toBe(true)
  expect(notifyingAll).toBe(false)
})

test('whose home was saved leaves the list, also when the answer was lost', async () => {
  const {missing} = school(3)
  await missing.loadStudents({})
  await expect(missing.setHomeLocation('u1', {latitude: 33.5, longitude: 36.3})).rejects.toThrow('no answer')
  await expect.poll(() => missing.state.students.items.map(({user_id}) => user_id)).toEqual(['u0', 'u2'])
})
