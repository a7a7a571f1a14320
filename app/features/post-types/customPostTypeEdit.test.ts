import {expect, test} from 'vitest'
import type {CustomPostType} from '#/features/post-types/AvailablePostTypesCubit'
import {type CustomPostTypeEdit, createInputOf, updateInputOf} from '#/features/post-types/customPostTypeEdit'

const type = {
  id: 'club',
  name: {ar: 'النادي', en: 'Club'},
  icon_key: 'STAR',
  show_as_parent_module: true,
  module_icon_key: 'gallery',
} as CustomPostType

const opened: CustomPostTypeEdit = {
  arabicName: 'النادي',
  englishName: 'Club',
  iconKey: 'STAR',
  showAsModule: true,
  moduleIcon: undefined,
}

test.each<[Partial<CustomPostTypeEdit>, object | undefined]>([
  [{arabicName: ' النادي '}, undefined],
  [{englishName: ''}, {name: {ar: 'النادي'}}],
  [{englishName: 'The club'}, {name: {ar: 'النادي', en: 'The club'}}],
  [{iconKey: 'FLAG'}, {icon_key: 'FLAG'}],
  [{moduleIcon: {iconKey: 'books'}}, {module_icon_key: 'books'}],
  [{moduleIcon: {fileId: 'f'}}, {module_icon_file_id: 'f'}],
  [{moduleIcon: {}}, {clear_module_icon: true}],
  [{moduleIcon: {}, showAsModule: false}, {show_as_parent_module: false}],
])('who changes %j sends that alone', (change, sent) => {
  expect(updateInputOf(type, {...opened, ...change})).toEqual(sent && {id: 'club', ...sent})
})

test('a new type needs no English name and no icon of its own for parents', () => {
  expect(createInputOf({...opened, englishName: ' '})).toEqual({
    name: {ar: 'النادي'},
    icon_key: 'STAR',
    show_as_parent_module: true,
  })
})
