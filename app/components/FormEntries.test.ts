import {beforeEach, expect, test, vi} from 'vitest'
import '#/platform/testBrowser'
import {FormEntries} from '#/components/FormEntries'
import {lifecycle} from '#/platform/lifecycle'
import {SessionCubit} from '#/session/SessionCubit'
import type {SessionUser} from '#/session/SessionState'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import {translate} from '#/shell/texts/translate'

const signIn = (id: string | undefined) => service(SessionCubit).reset(id ? {user: {id} as SessionUser} : {})

let bus = 0

/** The form of a bus, which draws its fields again after each change, as a page does. */
function openForm(record: {name: string; plate: string}) {
  const fields = {...record}
  const entries = new FormEntries(['bus-save', `${bus}`], () => {})
  const draw = () => {
    for (const name of ['name', 'plate'] as const) {
      entries.show(name, {
        value: fields[name],
        enter: (value: string) => {
          fields[name] = value
        },
      })
    }
  }
  draw()
  while (entries.enterNext()) draw()
  const type = (text: Partial<typeof fields>) => {
    for (const name of Object.keys(text)) entries.note(name)
    Object.assign(fields, text)
    draw()
  }
  return {fields, entries, type}
}

const saved = {name: 'Bus 1', plate: '100'}
const fail = () => Promise.reject(new Error('no network'))

beforeEach(() => {
  vi.spyOn(lifecycle, 'listen').mockReturnValue(() => {})
  bus++
  signIn('huda')
})

test('only what its user typed is entered again, beside what others have changed meanwhile', () => {
  const {type} = openForm(saved)
  type({name: 'Blue bus'})
  signIn(undefined)

  signIn('sami')
  expect(openForm(saved).fields, 'somebody else').toEqual(saved)
  signIn('huda')
  expect(openForm({name: 'Bus one', plate: '200'}).fields).toEqual({name: 'Blue bus', plate: '200'})
})

type Form = ReturnType<typeof openForm>

test.each<[string, (form: Form) => unknown, string]>([
  ['is gone once saved', ({entries}) => entries.save(async () => entries.close()), 'Bus 1'],
  [
    'is gone once saved, also while the form still fades away',
    ({entries}) => entries.save(async () => {}),
    'Bus 1',
  ],
  ['is gone when the form was left', ({entries}) => entries.close(), 'Bus 1'],
  [
    'is back when saving failed after the form was left',
    ({entries}) => {
      const saving = entries.save(fail)
      entries.close()
      return saving.catch(() => {})
    },
    'Blue bus',
  ],
  [
    'is back when the form was left before an old phone showed that saving had failed',
    async ({entries}) => {
      await entries.save(fail).catch(() => {})
      entries.close()
    },
    'Blue bus',
  ],
  [
    'is gone when the form was left after that had been seen',
    async ({entries}) => {
      await entries.save(fail).catch(() => {})
      entries.noteSeen()
      entries.close()
    },
    'Bus 1',
  ],
  [
    'is back when the session ended after something had been found missing',
    async ({entries}) => {
      await entries.save(async () => {})
      signIn(undefined)
      entries.close()
      signIn('huda')
    },
    'Blue bus',
  ],
  [
    'is gone when the form stayed open with what was saved',
    async ({entries}) => {
      await entries.save(async () => {})
      entries.settle()
      signIn(undefined)
      signIn('huda')
    },
    'Bus 1',
  ],
])('what was typed %s', async (_, act, name) => {
  const form = openForm(saved)
  form.type({name: 'Blue bus'})
  await act(form)
  expect(openForm(saved).fields.name).toBe(name)
})

/** The form of an enrollment: a grade that is chosen empties the section. The choice of grades may come late. */
function openEnrollment({isLate = false} = {}) {
  const fields: {grade: string; section: string | undefined} = {grade: '1', section: '1a'}
  const entries = new FormEntries(['enrollment-save', 'karim'], () => {})
  const enter = {
    grade: (grade: string) => Object.assign(fields, {grade, section: undefined}),
    section: (section: string) => Object.assign(fields, {section}),
  }
  const draw = (names: readonly (keyof typeof enter)[] = ['grade', 'section']) => {
    do for (const name of names) entries.show(name, {value: fields[name], enter: enter[name]})
    while (entries.enterNext())
  }
  draw(isLate ? ['section'] : undefined)
  const choose = (name: keyof typeof enter, value: string) => {
    entries.note(name)
    enter[name](value)
    draw(isLate ? ['section'] : undefined)
  }
  return {fields, entries, draw, choose}
}

test('what empties another field is entered before it, and when it comes late, what was there is kept', () => {
  const {choose, entries} = openEnrollment()
  choose('section', '1b')
  choose('grade', '2')
  choose('section', '2c')
  // The choice of grades was opened, and closed again.
  entries.note('grade')
  const comeBack = (how = {}) => {
    signIn(undefined)
    signIn('huda')
    return openEnrollment(how)
  }
  expect(comeBack().fields).toEqual({grade: '2', section: '2c'})

  const late = comeBack({isLate: true})
  late.draw()
  expect(late.fields).toEqual({grade: '2', section: '2c'})

  const busy = comeBack({isLate: true})
  busy.choose('section', '2d')
  busy.draw()
  expect(busy.fields, 'its user has gone on meanwhile').toEqual({grade: '2', section: '2d'})
})

test.each([
  ['a row', () => ['سليم', 'كريم'].map(name => `${translate('Notes')}: ${name}`)],
  ['a number', () => [2, 3].map(n => `${translate('Start Time')}: ${translate('slotForm.period', {n})}`)],
  ['a unit', () => [translate('Notes'), `${translate('Amount')} (${translate('currency.symbol')})`]],
])('whoever signs in again in another language finds what stands in a field with %s', async (_, namesOf) => {
  const language = service(LanguageCubit)
  const open = () => {
    const names = namesOf()
    const texts = ['', '']
    const entries = new FormEntries(['contact-save', 'karim'], () => {})
    const draw = () => {
      for (const [place, name] of names.entries()) {
        const enter = (text: string) => {
          texts[place] = text
        }
        entries.show(name, {value: texts[place], enter})
      }
    }
    draw()
    while (entries.enterNext()) draw()
    const typeInSecond = (text: string) => {
      entries.note(names[1]!)
      texts[1] = text
      draw()
    }
    return {texts, typeInSecond}
  }
  await language.complete()
  await language.setLanguage('ar')
  open().typeInSecond('Call after two')
  signIn(undefined)
  await language.setLanguage('en')
  signIn('huda')
  expect(open().texts).toEqual(['', 'Call after two'])
})
