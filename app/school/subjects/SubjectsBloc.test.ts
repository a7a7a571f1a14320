import {expect, test, vi} from 'vitest'
import {type SubjectBookItem, SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import type {SubjectsRepository} from '#/school/subjects/SubjectsRepository'

const book = (...files: string[]) =>
  ({id: 'book', attachments: files.map(file_id => ({file_id}))}) as unknown as SubjectBookItem

test('a book’s file that a colleague took out meanwhile does not come back with another', async () => {
  const updateSubjectBook = vi.fn(async () => {})
  const repository = {loadSubjectBooks: async () => [book('cover')], updateSubjectBook}
  const subjects = new SubjectsBloc(repository as unknown as SubjectsRepository)
  await subjects.loadSubjectBooks('maths')
  await subjects.updateSubjectBook(
    {id: 'book', attachment_file_ids: ['cover', 'scan', 'answers']},
    book('cover', 'scan'),
  )
  expect(updateSubjectBook).toHaveBeenCalledWith({id: 'book', attachment_file_ids: ['cover', 'answers']})
})
