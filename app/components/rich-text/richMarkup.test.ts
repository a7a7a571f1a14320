/*
 * Checks the way of a rich text from its body to runs, to a preview and back to a body, mostly by
 * tables of input and expected output. Decoded markup is turned into a short bracketed notation by
 * show, so that a row can state text and styles in one string. For the opposite direction styled
 * builds a text with one set of styles per UTF-16 unit, which is what the encoder takes. The last
 * test joins both directions.
 */
import {expect, test} from 'vitest'
import {decodeRichMarkup, richMarkupToPlainText} from '#/components/rich-text/decodeRichMarkup'
import {decodeRichMarkupWithLinks} from '#/components/rich-text/decodeRichMarkupWithLinks'
import {encodeRichMarkup} from '#/components/rich-text/encodeRichMarkup'
import {normalizeRichLink} from '#/components/rich-text/normalizeRichLink'
import {charAttrsOf, plainAttrs, type RichAttrs, type RichMarkup} from '#/components/rich-text/RichMarkup'
import {withLinkHosts} from '#/components/rich-text/withLinkHosts'

/** `[bold: a][b]`: each run with its styles. */
const show = ({text, runs}: RichMarkup) =>
  runs
    .map(({start, end, attrs}) => {
      // A switch that is on gives its name, a value gives name and value, as in "color red"; false
      // and undefined give nothing.
      const styles = Object.entries(attrs).flatMap(([name, value]) =>
        value === true ? name : value ? `${name} ${value}` : [],
      )
      // The empty string at the end supplies the last colon: bold becomes "bold: ", while a plain
      // run gets no prefix at all.
      return `[${[...styles, ''].join(': ')}${text.slice(start, end)}]`
    })
    .join('')

const marked = (source: string) => `\u2063${source}`

// What has the form of a tag vanishes even if it is unknown, like {b}, whereas {B} and {a b} do
// not have it and stay as text. Pink is a highlight but no text colour, so {c:pink} leaves x
// plain. A line end drops the styles before it.
test.each([
  ['', ''],
  ['*a* {u}', '[*a* {u}]'],
  [marked(''), ''],
  [marked('a\\*b'), '[a*b]'],
  [marked('*a'), '[bold: a]'],
  [marked('*a\nb'), '[bold: a][\nb]'],
  [marked('*a _b~c*_~d'), '[bold: a ][bold: italic: b][bold: italic: strike: c][d]'],
  [marked('{c:red}a{/c}{h:pink}b{/h}{u}c{/u}d'), '[color red: a][highlight pink: b][underline: c][d]'],
  [marked('{c:pink}x{h:pink}y'), '[x][highlight pink: y]'],
  [marked('{b}x{x:1}y{u:1}{c}{/zz}z'), '[xyz]'],
  [marked('{B}{}{/}{a:}{abcdefghi}{a b}'), '[{B}{}{/}{a:}{abcdefghi}{a b}]'],
  [marked('{a:school.example/a:b}x{/a}y'), '[link https://school.example/a:b: x][y]'],
  [marked('{a:ftp://school.example}x{a:http://school}y'), '[xy]'],
  [marked('a\\'), '[a\\]'],
  [marked('a{a:https://sch'), '[a{a:https://sch]'],
  ['a\ud83d', '[a\ufffd]'],
  // One visible character has one style: a vowel sign, a skin tone, a family.
  [marked('*م*\u064eن'), '[bold: م\u064e][ن]'],
  [marked('*👍*🏽a'), '[bold: 👍🏽][a]'],
  [marked('*👩\u200d*👧b'), '[bold: 👩\u200d👧][b]'],
])('%j reads as %s', (body, runs) => {
  expect(show(decodeRichMarkup(body))).toBe(runs)
})

// A lone backslash or an unfinished tag at the very end disappears here, though decodeRichMarkup
// keeps both as text.
test.each([
  [undefined, ''],
  ['*a*', '*a*'],
  [marked('*a* {c:red}b{/c}'), 'a b'],
  [`Huda: ${marked('*trip*')}`, 'Huda: trip'],
  // Cut short for a preview.
  [marked('a\\'), 'a'],
  [marked('a {a:https://sch_ool'), 'a '],
  [marked('a {B} \\{b'), 'a {B} {b'],
])('%j is previewed as %j', (body, text) => {
  expect(richMarkupToPlainText(body)).toBe(text)
})

// In school.example:8080 the part before the colon looks like a scheme, but without a slash it is
// taken for a host with its port. The longest address has 4 + 2048 = 2052 characters, which is
// over the limit of 2048.
test.each([
  [' school.example ', 'https://school.example'],
  ['school.example:8080', 'https://school.example:8080'],
  ['HTTPS://School.example/A}', 'HTTPS://School.example/A%7D'],
  ['tel:0911000001', 'tel:0911000001'],
  ['mailto:a@b', 'mailto:a@b'],
  ['https://me@school.example:80/?q', 'https://me@school.example:80/?q'],
  ...[
    '',
    'a b.c',
    'a\u0085b.c',
    'school',
    '.de',
    'mailto:',
    'http://school',
    'https:/a.b',
    'http://a.b:x',
  ].map(address => [address, undefined]),
  ...['javascript:alert(1)//a.b', 'file:///a.b', 'ftp://a.b', `a.b/${'x'.repeat(2048)}`].map(address => [
    address,
    undefined,
  ]),
])('%j leads to %s', (address, link) => {
  expect(normalizeRichLink(address!)).toBe(link)
})

