import {beforeEach, describe, expect, test, vi} from 'vitest'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'
import {StateHolder} from '#/state/StateHolder'
import {allSaved, forgetUnsavedChanges} from '#/state/unsavedChanges'

/** A promise that the test settles when it wants to. */
function pending<Value>() {
  let resolve!: (value: Value) => void
  let reject!: (error: unknown) => void
  const promise = new Promise<Value>((done, fail) => {
    resolve = done
    reject = fail
  })
  return {promise, resolve, reject}
}

class Subjects extends LoadingHolder<{subjects: readonly string[]; teachers: readonly string[]}> {
  constructor() {
    super({subjects: [], teachers: []})
  }

  loadSubjects = (request: Promise<readonly string[]>, grade?: string) =>
    this.load('subjects', () => request, grade)
  loadTeachers = (request: Promise<readonly string[]>) => this.load('teachers', () => request)
  save = (request: Promise<string>) => this.change(() => request)
}

const told = vi.spyOn(StateHolder, 'onChangeFailed')
beforeEach(() => told.mockClear())

const settled = () => new Promise(resolve => setTimeout(resolve))

describe('loads', () => {
  test('an overtaken answer is dropped, whether it succeeds or fails', async () => {
    const holder = new Subjects()
    const [slow, failing, latest] = [pending<string[]>(), pending<string[]>(), pending<string[]>()]
    const loads: Promise<void>[] = []
    for (const {promise} of [slow, failing, latest]) {
      loads.push(holder.loadSubjects(promise))
      await settled()
    }
    slow.resolve(['history'])
    await settled()
    expect(holder.state.subjects).toEqual([])
    latest.resolve(['physics'])
    failing.reject(new Error('too late'))
    await Promise.all(loads)
    expect(holder.state).toMatchObject({subjects: ['physics'], loads: {subjects: {status: 'success'}}})
  })

  test('a list that is asked for twice at once, and cannot be had, stays a list', async () => {
    const holder = new Subjects()
    const load = holder.loadSubjects(Promise.reject(new Error('no network')))
    await Promise.all([load, holder.reload('subjects')])
    expect(holder.state.subjects).toEqual([])
  })

  test('the first answer will do until that to the same question asked anew is here', async () => {
    const [first, second] = [pending<string[]>(), pending<string[]>()]
    const answers = [first.promise, second.promise]
    class Buses extends LoadingHolder<{buses: readonly string[]}> {
      loadBuses = () => this.load('buses', () => answers.shift()!)
    }
    const holder = new Buses({buses: []})
    void holder.loadBuses()
    await settled()
    const load = holder.reload('buses')
    await settled()
    first.resolve(['7'])
    await settled()
    expect(holder.state).toMatchObject({buses: ['7'], loads: {buses: {status: 'loading'}}})
    second.resolve(['7', '8'])
    await load
    expect(holder.state.buses).toEqual(['7', '8'])
  })

  test('several views that ask at the same moment ask the server once, and all wait for its answer', async () => {
    let requests = 0
    class Buses extends LoadingHolder<{buses: number}> {
      loadBuses = () => this.load('buses', async () => ++requests)
    }
    const holder = new Buses({buses: 0})
    await holder.loadBuses()
    void holder.loadBuses()
    const first = holder.reload('buses')
    void holder.reload('buses')
    await first
    expect(holder.state).toMatchObject({buses: 2, loads: {buses: {status: 'success'}}})
    expect(requests).toBe(2)
  })

  test('another grade’s list goes at once; the same grade’s stays until the new one is here', async () => {
    const holder = new Subjects()
    await holder.loadSubjects(Promise.resolve(['physics']), 'first')
    void holder.loadSubjects(pending<string[]>().promise, 'first')
    expect(holder.state.subjects).toEqual(['physics'])
    expect(holder.has('subjects')).toBe(true)
    void holder.loadSubjects(pending<string[]>().promise, 'second')
    expect(holder.state.subjects).toEqual([])
    expect(holder.has('subjects')).toBe(false)
  })

  test('each part knows how it stands', async () => {
    const holder = new Subjects()
    const error = new Error('no teachers')
    await holder.loadTeachers(Promise.reject(error))
    await holder.loadSubjects(Promise.resolve(['physics']))
    expect(holder.state.loads).toEqual({teachers: {status: 'failure', error}, subjects: {status: 'success'}})
  })
})

