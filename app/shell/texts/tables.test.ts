import {expect, test} from 'vitest'
import type {Language, TextTable} from '#/shell/texts/Texts'
import ar from '../../../assets/language/ar.json'
import en from '../../../assets/language/en.json'

const tables: Record<Language, TextTable> = {ar, en}

const placeholders = (entry: TextTable[string] | undefined) =>
  [...new Set(JSON.stringify(entry ?? '').match(/\{\w+\}/g))].sort().join()

test('both languages have every text, with the same values in it', () => {
  expect(Object.keys(ar)).toEqual(Object.keys(en))
  for (const key of Object.keys(en)) {
    expect(placeholders(tables.ar[key]), key).toBe(placeholders(tables.en[key]))
  }
})

test.each([
  ['ar', ['few', 'many', 'one', 'other', 'two']],
  ['en', ['one', 'other']],
] as const)('a text with forms has every form that %s needs', (language, forms) => {
  for (const [key, entry] of Object.entries(tables[language])) {
    if (typeof entry === 'string') continue
    const needed = Object.keys(entry).filter(form => form !== 'zero')
    expect(needed.sort(), key).toEqual(forms)
  }
})

test('nothing is left in English for Arabic readers', () => {
  const english = Object.entries(ar).filter(([, entry]) => {
    const letters = JSON.stringify(entry).replace(/\{\w+\}/g, '')
    return /[a-z]/i.test(letters) && !/[\u0621-\u064A]/.test(letters)
  })
  expect(english).toEqual([])
})
