import {expect, test} from 'vitest'
import {formatAmount} from '#/components/format/formatAmount'
import {formatByteSize} from '#/components/format/formatByteSize'
import {fileNameText, withIsolatedPhones} from '#/components/format/isolatedText'
import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {subjectTermsLabel} from '#/components/format/termLabels'
import {textsOf} from '#/shell/texts/Texts'
import {mergeDistinctByKey} from '#/state/mergeDistinctByKey'
import ar from '../../../assets/language/ar.json'
import en from '../../../assets/language/en.json'

test.each([
  [' ١٢٫٥ ', 12.5],
  ['۱٬۲۳۴٬۵۶۷', 1_234_567],
  ['-3.', -3],
  ['1e3', 1000],
  ['', undefined],
  ['12 kg', undefined],
  ['250,000', 250_000],
  ['1،500،000', 1_500_000],
  ['1,500.50', 1500.5],
  ['١٬٥٠٠,٥', 1500.5],
  ['\u2066١٬٥٠٠\u2069', 1500],
  ['1\u00A0500', 1500],
  ['7,5', 7.5],
  ['٧،٢٥', 7.25],
  [',5', 0.5],
  ['0,500', undefined],
  ['1500,000', undefined],
  ['1,500,5', undefined],
  ['1,5,000', undefined],
  ['1,5000', undefined],
  ['1٬5', undefined],
  ['1.500,5', undefined],
  ['12 30', undefined],
  ['0x10', undefined],
  ['Infinity', undefined],
  ['1e999', undefined],
])('the number typed as %j is %j', (text, number) => {
  expect(parseDecimalInput(text)).toBe(number)
})

test.each([
  ['  أحمد   الإمام ', 'احمد الامام'],
  ['فاطِمَةٌ', 'فاطمه'],
  ['مـــنى', 'مني'],
  ['SARA', 'sara'],
])('a search takes %j for %j', (typed, plain) => {
  expect(normalizeArabicSearchText(typed)).toBe(plain)
})

test.each([
  [1023, '1023 B'],
  [1024, '1.0 KB'],
  [1_048_576, '1.0 MB'],
  [2048 * 1024 ** 3, '2048.0 GB'],
])('%i bytes are %j', (bytes, text) => {
  expect(formatByteSize(bytes)).toBe(`\u2066${text}\u2069`)
})

test.each([
  ['الرقم 0911 000 001 للسائق', 'الرقم \u20660911 000 001\u2069 للسائق'],
  ['+963 911 000 001', '\u2066+963 911 000 001\u2069'],
  ['الحصص 1 2 3 4 5 6', 'الحصص 1 2 3 4 5 6'],
])('the phone numbers in %j keep their order', (text, shown) => {
  expect(withIsolatedPhones(text)).toBe(shown)
})

test.each([
  ['طلاب الصف الأول 2027.csv', 'طلاب الصف الأول \u20662027.csv\u2069'],
  ['طلاب.csv', 'طلاب.csv'],
  ['students 2027.csv', 'students 2027.csv'],
])('the file name %j is shown as %j', (name, shown) => {
  expect(fileNameText(name)).toBe(shown)
})

test.each([
  [799.505, '799.51\u00A0SYP'],
  [150_000, '150000\u00A0SYP'],
  [-2500, '\u2066-2500\u2069\u00A0SYP'],
])('the amount %d reads %j', (amount, text) => {
  expect(formatAmount(amount, textsOf('en', en))).toBe(text)
})

test.each([
  [['SECOND', 'FIRST'], 'الفصلان الثاني والأول'],
  [['FIRST', 'SECOND', 'THIRD'], 'الفصول الأول والثاني والثالث'],
  [['THIRD'], 'الفصل الثالث'],
  [[], ''],
] as const)('a subject of the terms %j reads %j', (kinds, text) => {
  const subject = {is_whole_year: false, terms: kinds.map(semester => ({semester}))}
  expect(subjectTermsLabel(subject, textsOf('ar', ar))).toBe(text)
  expect(subjectTermsLabel({...subject, is_whole_year: true}, textsOf('ar', ar))).toBe('العام كاملاً')
})

test('a page adds only what the list does not have yet', () => {
  const merged = mergeDistinctByKey(['a1', 'b1'], ['b2', 'c1', 'c2'], item => item[0])
  expect(merged).toEqual(['a1', 'b1', 'c1'])
})
