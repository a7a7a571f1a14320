import {expect, test} from 'vitest'
import type {StudentSummary} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import type {StudentsRepository} from '#/school/students/StudentsRepository'
import type {UsersRepository} from '#/school/users/UsersRepository'
import {ApiException, AppException} from '#/session/AppException'

const enrollment = (id: string, mode: string, is_current: boolean) => ({
  id,
  mode,
  academic_year: {is_current},
})
const holderWith = (repository: object) =>
  new StudentsBloc(repository as StudentsRepository, {} as UsersRepository)
const student = (user_id: string) => ({id: `profile of ${user_id}`, user_id}) as StudentSummary

test('students move by their enrollment in a grade of this year; one who cannot holds up nobody', async () => {
  const enrollments: {readonly [userId: string]: readonly object[]} = {
    rim: [
      enrollment('old', 'GRADE', false),
      enrollment('bus', 'BUS', true),
      enrollment('grade', 'GRADE', true),
    ],
    omar: [enrollment('refused', 'GRADE', true)],
    // A kind of enrollment that this program does not know yet.
    huda: [enrollment('physics', 'SUBJECT', true), enrollment('evening', 'EVENING', true)],
  }
  const updated: object[] = []
  const repository = {
    listEnrollments: async (userId: string) => enrollments[userId],
    updateEnrollment: async (change: {id: string}) => {
      if (change.id === 'refused') throw new AppException('The section is full')
      updated.push(change)
    },
  }
  const students = holderWith(repository)
  const move = await students.assignStudentsToSection(['rim', 'omar', 'huda'].map(student), 'section-b')
  expect(updated).toEqual([
    {id: 'grade', section_id: 'section-b'},
    {id: 'evening', section_id: 'section-b'},
  ])
  expect(move).toEqual({notMoved: [student('omar')], problem: 'The section is full'})
})

test('a student who is gone was deleted, though the answer was lost; one whom the server keeps was not', async () => {
  const keptOrGone = (failure: Error, isGone: boolean) =>
    holderWith({
      deleteStudent: () => Promise.reject(failure),
      getStudent: async () => {
        if (isGone) throw new ApiException('Nobody', {code: 'NOT_FOUND'})
        return student('rim')
      },
    })
  const lost = new AppException('No connection', {isNetwork: true, mayHaveArrived: true})
  await keptOrGone(lost, true).deleteStudent('rim')
  await expect(keptOrGone(new AppException('She has marks'), false).deleteStudent('rim')).rejects.toThrow(
    'She has marks',
  )
})

test('a new parent is linked once when the browser sends the request twice, and another’s phone is refused', async () => {
  const refusal = new ApiException('The phone is taken', {code: 'CONFLICT'})
  const links = [{id: 'father', parent: {auth: {phone: '+963 911 000 001'}}}]
  const students = holderWith({
    listParentLinks: async () => [...links],
    linkNewParent: () => Promise.reject(refusal),
  })
  await students.loadStudentParentLinks('rim')
  const mother = {student_user_id: 'rim', first_name: 'هدى', last_name: '', phone: '0911000001'}
  await expect(students.linkNewParent(mother)).rejects.toThrow('The phone is taken')
  links.push({id: 'mother', parent: {auth: {phone: '+963 911 000 002'}}})
  await students.linkNewParent({...mother, phone: '0911000002'})
})
