import {expect, test, vi} from 'vitest'
import {AcademicRepository} from '#/school/academic/AcademicRepository'
import type {StudentSummary} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import type {StudentsRepository} from '#/school/students/StudentsRepository'
import type {UsersRepository} from '#/school/users/UsersRepository'
import {AppException} from '#/session/AppException'
import {service} from '#/shell/service'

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
      return change.id === 'grade' ? {grade_id: 'second', tuition_plan: {template: {grade_id: 'first'}}} : {}
    },
  }
  const students = holderWith(repository)
  const move = await students.assignStudentsToSection(['rim', 'omar', 'huda'].map(student), 'section-b')
  expect(updated).toEqual([
    {id: 'grade', section_id: 'section-b'},
    {id: 'evening', section_id: 'section-b'},
  ])
  expect(move).toEqual({
    notMoved: [student('omar')],
    problem: 'The section is full',
    withOldFee: [student('rim')],
  })
})

test('what a move needs is read once, while others are chosen, and again where that failed', async () => {
  const asked: string[] = []
  const students = holderWith({
    async listEnrollments(userId: string) {
      asked.push(userId)
      if (userId === 'omar' && asked.length < 3) throw new AppException('No connection')
      return [enrollment(userId, 'GRADE', true)]
    },
    updateEnrollment: async () => ({}),
  })
  const chosen = ['rim', 'omar'].map(student)
  for (const one of chosen) students.expectMove(one)
  await Promise.resolve()
  expect((await students.assignStudentsToSection(chosen, 'section-b')).notMoved).toEqual([])
  expect(asked).toEqual(['rim', 'omar', 'omar'])
})

test('the grade of a section is looked up once for all who are not enrolled yet', async () => {
  const loadSections = vi.spyOn(service(AcademicRepository), 'loadSections')
  loadSections.mockResolvedValue([{id: 'section-b', grade_id: 'second'}] as never)
  const created: object[] = []
  const students = holderWith({
    listEnrollments: async () => [],
    createEnrollment: async (enrollment: object) => created.push(enrollment),
  })
  const move = await students.assignStudentsToSection(['rim', 'omar'].map(student), 'section-b')
  expect(move.notMoved).toEqual([])
  const place = {grade_id: 'second', section_id: 'section-b'}
  expect(created).toEqual(['rim', 'omar'].map(student_user_id => ({student_user_id, ...place})))
  expect(loadSections).toHaveBeenCalledOnce()
})

test('who was moved though the answer was lost is not said to have stayed', async () => {
  const enrolled: object[] = []
  const students = holderWith({
    listEnrollments: async () => enrolled,
    createEnrollment: async () => {
      enrolled.push(enrollment('new', 'GRADE', true))
      throw new AppException('No connection', {mayHaveArrived: true})
    },
    updateEnrollment: async () => ({}),
  })
  vi.spyOn(service(AcademicRepository), 'loadSections').mockResolvedValue([
    {id: 'section-b', grade_id: 'second'},
  ] as never)
  const move = await students.assignStudentsToSection([student('rim')], 'section-b')
  expect(move).toEqual({notMoved: [], problem: undefined, withOldFee: []})
  expect(enrolled).toHaveLength(1)
})
