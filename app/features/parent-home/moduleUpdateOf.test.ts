import {expect, test} from 'vitest'
import {type ModuleEdit, moduleUpdateOf} from '#/features/parent-home/moduleUpdateOf'
import type {ParentHomeModule} from '#/features/parent-home/ParentHomeModulesRepository'

const usual = 'العلامات'
const own = {ar: 'النتائج', en: 'Results'}
const untouched = {label: null, icon_key: null, icon_file_id: null}

test.each<[what: string, module: object, edit: Partial<ModuleEdit>, sent: object | undefined]>([
  ['nothing when nothing is new', untouched, {}, undefined],
  ['nothing when the name is as it was', {label: own}, {arabicName: own.ar, englishName: own.en}, undefined],
  [
    'an English name beside the usual Arabic one',
    untouched,
    {englishName: 'Results'},
    {label: {ar: usual, en: 'Results'}},
  ],
  [
    'the Arabic name alone when the English one is emptied',
    {label: own},
    {arabicName: own.ar},
    {label: {ar: own.ar}},
  ],
  ['the usual name by clearing the other', {label: own}, {}, {clear_label: true}],
  ['no icon that is there already', {icon_key: 'events'}, {icon: {iconKey: 'events'}}, undefined],
  [
    'that icon when a picture stands before it',
    {icon_key: 'events', icon_file_id: 'file'},
    {icon: {iconKey: 'events'}},
    {icon_key: 'events'},
  ],
  ['a picture', untouched, {icon: {fileId: 'file'}}, {icon_file_id: 'file'}],
  ['the usual icon by clearing the other', {icon_file_id: 'file'}, {icon: {}}, {clear_icon: true}],
  ['nothing when the icon is the usual one', untouched, {icon: {}}, undefined],
  [
    'a post type’s name, which has no usual one',
    {kind: 'CUSTOM_POST_TYPE', label: own},
    {},
    {label: {ar: usual}},
  ],
])('%s', (_, module, edit, sent) => {
  const marks = {key: 'MARKS', kind: 'BUILT_IN', ...untouched, ...module} as ParentHomeModule
  const wanted = {arabicName: usual, englishName: '', icon: undefined, ...edit}
  expect(moduleUpdateOf(marks, wanted, usual)).toEqual(sent && {key: 'MARKS', ...sent})
})
