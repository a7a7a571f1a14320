/*
 * Checks the pure functions of `importMapping` without a screen or a server. The first tests build
 * a mapping from `empty` with `withTarget` and `withChoice`, column by column, and compare the
 * problem found or the columns left. The others restore a saved mapping or judge preview rows.
 */
import {expect, test} from 'vitest'
import type {StudentImportField} from '#/api/types.generated'
import {
  customTarget,
  hasRowsAboveHeadings,
  type ImportMapping,
  type ImportTarget,
  importFields,
  mappingInput,
  mappingProblem,
  restoredMapping,
  withChoice,
  withTarget,
} from '#/features/student-import/importMapping'

const empty: ImportMapping = {skipsHeader: true, columns: {}}

/**
 * Gives column 0 the first target, column 1 the second and so on. It goes through `withTarget`, so
 * a target that may not repeat would stay only in its last column, and undefined leaves a column
 * out.
 */
const mapped = (...targets: readonly (ImportTarget | undefined)[]) =>
  targets.reduce((mapping, target, index) => withTarget(mapping, index, target), empty)

test.each([
  [mapped('LAST_NAME'), 'import.check.name'],
  [mapped('FULL_NAME', 'SECTION_NAME'), 'import.check.sectionNeedsGrade'],
  [withChoice(mapped('FULL_NAME', 'NOTE'), 1, {noteTitle: ' '}), 'import.check.noteTitle', 1],
  [mapped('FULL_NAME', 'MOTHER_FULL_NAME', 'MOTHER_LAST_NAME'), 'import.check.motherNameConflict'],
  [mapped('FULL_NAME', 'MOTHER_LAST_NAME'), 'import.check.motherLastNeedsFirst'],
  [withChoice(mapped('FULL_NAME', 'PARENT_PHONE'), 1, {relationship: 'Other'}), 'parentRel.otherRequired', 1],
  [
    withChoice(
      withChoice(mapped('FULL_NAME', 'PARENT_PHONE', 'PARENT_PHONE'), 1, {relationship: 'Father'}),
      2,
      {
        relationship: 'Father',
      },
    ),
    'import.check.relationshipDuplicate',
  ],
  [mapped('FIRST_NAME', 'GRADE_NAME', 'SECTION_NAME', 'PARENT_PHONE', 'PARENT_PHONE'), undefined],
])('what is wrong with a mapping is said before it is sent (%#)', (mapping, text?, column?) => {
  // `text` is undefined for the valid mapping, so undefined is expected. `toEqual` ignores keys
  // that are undefined, which lets problems without a column match too.
  expect(mappingProblem(mapping)).toEqual(text && {text, column})
})

test('a meaning moves to the column that gets it; notes and parents’ phones may repeat', () => {
  const mapping = withTarget(mapped('FULL_NAME', 'NOTE', 'PARENT_PHONE'), 3, 'FULL_NAME')
  const all = withTarget(withTarget(mapping, 4, 'NOTE'), 5, 'PARENT_PHONE')
  // `FULL_NAME` has left column 0 for column 3. Integer keys are listed in ascending order.
  expect(Object.entries(all.columns).map(([index, {target}]) => [Number(index), target])).toEqual([
    [1, 'NOTE'],
    [2, 'PARENT_PHONE'],
    [3, 'FULL_NAME'],
    [4, 'NOTE'],
    [5, 'PARENT_PHONE'],
  ])
})

test('the next file finds what still fits of the mapping before', () => {
  const column = (column_index: number, target_field: StudentImportField, more: object = {}) => ({
    id: `${column_index}`,
    column_index,
    target_field,
    note_title: null,
    custom_field_id: null,
    __typename: 'StudentImportColumn',
    ...more,
  })
  const saved = {
    skip_header_row: false,
    columns: [
      column(0, 'FULL_NAME'),
      column(1, 'PARENT_PHONE', {note_title: 'Mother'}),
      column(2, 'PARENT_PHONE', {note_title: ' العم '}),
      column(3, 'CUSTOM_FIELD', {custom_field_id: 'kept'}),
      column(4, 'CUSTOM_FIELD', {custom_field_id: 'gone'}),
      column(5, 'PARENT_NAME'),
      column(6, 'STUDENT_NUMBER'),
      column(7, 'NOTE', {note_title: 'الإدارة'}),
      column(8, 'ADDRESS'),
    ],
  }
  // With 8 columns only places 0 to 7 exist, so column 8 falls out. Columns 4, 5 and 6 go because
  // their targets are not offered: the custom field `gone`, `PARENT_NAME`, which is not in
  // `importFields`, and `STUDENT_NUMBER`, filtered out here.
  const offered = [...importFields.filter(field => field !== 'STUDENT_NUMBER'), customTarget('kept')]
  expect(mappingInput(restoredMapping(saved, 8, offered))).toEqual({
    skip_header_row: false,
    columns: [
      {column_index: 0, target_field: 'FULL_NAME'},
      {column_index: 1, target_field: 'PARENT_PHONE', note_title: 'Mother'},
      {column_index: 2, target_field: 'PARENT_PHONE', note_title: 'العم'},
      {column_index: 3, target_field: 'CUSTOM_FIELD', custom_field_id: 'kept'},
      {column_index: 7, target_field: 'NOTE', note_title: 'الإدارة'},
    ],
  })
  expect(restoredMapping(null, 8, offered)).toEqual({skipsHeader: true, columns: {}})
})

const pupils = [
  ['ليلى الأحمد', 'أ', '0933111222'],
  ['عمر الحسن', '', ''],
]

// Filled cells decide. The headings have 2, and twice that exceeds the 3 below: false. A title has
// 1, and 2 is within 3: true. An empty row has 0: true. A single column has 1 above 1, and 2
// exceeds 1: false.
test.each([
  ['headings', [['الاسم', 'الشعبة', ''], ...pupils], false],
  ['a title', [['قائمة الطلاب', '', ''], [], ['الاسم', 'الشعبة', 'الهاتف'], ...pupils], true],
  ['nothing', [[], ['الاسم', 'الشعبة', 'الهاتف'], ...pupils], true],
  ['one column', [['الاسم'], ['ليلى الأحمد']], false],
])('a file that begins with %s', (_, preview, hasMore) => {
  expect(hasRowsAboveHeadings(preview)).toBe(hasMore)
})
