import {expect, test, vi} from 'vitest'
import type {AcademicRepository} from '#/school/academic/AcademicRepository'
import {GradesAndSections} from '#/school/academic/GradesAndSections'
import type {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {LogoutHooks} from '#/session/LogoutHooks'
import {service} from '#/shell/service'
import {Signal} from '#/state/Signal'

function openSchool() {
  const names = ['A']
  const repository = {
    loadGrades: async () => [],
    loadSections: vi.fn(async ({academic_year_id}: {academic_year_id?: string}) =>
      names.map(name => ({name, academic_year_id})),
    ),
  }
  const changes = new Signal<string>()
  const known = new GradesAndSections(
    repository as unknown as AcademicRepository,
    {changes} as GraphQLApiEndpoint,
  )
  const sections = known.sectionsOf('this year')
  const shown = () => sections.state.value?.map(({name}) => name)
  return {names, repository, changes, sections, shown}
}

test('sections stay for the next who looks, and are looked at again behind the scenes', async () => {
  const {names, sections, shown} = openSchool()
  const close = sections.show()
  expect(shown()).toBeUndefined()
  await vi.waitFor(() => expect(shown()).toEqual(['A']))
  close()
  names.push('B')
  sections.show()
  expect(shown()).toEqual(['A'])
  await vi.waitFor(() => expect(shown()).toEqual(['A', 'B']))
})

test.each([
  ['a new section', true, 'SectionCreate'],
  ['a student who moves', false, 'StudentEnrollmentUpdate'],
  ['the next year', true, 'AcademicYearRollover'],
  ['marks', false, 'StudentGradeBatchSave'],
  ['attendance', false, 'AttendanceBatchRecord'],
])('%s: are the sections forgotten? %s', async (_, isForgotten, change) => {
  const {changes, sections, shown} = openSchool()
  sections.show()()
  await vi.waitFor(() => expect(shown()).toEqual(['A']))
  changes.emit(change)
  expect(shown()).toEqual(isForgotten ? undefined : ['A'])
})

test('whoever looks at the sections while a student is enrolled gets their new numbers, and sees the old ones until then', async () => {
  const {names, changes, sections, shown} = openSchool()
  sections.show()
  await vi.waitFor(() => expect(shown()).toEqual(['A']))
  names[0] = 'A with one more'
  changes.emit('StudentEnroll')
  expect(shown()).toEqual(['A'])
  await vi.waitFor(() => expect(shown()).toEqual(['A with one more']))
})

test('an answer from before a change is dropped, and whoever looks gets the new one', async () => {
  const {names, repository, changes, sections, shown} = openSchool()
  let answer = (_: object[]) => {}
  repository.loadSections.mockReturnValueOnce(new Promise(resolve => (answer = resolve as never)))
  sections.show()
  names[0] = 'renamed'
  changes.emit('SectionUpdate')
  answer([{name: 'A'}])
  await vi.waitFor(() => expect(shown()).toEqual(['renamed']))
})

test('who opens the sections again before they are here waits for the same answer', async () => {
  const {repository, sections, shown} = openSchool()
  sections.show()()
  sections.show()
  await vi.waitFor(() => expect(shown()).toEqual(['A']))
  expect(repository.loadSections).toHaveBeenCalledOnce()
})

test('nothing is left for the next user', async () => {
  const {sections, shown} = openSchool()
  sections.show()()
  await vi.waitFor(() => expect(shown()).toEqual(['A']))
  service(LogoutHooks).run()
  expect(shown()).toBeUndefined()
})