describe('changes', () => {
  test('a save answers with its own outcome, not with that of a load beside it', async () => {
    const holder = new Subjects()
    const save = pending<string>()
    const outcome = holder.save(save.promise)
    await holder.loadSubjects(Promise.resolve(['physics']))
    expect(holder.state.saving).toBe(true)
    save.reject(new Error('refused'))
    await expect(outcome).rejects.toThrow('refused')
    expect(holder.state).toMatchObject({saving: false, subjects: ['physics']})
  })

  test('a failure that nobody awaits is no crash', async () => {
    const crash = vi.fn()
    process.on('unhandledRejection', crash)
    void new Subjects().save(Promise.reject(new Error('refused')))
    await settled()
    process.off('unhandledRejection', crash)
    expect(crash).not.toHaveBeenCalled()
  })

  test('a closed holder keeps its last state', async () => {
    const holder = new Subjects()
    const load = pending<string[]>()
    const loading = holder.loadSubjects(load.promise)
    holder.close()
    load.resolve(['physics'])
    await loading
    expect(holder.state.subjects).toEqual([])
  })
})

describe('a change that is shown before it is saved', () => {
  class Order extends LoadingHolder<{order: string}> {
    constructor(readonly server: {order: string}) {
      super({order: ''})
    }

    fetchOrder = async () => this.server.order
    loadOrder = (year?: string) => this.load('order', () => this.fetchOrder(), year)
    move = (order: string, save: Promise<void>) =>
      this.showAndSave(
        'order',
        () => order,
        async () => {
          await save
          this.server.order = order
        },
      )
  }

  const loaded = async () => {
    const holder = new Order({order: 'abc'})
    await holder.loadOrder()
    return holder
  }

  test('one follows the other, and a load waits for them', async () => {
    const holder = await loaded()
    const [first, second] = [pending<void>(), pending<void>()]
    const moves = [holder.move('bac', first.promise), holder.move('bca', second.promise)]
    const load = holder.loadOrder()
    second.resolve()
    await settled()
    expect(holder.server.order).toBe('abc')
    expect(holder.state).toMatchObject({order: 'bca', saving: false})
    first.resolve()
    await Promise.all([...moves, load])
    expect(holder.server.order).toBe('bca')
    expect(holder.state).toMatchObject({order: 'bca', loads: {order: {status: 'success'}}})
  })

  test('when one fails, the next is dropped and the server’s order comes back', async () => {
    const holder = await loaded()
    const refused = pending<void>()
    const moves = [holder.move('bac', refused.promise), holder.move('bca', Promise.resolve())]
    refused.reject(new Error('refused'))
    await Promise.all(moves)
    expect(holder.server.order).toBe('abc')
    expect(holder.state.order).toBe('abc')
    expect(told.mock.calls).toEqual([[new Error('refused')]])
  })

  test('without a network the order is the one that was last saved', async () => {
    const holder = await loaded()
    await holder.move('bac', Promise.resolve())
    vi.spyOn(holder.server, 'order', 'get').mockImplementation(() => {
      throw new Error('no network')
    })
    await holder.move('bca', Promise.reject(new Error('no network')))
    expect(holder.state).toMatchObject({order: 'bac', loads: {order: {status: 'failure'}}})
  })

  test('what cannot be saved gives way to what a colleague has saved since', async () => {
    const holder = await loaded()
    await holder.move('bac', Promise.resolve())
    holder.server.order = 'cab'
    await holder.reload('order')
    vi.spyOn(holder, 'fetchOrder').mockRejectedValue(new Error('no network'))
    await holder.move('bca', Promise.reject(new Error('no network')))
    expect(holder.state.order).toBe('cab')
  })

  test('what cannot be saved does not come back in the place of another year’s', async () => {
    const holder = await loaded()
    const refused = pending<void>()
    const move = holder.move('bac', refused.promise)
    holder.server.order = 'xyz'
    await holder.loadOrder('next year')
    refused.reject(new Error('refused'))
    const states: string[] = []
    holder.listen(({order}) => states.push(order))
    await move
    expect(new Set(states)).toEqual(new Set(['xyz']))
    expect(told.mock.calls).toEqual([[new Error('refused')]])
  })

  test('an answer that was on its way does not bring the old order back', async () => {
    const holder = await loaded()
    const answer = pending<string>()
    vi.spyOn(holder, 'fetchOrder').mockReturnValueOnce(answer.promise)
    void holder.reload('order')
    await settled()
    const move = holder.move('bac', Promise.resolve())
    const orders: string[] = []
    holder.listen(({order}) => orders.push(order))
    answer.resolve('abc')
    await move
    await settled()
    expect(new Set(orders)).toEqual(new Set(['bac']))
    expect(holder.state.loads.order?.status).toBe('success')
  })
})

