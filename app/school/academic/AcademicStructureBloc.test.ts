import {expect, test, vi} from 'vitest'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import type {AcademicRepository} from '#/school/academic/AcademicRepository'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import type {GradeOption, SectionOption} from '#/school/academic/records'
import {AppException} from '#/session/AppException'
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
  await holder.reorderSections('1', 1, 0)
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

test('a section that was added though no answer came is no failure', async () => {
  const records: object[] = []
  const list = async () => [...records]
  const add = async ({name}: {name: string}) => {
    records.push({id: name, name, order: 1})
    throw new AppException('No answer', {mayHaveArrived: true})
  }
  const repository = {loadSections: list, createSection: add}
  const holder = new AcademicStructureBloc(repository as never)
  await holder.createSection({name: 'A', grade_id: 'Fifth', academic_year_id: '2026'})
  expect(records).toHaveLength(1)
})

test('a section that was deleted though no answer came is no failure; one that is refused stays one', async () => {
  // The browser has sent it twice, and the second answer is that there is no such section.
  const refused = new AppException('Not found')
  const repository = {
    deleteSection: () => Promise.reject(refused),
    loadSections: async () => [{id: 'kept'}],
  }
  const holder = new AcademicStructureBloc(repository as never)
  await holder.deleteSection('gone', 'kept')
  await expect(holder.deleteSection('kept', 'gone')).rejects.toBe(refused)
})

test('a rollover whose answer is lost counts as done once the new year is the current one', async () => {
  vi.useFakeTimers()
  vi.spyOn(service(SessionScopeLoader), 'reloadAcademicContext').mockResolvedValue()
  const [old, next] = ['2025', '2026'].map(name => ({id: name, name, is_current: true}))
  const lost = new AppException('No answer', {mayHaveArrived: true})
  const rolloverAcademicYear = vi.fn().mockRejectedValue(lost)
  const loadAcademicYears = vi.fn().mockResolvedValue([old])
  const holder = new AcademicStructureBloc({rolloverAcademicYear, loadAcademicYears} as never)
  const rollOver = () => {
    const done = holder.rolloverAcademicYear({current_academic_year_id: '2025', name: '2026'} as never)
    done.catch(() => {})
    return done
  }
  const unknown = rollOver()
  await vi.runAllTimersAsync()
  await expect(unknown).rejects.toBe(lost)

  const done = rollOver()
  loadAcademicYears.mockRejectedValueOnce(new Error('still no network')).mockResolvedValue([next])
  await vi.runAllTimersAsync()
  await done
  expect(rolloverAcademicYear).toHaveBeenCalledTimes(2)

  // The browser has sent it twice, and only the second answer came through.
  rolloverAcademicYear.mockRejectedValue(new AppException('Only from the current year'))
  const refused = rollOver()
  await vi.runAllTimersAsync()
  await refused
  vi.useRealTimers()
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
