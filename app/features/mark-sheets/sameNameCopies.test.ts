import {expect, test} from 'vitest'
import {sameNameCopies} from '#/features/mark-sheets/sameNameCopies'

const taught = (name: string, ...terms: string[]) => ({
  subject: {name},
  terms: ['first', 'second'].map(id => ({term: {id}, is_taught: terms.includes(id)})),
})

test.each([
  ['taught one after the other', [taught('التربية الفنّية', 'first'), taught('التربية الفنية', 'second')], 1],
  ['taught side by side', [taught('العلوم', 'first'), taught('العلوم', 'first', 'second')], 0],
  ['of different names', [taught('العلوم', 'first'), taught('الفنون', 'second')], 0],
])('subjects %s', (_, subjects, count) => {
  expect(sameNameCopies(subjects)).toHaveLength(count)
})
