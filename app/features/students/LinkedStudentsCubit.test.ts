import {expect, test} from 'vitest'
import {LinkedStudentsCubit} from '#/features/students/LinkedStudentsCubit'
import type {StudentsRepository} from '#/school/students/StudentsRepository'
import {ApiException} from '#/session/AppException'

test('a child whom the user may not see hides no other', async () => {
  const repository = {
    listParentLinksOfParent: async () => ['seen', 'hidden'].map(id => ({id, student_user_id: id})),
    getStudentProfileByUser: async (id: string) => {
      if (id === 'hidden') throw new ApiException('', {code: 'FORBIDDEN'})
      return {id}
    },
  }
  const children = new LinkedStudentsCubit(repository as unknown as StudentsRepository)
  await children.loadLinkedStudents('parent')
  expect(children.state.linkedStudents.map(({id}) => id)).toEqual(['seen'])
})
