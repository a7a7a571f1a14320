import {expect, test} from 'vitest'
import {words} from '#/api/words.generated'
import {
  groupPermissionsByCategory,
  permissionCategoryIcon,
  permissionKeys,
  permissionLabel,
} from '#/features/roles/permissionCatalogue'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {textsOf} from '#/shell/texts/Texts'
import ar from '../../../assets/language/ar.json'
import en from '../../../assets/language/en.json'

const groups = groupPermissionsByCategory(permissionKeys)

test('every permission stands once, in a group with a name and a picture, and says what it allows', () => {
  expect([...permissionKeys].sort()).toEqual([...words.PermissionAction].sort())
  for (const [language, table] of [['ar', ar] as const, ['en', en] as const]) {
    const texts = textsOf(language, table)
    expect(permissionKeys.filter(key => permissionLabel(key, texts) === key)).toEqual([])
    const names = groups.map(({category}) =>
      category.startsWith('perm.') ? category : `perm.category.${category}`,
    )
    expect(names.filter(name => !(name in table))).toEqual([])
  }
  const withoutPicture = groups.filter(({category}) => permissionCategoryIcon(category) === shieldCheckIcon)
  expect(withoutPicture.map(({category}) => category)).toEqual(['Role'])
})

test.each([
  ['Bus', ['BUS_MANAGE', 'BUS_STUDENT_ASSIGN', 'BUS_TRIP_OPERATE', 'BUS_VIEW']],
  ['School', ['SCHOOL_SETTINGS']],
  ['Notification Settings', ['NOTIFICATION_SETTINGS_MANAGE']],
  ['User Role', ['USER_ROLE_ASSIGN']],
  ['perm.category.finance', ['EXPENSE_MANAGE', 'FINANCE_SUMMARY_VIEW']],
])('%s has its own permissions', (category, keys) => {
  expect(groups.find(group => group.category === category)?.keys).toEqual(keys)
  expect(groups.at(-1)?.category).toBe('perm.category.finance')
})

test('a newer server’s permission is kept, and shown as it came', () => {
  expect(groupPermissionsByCategory(['STUDENT_VIEW', 'LIBRARY_BOOK_LEND'])[0]).toEqual({
    category: 'Library Book',
    keys: ['LIBRARY_BOOK_LEND'],
  })
  expect(permissionLabel('LIBRARY_BOOK_LEND', textsOf('ar', ar))).toBe('LIBRARY_BOOK_LEND')
})