test.each([
  ['See www.a.de.', '[See ][link https://www.a.de: www.a.de][.]'],
  ['زوروا https://a.deاليوم', '[زوروا ][link https://a.de: https://a.de][اليوم]'],
  ['(HTTP://a.de/b_(c))،', '[(][link HTTP://a.de/b_(c): HTTP://a.de/b_(c)][)،]'],
  ['http://a www..', '[http://a www..]'],
  [marked('{a:b.de}see www.a.de{/a}'), '[link https://b.de: see www.a.de]'],
])('links in %j are found', (body, runs) => {
  expect(show(decodeRichMarkupWithLinks(body))).toBe(runs)
})

/**
 * Each part has to occur in the text, and its first occurrence is the one that is styled. Later
 * changes are laid over earlier ones.
 */
const styled = (text: string, ...styles: [part: string, change: Partial<RichAttrs>][]) => {
  const list = Array<RichAttrs>(text.length).fill(plainAttrs)
  for (const [part, change] of styles) {
    const start = text.indexOf(part)
    // Replaced by a copy, because fill puts the same plainAttrs object in every place.
    for (let place = start; place < start + part.length; place++) list[place] = {...list[place]!, ...change}
  }
  return [text, list] as const
}
const bold = {bold: true}

test.each([
  ['{a:https://pay.evil.example/login}https://school.example/pay{/a}', ' (pay.evil.example)', ''],
  ['{a:pay.evil.example}www.school.*example*{/a}', ' (pay.evil.example)', ''],
  ['{a:https://evil.example\\@school.example}school.example{/a}', ' (evil.example)', ''],
  ['{a:https://user@evil.example}pay at https://school.example/pay{/a}', ' (evil.example)', ''],
  ['{a:https://www.school.example/pay?a=1}School.example/pay{/a} www.a.de', '', ''],
  ['{a:https://school.example/pay}the school’s page{/a}', '', ' (school.example)'],
  ['{a:mailto:office@school.example}office@school.example{/a}', '', ''],
  ['{a:tel:0911000001}the office{/a}', '', ' (0911000001)'],
])('%s says%s where it leads, and to whoever approves it%s', (body, always, toReviewers) => {
  const markup = decodeRichMarkupWithLinks(marked(body))
  const goalIn = (text: string) => /\u2066(.*)\u2069/.exec(text)?.[1] ?? ''
  expect(goalIn(withLinkHosts(markup).text)).toBe(always.trim())
  // Whatever is shown to everyone is expected here too. The columns begin with a space for the
  // test's title, hence the trim.
  expect(goalIn(withLinkHosts(markup, true).text)).toBe((always || toReviewers).trim())
})

// An unstyled text keeps its \r\n and bare signs; a styled one gets \n, with styles closed before
// it and opened again after. Underline lies outside bold, so bold is closed and reopened where
// underline ends.
test.each([
  [styled(' \r\n '), undefined],
  [styled(' a*b\r\nc '), 'a*b\r\nc'],
  [styled('  a', ['  ', bold]), 'a'],
  [styled('a.', ['a', bold]), marked('*a*.')],
  [styled('a', ['a', {...bold, color: 'red'}]), marked('{c:red}*a*{/c}')],
  [styled('ab', ['ab', bold], ['a', {underline: true}]), marked('{u}*a*{/u}*b*')],
  [styled('a\r\nb', ['a\r\nb', bold]), marked('*a*\n*b*')],
  [styled('*_~\\{}', ['*', bold]), marked('*\\**\\_\\~\\\\\\{\\}')],
  [styled('a', ['a', {link: 'ftp://a.b'}]), 'a'],
])('%j is written as %j', ([text, list], body) => {
  expect(encodeRichMarkup(text, list)).toBe(body)
})

// Bold and colour overlap here without nesting. The line end is left unstyled and the link is
// already whole, since encoding would change either otherwise.
test('what was written reads back as it was', () => {
  const [text, list] = styled(
    'رحلة *يوم* الخميس {a}\nhttps://a.de 👍🏽 _!_',
    ['رحلة *يوم', bold],
    ['يوم* الخ', {color: 'blue', highlight: 'yellow'}],
    ['a.de 👍🏽', {link: 'https://a.de/x', strike: true}],
    ['_!', {italic: true, underline: true}],
  )
  const markup = decodeRichMarkup(encodeRichMarkup(text, list)!)
  expect(markup.text).toBe(text)
  expect(charAttrsOf(markup)).toEqual(list)
})
