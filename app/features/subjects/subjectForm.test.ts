import {expect, test} from 'vitest'
import {
  changesOf,
  createInputOf,
  draftOf,
  newSubject,
  problemOf,
  removedTerms,
  type SubjectDraft,
  termsFrom,
  wholeYear,
} from '#/features/subjects/subjectForm'
import type {TermInfo} from '#/school/academic/records'
import type {SubjectItem} from '#/school/subjects/SubjectItem'

const subject = {
  name: 'Physics',
  grade_id: 'ninth',
  is_whole_year: true,
  terms: [{id: 'first'}, {id: 'second'}],
  grading_method: 'NUMERIC',
  max_grade: 100,
  passing_grade: 50,
  sessions_per_week: 4,
  descriptive_scale_template_id: null,
} as unknown as SubjectItem
const opened = draftOf(subject)

test.each<[string, Partial<SubjectDraft>, object | undefined]>([
  ['nothing', {name: 'Physics '}, undefined],
  ['a name', {name: 'Chemistry'}, {name: 'Chemistry'}],
  [
    'marks in Arabic digits, and an emptied one',
    {max_grade: '٦٠', passing_grade: ''},
    {max_grade: 60, passing_grade: null},
  ],
  ['terms', {terms: {isWholeYear: false, ids: ['second']}}, {term_ids: ['second']}],
  [
    'marks in words',
    {grading_method: 'DESCRIPTIVE', scaleId: 'skills'},
    {grading_method: 'DESCRIPTIVE', descriptive_scale_template_id: 'skills'},
  ],
])('a form that changes %s sends that alone', (_, change, sent) => {
  expect(changesOf(subject, {...opened, ...change})).toEqual(sent)
})

test('the numbers that a form shows for a subject without any are saved with it', () => {
  const inWords = {...subject, max_grade: null, passing_grade: null, sessions_per_week: null}
  const numbers = {max_grade: 100, passing_grade: 50, sessions_per_week: 3}
  expect(changesOf(inWords, {...draftOf(inWords), name: 'Art'})).toEqual({name: 'Art', ...numbers})
})

test('a subject of some terms becomes one of the whole year when all are chosen', () => {
  const terms = [{id: 'first'}, {id: 'second'}] as TermInfo[]
  expect(termsFrom(['second', 'first'], terms)).toEqual(wholeYear)
  const ofOneTerm = {...subject, is_whole_year: false, terms: subject.terms.slice(0, 1)}
  expect(changesOf(ofOneTerm, {...draftOf(ofOneTerm), terms: wholeYear})).toEqual({whole_year: true})
  expect(removedTerms(subject, {isWholeYear: false, ids: ['second']})).toEqual([{id: 'first'}])
})

test('a new subject names what was filled in, and its year only when it runs all year', () => {
  const draft = {...newSubject(wholeYear), name: 'Art', gradeId: '', max_grade: ''}
  expect(createInputOf(draft, 'this year')).toEqual({
    name: 'Art',
    grading_method: 'NUMERIC',
    passing_grade: 50,
    sessions_per_week: 3,
    whole_year: true,
    academic_year_id: 'this year',
  })
  const ofTerm = createInputOf(
    {...newSubject({isWholeYear: false, ids: ['first']}), name: 'Art', gradeId: 'ninth'},
    'this year',
  )
  expect(ofTerm).toMatchObject({term_ids: ['first'], grade_id: 'ninth'})
  expect(ofTerm).not.toHaveProperty('academic_year_id')
})

test.each<[Partial<SubjectDraft>, string | undefined]>([
  [{max_grade: '100', passing_grade: '100'}, undefined],
  [{max_grade: '٥٠', passing_grade: '60'}, 'Passing grade cannot exceed max grade'],
  [{max_grade: '', passing_grade: '60'}, undefined],
  [{grading_method: 'DESCRIPTIVE'}, 'Choose a grading scale'],
  [{grading_method: 'DESCRIPTIVE', scaleId: 'skills', max_grade: '40', passing_grade: '50'}, undefined],
  [{gradeId: undefined}, 'Select grade'],
  [{terms: {isWholeYear: false, ids: []}}, 'Select term'],
])('%j: %s', (change, problem) => {
  expect(problemOf({...opened, ...change})).toBe(problem)
})