describe('several rows changed at once', () => {
  type Switches = {readonly [name: string]: boolean}

  class Modules extends LoadingHolder<{switches: Switches}> {
    server: Switches = {marks: false, fees: false, bus: false}
    constructor() {
      super({switches: {}})
    }
    loadSwitches = () => this.load('switches', async () => this.server)
    turn = (name: string, isOn: boolean, answer: Promise<unknown> = Promise.resolve()) => {
      const save = async () => {
        await answer
        this.server = {...this.server, [name]: isOn}
      }
      return this.showAndSave('switches', switches => ({...switches, [name]: isOn}), save, name)
    }
  }

  test('a refused one is taken back alone, and told after the page was left', async () => {
    const holder = new Modules()
    await holder.loadSwitches()
    const refused = pending<void>()
    const turns = [
      holder.turn('marks', true, refused.promise),
      holder.turn('fees', true),
      holder.turn('bus', true),
    ]
    holder.close()
    refused.reject(new Error('refused'))
    await Promise.all(turns)
    expect(holder.server).toEqual({marks: false, fees: true, bus: true})
    expect(told.mock.calls).toEqual([[new Error('refused')]])
  })

  test('the others stay as the user wants them while one is taken back', async () => {
    const holder = new Modules()
    await holder.loadSwitches()
    const slow = pending<void>()
    const turns = [
      holder.turn('marks', true, Promise.reject(new Error('refused'))),
      holder.turn('fees', true, slow.promise),
    ]
    await settled()
    expect(holder.state.switches).toEqual({marks: false, fees: true, bus: false})
    slow.resolve()
    await Promise.all(turns)
    expect(holder.state.switches).toEqual(holder.server)
  })

  test('whoever signs out can wait for them, and nothing is sent for the next person', async () => {
    const holder = new Modules()
    const slow = pending<void>()
    void holder.turn('fees', true, slow.promise)
    void holder.turn('fees', false)
    const all = vi.fn()
    void allSaved().then(all)
    await settled()
    expect(all).not.toHaveBeenCalled()
    forgetUnsavedChanges()
    slow.resolve()
    await settled()
    expect(holder.server.fees).toBe(true)
    expect(all).toHaveBeenCalled()
    expect(told).not.toHaveBeenCalled()
  })
})

test('what somebody else has deleted is deleted; what the server keeps is not', async () => {
  class Grades extends LoadingHolder<{grades: readonly string[]}> {
    delete = (refusal: object) => this.remove(() => Promise.reject(refusal), 'grades')
  }
  const holder = new Grades({grades: []})
  const said = vi.spyOn(StateHolder, 'onRemoved')
  await holder.delete({isNotFound: true})
  expect(told).not.toHaveBeenCalled()
  const refusal = new Error('It has students')
  await expect(holder.delete(refusal)).rejects.toBe(refusal)
  expect(told).toHaveBeenCalledWith(refusal)
  expect(said).toHaveBeenCalledOnce()
})

test.each([
  ['without an answer shows what has become of it', {mayHaveArrived: true}, ['grades' as const]],
  ['for which a colleague has deleted the chosen year shows what is left', {isNotFound: true}, []],
])('a change %s before it can be tried again', async (_, failure, stale) => {
  const server = ['First']
  class Grades extends LoadingHolder<{grades: readonly string[]}> {
    loadGrades = () => this.load('grades', async () => [...server])
    add = (name: string) =>
      this.change(
        async () => {
          server.push(name)
          throw Object.assign(new Error('not saved'), failure)
        },
        ...stale,
      )
  }
  const holder = new Grades({grades: []})
  await holder.loadGrades()
  await expect(holder.add('Second')).rejects.toThrow('not saved')
  expect(holder.state).toMatchObject({grades: ['First', 'Second'], saving: false})
})

test('a change is followed by one load of what it concerns', async () => {
  let requests = 0
  class Grades extends LoadingHolder<{grades: number}> {
    loadGrades = () => this.load('grades', async () => ++requests)
    add = () => this.change(async () => {}, 'grades')
  }
  const holder = new Grades({grades: 0})
  await holder.loadGrades()
  await holder.add()
  await settled()
  expect(requests).toBe(2)
})

