import {expect, test} from 'vitest'
import {matchesSearch} from './text'

test.for([
  ['0911 000 006', true],
  ['+963 911 000 006', true],
  ['٠٠٩٦٣٩١١٠٠٠٠٠٦', true],
  ['+963 9', true],
  ['احمد عل', true],
  ['احمدالعلي', true],
  ['+963 912', false],
  ['963', false],
] as const)('%s finds أحمد العلي, 0911000006: %s', ([search, isFound]) => {
  expect(matchesSearch(search, ['أحمد', 'العلي', '0911000006'])).toBe(isFound)
})
