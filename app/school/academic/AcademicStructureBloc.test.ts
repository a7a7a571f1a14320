import {expect, test, vi} from 'vitest'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import type {AcademicRepository} from '#/school/academic/AcademicRepository'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import type {GradeOption, SectionOption} from '#/school/academic/records'
import {ApiException, AppException} from '#/session/AppException'
import {SessionScopeLoader} from '#/session/SessionScopeLoader'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

interface Ordered {
  id: string
  order: number
}

/** A school with a few records that counts what it is asked to save. */
function openSchool({grades = [] as Ordered[], sections = [] as (Ordered & {grade_id: string})[]}) {
  const saved: object[] = []
  const refused = new Set<string>()
  const update = async (change: {id: string; order?: number}) => {
    if (refused.has(change.id)) throw new Error('refused')
    saved.push(change)
    const record = [...grades, ...sections].find(({id}) => id === change.id)!
    Object.assign(record, change)
  }
  const repository = {
    loadGrades: async () => grades.map(grade => ({...grade}) as GradeOption),
    createGrade: async (grade: object) => saved.push(grade),
    updateGrade: update,
    loadSections: async ({academic_year_id}: {academic_year_id?: string}) =>
      sections.map(section => ({...section, academic_year_id}) as SectionOption),
    updateSection: update,
  }
  return {saved, refused, holder: new AcademicStructureBloc(repository as unknown as AcademicRepository)}
}

const inOrder = (...ids: string[]) => ids.map((id, index) => ({id, order: index + 1}))
const idsOf = (records: readonly {id: string}[]) => records.map(({id}) => id).join('')

test('a moved grade takes its place at once, and only the grades whose number changes are saved', async () => {
  const {holder, saved} = openSchool({grades: inOrder('a', 'b', 'c', 'd', 'e')})
  await holder.loadGrades()
  const moving = holder.reorderGrades(0, 2)
  expect(idsOf(holder.state.grades)).toBe('bcade')
  expect(holder.state.saving).toBe(false)
  await moving
  expect(saved).toEqual([
    {id: 'b', order: 1},
    {id: 'c', order: 2},
    {id: 'a', order: 3},
  ])
})

test('when a number cannot be saved, the rest stays and the server’s order comes back', async () => {
  const {holder, saved, refused} = openSchool({grades: inOrder('a', 'b', 'c')})
  await holder.loadGrades()
  refused.add('c')
  const told = vi.spyOn(StateHolder, 'onChangeFailed')
  await holder.reorderGrades(0, 2)
  expect(saved).toEqual([{id: 'b', order: 1}])
  expect(holder.state.grades.map(({order}) => order)).toEqual([1, 1, 3])
  expect(told).toHaveBeenCalledWith(new Error('refused'))
})

test('sections move among those of their own grade', async () => {
  const sections = [
    {id: 'a', order: 1, grade_id: '1'},
    {id: 'x', order: 1, grade_id: '2'},
    {id: 'b', order: 2, grade_id: '1'},
  ]
  const {holder, saved} = openSchool({sections})
  await holder.loadSections('this year')
  const own = holder.state.sections.filter(({grade_id}) => grade_id === '1')
  await holder.reorderSections(own, 1, 0)
  expect(idsOf(holder.state.sections)).toBe('xba')
  expect(saved).toEqual([
    {id: 'b', order: 1},
    {id: 'a', order: 2},
  ])
  await holder.updateSection({id: 'x', name: 'X'})
  await holder.reload('sections')
  expect(holder.state.sections[0]!.academic_year_id).toBe('this year')
})

test('a new grade comes last, also after one in the middle was deleted', async () => {
  const {holder, saved} = openSchool({grades: [...inOrder('a', 'b'), {id: 'd', order: 4}]})
  await holder.loadGrades()
  await holder.createGrade({name: 'Fifth'})
  expect(saved).toEqual([{name: 'Fifth', order: 5}])
})

test('a section that is gone is deleted, whoever did it', async () => {
  const deleteSection = vi.fn().mockRejectedValueOnce(new ApiException('Not found', {code: 'NOT_FOUND'}))
  const holder = new AcademicStructureBloc({deleteSection} as never)
  await holder.deleteSection('gone', 'kept')
  const refused = new ApiException('It has students', {code: 'CONFLICT'})
  deleteSection.mockRejectedValueOnce(refused)
  await expect(holder.deleteSection('kept', 'gone')).rejects.toBe(refused)
})

test('a rollover that fails says in which year the school is by now, and never by its name', async () => {
  vi.spyOn(service(SessionScopeLoader), 'reloadAcademicContext').mockResolvedValue()
  const [old, next] = ['2025', '2026'].map(id => ({id, name: '2026', is_current: true}))
  const loadAcademicYears = vi.fn()
  const fails = (error: Error, current: object | Error) => {
    const rolloverAcademicYear = () => Promise.reject(error)
    if (current instanceof Error) loadAcademicYears.mockRejectedValue(current)
    else loadAcademicYears.mockResolvedValue([current])
    const holder = new AcademicStructureBloc({rolloverAcademicYear, loadAcademicYears} as never)
    return holder.rolloverAcademicYear({current_academic_year_id: '2025', name: '2026'} as never)
  }
  const lost = new AppException('No answer', {mayHaveArrived: true})
  await expect(fails(lost, old!)).rejects.toBe(lost)
  await expect(fails(lost, new Error('still no network'))).rejects.toBe(lost)
  await expect(fails(lost, next!)).resolves.toBe(next)
  await expect(fails(new AppException('Only from the current year'), next!)).resolves.toBe(next)
})

test('once another term is the current one, the whole program learns of it', async () => {
  const calendar = vi.spyOn(service(AcademicCalendarCubit), 'reset')
  const session = vi.spyOn(service(SessionScopeLoader), 'reloadAcademicContext').mockResolvedValue()
  const setCurrentTerm = vi.fn(async () => {}).mockRejectedValueOnce(new Error('refused'))
  const holder = new AcademicStructureBloc({setCurrentTerm} as unknown as AcademicRepository)
  await expect(holder.setCurrentTerm('first')).rejects.toThrow('refused')
  expect(calendar).not.toHaveBeenCalled()
  await holder.setCurrentTerm('first')
  expect(calendar).toHaveBeenCalled()
  expect(session).toHaveBeenCalled()
})