test('who opens a page again before their change is made sees it as soon as it is', async () => {
  const saved: string[] = []
  const road = pending<void>()
  class Grades extends LoadingHolder<{grades: readonly string[]}> {
    loadGrades = () => this.load('grades', async () => [...saved])
    add = (name: string) => this.change(() => road.promise.then(() => saved.push(name)), 'grades')
  }
  const left = new Grades({grades: []})
  void left.add('First')
  left.close()
  const opened = new Grades({grades: []})
  await opened.loadGrades()
  expect(opened.state).toMatchObject({grades: [], loads: {grades: {status: 'success'}}})
  road.resolve()
  await settled()
  expect(opened.state.grades).toEqual(['First'])
})

describe('news', () => {
  class Fees extends LoadingHolder<{fees: number}> {
    requests = 0
    constructor(readonly answer: () => Promise<unknown> = async () => {}) {
      super({fees: 0})
    }
    loadFees = () =>
      this.load('fees', async () => {
        const request = ++this.requests
        await this.answer()
        return request
      })
  }

  test('a page under another one asks for nothing, and once when it is seen again', async () => {
    const holder = new Fees()
    const hear = holder.reloader('fees')
    await holder.loadFees()
    holder.cover(true)
    hear()
    hear()
    await settled()
    expect(holder.requests).toBe(1)
    holder.cover(false)
    await settled()
    expect(holder.state.fees).toBe(2)
  })

  test('comes through also where an answer takes longer than it is until the next news', async () => {
    vi.useFakeTimers()
    const holder = new Fees(() => new Promise(resolve => setTimeout(resolve, 5000)))
    const hear = holder.reloader('fees')
    void holder.loadFees()
    for (let second = 0; second < 60; second += 2) {
      hear()
      await vi.advanceTimersByTimeAsync(2000)
    }
    vi.useRealTimers()
    expect(holder.state.fees).toBeGreaterThan(5)
    expect(holder.requests).toBeLessThan(15)
  })
})

