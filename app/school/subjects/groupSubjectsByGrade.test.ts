import {expect, test} from 'vitest'
import {groupSubjectsByGrade} from '#/school/subjects/groupSubjectsByGrade'
import type {SubjectItem} from '#/school/subjects/SubjectItem'

const subject = (name: string, grade?: string) =>
  ({id: name, name, grade: grade ? {id: grade, name: grade} : null}) as SubjectItem

const subjects = [
  subject('الفيزياء', 'الصف الثامن'),
  subject('Robotics'),
  subject('القراءة', 'الصف الأول'),
  subject('الأحياء', 'الصف الثامن'),
]

const found = (query: string) =>
  groupSubjectsByGrade(query, subjects).map(({gradeName, subjects: group}) => [
    gradeName,
    ...group.map(({name}) => name),
  ])

test.each([
  [
    '',
    [
      ['الصف الثامن', 'الأحياء', 'الفيزياء'],
      ['', 'Robotics'],
      ['الصف الأول', 'القراءة'],
    ],
  ],
  ['احياء', [['الصف الثامن', 'الأحياء']]],
  ['الصف الاول', [['الصف الأول', 'القراءة']]],
  ['ROBOT ', [['', 'Robotics']]],
  ['history', []],
])('a search for "%s" finds subjects by their own and their grade’s name', (query, groups) => {
  expect(found(query)).toEqual(groups)
})
