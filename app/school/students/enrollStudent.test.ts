import {expect, test, vi} from 'vitest'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import type {StudentsRepository} from '#/school/students/StudentsRepository'
import {ApiException} from '#/session/AppException'

const noor = {first_name: 'نور', last_name: 'العلي'}

test.each([
  ['a namesake who was there before is not taken for the child', '2026-01-01', false],
  ['a child who is there by now was enrolled, though the answer was lost', '2026-09-02', true],
])('%s', async (_, created_at, isEnrolled) => {
  const enrollStudent = vi.fn(async () => {
    throw new ApiException('refused', {code: 'VALIDATION_ERROR'})
  })
  const listStudents = async ({search}: {search?: string}) => ({
    items: [{user_id: 'noor', user: noor, created_at: search ? created_at : '2026-09-01'}],
    total: 1,
  })
  const students = new StudentsBloc({enrollStudent, listStudents} as unknown as StudentsRepository)
  await students.lookWhoCameLast()
  const enrolled = students.enrollStudent(noor)
  if (isEnrolled) await expect(enrolled).resolves.toMatchObject({student: {user_id: 'noor'}})
  else await expect(enrolled).rejects.toThrow('refused')
  expect(enrollStudent).toHaveBeenCalledTimes(1)
})

test('a child whom the browser has enrolled twice is named', async () => {
  const children = ['first', 'second'].map(id => ({user_id: id, user: noor, created_at: '2026-09-02'}))
  const enrollStudent = async () => ({student: children[1], tuition_plans: []})
  const listStudents = async ({search}: {search?: string}) => ({
    items: search ? children : [{user_id: 'before', user: noor, created_at: '2026-09-01'}],
    total: 3,
  })
  const students = new StudentsBloc({enrollStudent, listStudents} as unknown as StudentsRepository)
  await students.lookWhoCameLast()
  expect(await students.enrollStudent(noor)).toMatchObject({surplus: {user_id: 'first'}})
})