describe('pages', () => {
  const everyone = Array.from({length: 7}, (_, index) => ({id: `${index}`}))
  const rows = (count: number, name = '') => Array.from({length: count}, (_, id) => ({id: `${id}`, name}))

  interface Student {
    readonly id: string
    readonly name?: string
  }

  class Students extends LoadingHolder<{students: ListPage<Student>}> {
    list: readonly Student[] = everyone
    asked: number[] = []
    answer = async (offset: number, limit = 3) => {
      this.asked.push(offset)
      return {items: this.list.slice(offset, offset + limit), total: this.list.length}
    }
    constructor() {
      super({students: noPages})
    }
    loadStudents = (grade?: string) => this.loadPages('students', (...page) => this.answer(...page), grade)
    removeRow = (id: string) =>
      this.showAndSave(
        'students',
        ({items, total}) => ({items: items.filter(one => one.id !== id), total}),
        async () => {
          this.list = this.list.filter(one => one.id !== id)
        },
      )
  }

  test('the next page comes once, behind the last, until all are there', async () => {
    const holder = new Students()
    await holder.loadStudents()
    await Promise.all([holder.loadMore('students'), holder.loadMore('students')])
    await holder.loadMore('students')
    expect(holder.state.students).toEqual({items: everyone, total: 7})
    expect(holder.asked).toEqual([0, 3, 6])
  })

  test('of a list that shows little of itself the next pages come at once', async () => {
    const holder = new Students()
    await holder.loadStudents()
    await holder.loadMore('students', true)
    expect(holder.state.students).toEqual({items: everyone, total: 7})
    expect(holder.asked).toEqual([0, 3, 6])
  })

  test('loading again keeps as many rows as were there; another grade starts anew', async () => {
    const holder = new Students()
    await holder.loadStudents('first')
    await holder.loadMore('students')
    holder.list = everyone.slice(1)
    await holder.reload('students')
    expect(holder.state.students.items).toEqual(everyone.slice(1))
    await holder.loadStudents('second')
    expect(holder.state.students.items).toHaveLength(3)
  })

  test('no further page comes between while another search is on its way', async () => {
    const holder = new Students()
    await holder.loadStudents()
    await holder.loadMore('students')
    const {answer} = holder
    holder.answer = async (offset, limit) => {
      if (offset > 0) await settled()
      return answer(offset, limit)
    }
    holder.list = rows(9, 'found')
    await Promise.all([holder.loadStudents(), holder.loadMore('students')])
    expect(holder.state.students.items).toEqual(holder.list.slice(0, 3))
  })

  describe('of a list of which much was read', () => {
    const readMuch = async () => {
      const holder = new Students()
      holder.list = rows(500)
      await holder.loadStudents()
      for (let page = 2; page <= 120; page++) await holder.loadMore('students')
      holder.asked = []
      return holder
    }

    test('what its user looks at comes first, and the others behind it, in few large pages', async () => {
      const holder = await readMuch()
      // Somebody has deleted the first, and renamed all.
      holder.list = rows(500, 'new').slice(1)
      holder.lookAt('students', 210)
      await holder.reload('students')
      expect(holder.asked[0]).toBe(200)
      const {items} = holder.state.students
      const first = items.findIndex(({id}) => id === '201')
      expect(items.slice(first, first + 100)).toEqual(holder.list.slice(200, 300))
      expect(new Set(items.map(({id}) => id)).size).toBe(items.length)
      expect(items[0]).toEqual(rows(1)[0])
      await vi.waitFor(() => expect(holder.state.students.items[0]).toEqual(holder.list[0]))
      expect(holder.state.students.items).toEqual(holder.list.slice(0, holder.state.students.items.length))
      expect(holder.asked.length).toBeLessThan(7)
      await holder.loadMore('students', true)
      expect(holder.state.students.items.length).toBeGreaterThan(360)
      expect(holder.state.students.items).toEqual(holder.list.slice(0, holder.state.students.items.length))
    })

    test.each<[string, (holder: Students) => void]>([
      ['is opened from it', holder => holder.cover(true)],
      ['follows it', holder => holder.close()],
    ])('nothing holds up the page that %s', async (_, leave) => {
      const holder = await readMuch()
      await holder.reload('students')
      leave(holder)
      await settled()
      expect(holder.asked.length).toBeLessThan(3)
    })

    test('a row that is taken away while the rest is on its way does not come back', async () => {
      const holder = await readMuch()
      await holder.reload('students')
      const {answer} = holder
      const line = pending<void>()
      holder.answer = async (...page) => {
        const rows = await answer(...page)
        await line.promise
        return rows
      }
      await settled()
      await holder.removeRow('5')
      const isBack = vi.fn()
      holder.listen(({students}) => students.items.some(({id}) => id === '5') && isBack())
      line.resolve()
      for (let page = 0; page < 9; page++) await settled()
      expect(isBack).not.toHaveBeenCalled()
    })

    test('another grade’s gets none of its rows', async () => {
      const holder = await readMuch()
      const {answer} = holder
      const late = pending<Awaited<ReturnType<typeof answer>>>()
      holder.answer = () => late.promise
      void holder.reload('students')
      await settled()
      holder.answer = answer
      holder.list = everyone
      await holder.loadStudents('second')
      holder.list = rows(500)
      late.resolve({items: rows(100), total: 500})
      await settled()
      expect(holder.state.students.items).toEqual(everyone.slice(0, 3))
    })

    test('the rest comes once the page is seen again', async () => {
      const holder = await readMuch()
      await holder.reload('students')
      holder.cover(true)
      await settled()
      holder.list = rows(500, 'new')
      holder.cover(false)
      await vi.waitFor(() => expect(holder.state.students.items.every(({name}) => name === 'new')).toBe(true))
    })
  })

  test('the next page comes also after the list could not be loaded again', async () => {
    const holder = new Students()
    await holder.loadStudents()
    const {answer} = holder
    holder.answer = () => Promise.reject(new Error('no network'))
    await holder.reload('students')
    holder.answer = answer
    await holder.loadMore('students')
    expect(holder.state.students.items).toHaveLength(6)
  })

  test('a page that fails can be asked for again; one that was overtaken changes nothing', async () => {
    const holder = new Students()
    await holder.loadStudents('first')
    const {answer} = holder
    holder.answer = () => Promise.reject(new Error('no network'))
    await holder.loadMore('students')
    expect(holder.state.loads['students.more']?.status).toBe('failure')
    expect(holder.state.students.items).toHaveLength(3)

    const late = pending<Awaited<ReturnType<typeof answer>>>()
    holder.answer = () => late.promise
    const more = holder.loadMore('students')
    holder.answer = answer
    await holder.loadStudents('second')
    await holder.loadMore('students')
    late.resolve({items: [{id: 'of the first'}], total: 7})
    await more
    expect(holder.state.students.items).toEqual(everyone.slice(0, 6))
  })

  test('a list that shrank on the server ends, though its total promised more', async () => {
    const holder = new Students()
    await holder.loadStudents()
    holder.answer = async () => ({items: [], total: 7})
    await holder.loadMore('students')
    expect(holder.state.students.total).toBe(3)
  })
})
