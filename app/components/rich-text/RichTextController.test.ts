/*
 * Plays the edits of a keyboard on a controller and compares the markup that comes out. Each table
 * row gives a body, the steps as whole texts with a marked caret, and the expected result; the
 * last table only asks for the styles at a selection and edits nothing. In this markup `*`
 * encloses bold text, and `{c:…}`, `{h:…}` and `{a:…}` begin a colour, a highlight and a link.
 */
import {expect, test} from 'vitest'
import {RichTextController} from '#/components/rich-text/RichTextController'

/** A text with its caret or selection between bars, as `ab|c` or `a|b|c`. */
function at(marked: string) {
  // `ab|c` has two parts, so `after` is undefined and the selection is empty at 2. `a|b|c` has
  // three, which gives 1 to 2.
  const [before = '', inside, after] = marked.split('|')
  const text = before + (inside ?? '') + (after ?? '')
  return {
    text,
    selection: {start: before.length, end: before.length + (after === undefined ? 0 : inside!.length)},
  }
}

/** Writes in a text: each step is the field's next text, or an act on its controller. */
function write(body: string, ...steps: (string | ((controller: RichTextController) => unknown))[]) {
  const controller = new RichTextController()
  // The mark goes before a body that isn't empty and is taken off the result again, so the tables
  // can leave it out. An empty body is loaded as it is.
  controller.loadMarkup(body && `\u2063${body}`)
  for (const step of steps) {
    // A step that repeats the present text only moves the caret. Many rows begin with one, because
    // loading leaves no selection.
    if (typeof step === 'string') controller.setValue(at(step))
    else step(controller)
  }
  return controller.toMarkup()?.replace('\u2063', '')
}

const bold = (controller: RichTextController) => controller.toggleFlag('bold')
const link = '{a:https://a.de}'

// In the row beside its like, `a|a` becomes `aa|a`. Comparing the texts alone would find the new
// letter at the end, where it would be plain; the carets put it at 1, behind the bold `a`, so it
// is bold too.
test.each([
  ['goes on in the style before it', '*ab*', ['ab|', 'abc|'], '*abc*'],
  ['takes the style of its line at the beginning', 'a\n*b*', ['a\n|b', 'a\nc|b'], 'a\n*cb*'],
  ['is plain in an empty line', '*a*\n\nb', ['a\n|\nb', 'a\nc|\nb'], '*a*\nc\nb'],
  ['does not grow a link at its edges', `${link}ab{/a}`, ['ab|', 'abc|', '|abc', 'x|abc'], `x${link}ab{/a}c`],
  ['grows a link from within', `${link}ab{/a}`, ['a|b', 'ax|b'], `${link}axb{/a}`],
  ['takes the place of what was marked, in its style', 'a*b*c', ['a|bc|', 'ax|'], 'a*x*'],
  ['beside its like is where the caret was', '*a*a', ['a|a', 'aa|a', bold, 'aab|a'], '*aa*ba'],
  ['is bold from where it was chosen', 'ab', ['ab|', bold, 'abc|', 'abcd|', bold, 'abcde|'], 'ab*cd*e'],
  ['looks as chosen since it was deleted', '*ab*', ['ab|', 'a|', bold, 'ab|'], '*a*b'],
  ['is not bold when the caret went elsewhere meanwhile', 'ab', ['ab|', bold, 'a|b', 'ab|', 'abc|'], 'abc'],
  ['gives both halves of a sign one style', 'a*👍*', ['a👍|', 'a👎|'], 'a*👎*'],
  ['has the style of the letter that its vowel sign joins', '*a*b', ['a|b', bold, 'a\u064e|b'], '*a\u064e*b'],
])('what is typed %s', (_, body, steps, written) => {
  expect(write(body, ...steps)).toBe(written)
})

// Deleted text gets its styles back only at the place where it was deleted. Backwards, `c`, `b`
// and `a` join into one piece `abc` at 0, which the last step finds. In the last row `ab` was
// deleted at 0 but comes at 2, so it takes the style there.
test.each([
  ['by a keyboard that corrects a word', ['ab *cd*', 'ab |', 'ab cd|'], 'ab *cd*'],
  ['letter by letter, backwards', ['a*b*c', 'ab|', 'a|', '|', 'abc|'], 'a*b*c'],
  ['elsewhere', ['*ab* c', '| c', ' c|', ' cab|'], 'cab'],
])('what is deleted and comes back %s', (_, [body, ...steps], written) => {
  expect(write(body!, ...steps)).toBe(written)
})

// A flag is switched off only when all marked letters have it, and line ends don't count. A blank
// label gives way to the trimmed address, and a refused address leaves the text alone.
test.each<[string, string, (controller: RichTextController) => unknown, string]>([
  ['*ab*\ncd', '|ab\ncd|', bold, '*ab*\n*cd*'],
  ['*ab*\n*cd*', '|ab\ncd|', bold, 'ab\ncd'],
  ['abc', 'a|b|c', controller => controller.setColor('blue'), 'a{c:blue}b{/c}c'],
  ['{h:pink}ab{/h}', 'a|b|', controller => controller.setHighlight(undefined), '{h:pink}a{/h}b'],
  [`*a*${link}b{/a}`, '|ab|', controller => controller.clearFormatting(), 'ab'],
  ['abc', 'a|b|c', controller => controller.applyLink('a.de'), `a${link}b{/a}c`],
  ['ab', 'a|b', controller => controller.applyLink(' a.de ', undefined, ' '), `a${link}a.de{/a}b`],
  ['ab', 'a|b', controller => controller.applyLink('a.de', undefined, 'x'), `a${link}x{/a}b`],
  ['ab', 'a|b', controller => controller.applyLink('x@a.de'), 'a{a:mailto:x@a.de}x@a.de{/a}b'],
  ['ab', '|ab|', controller => controller.applyLink('ftp://a.de'), 'ab'],
  [`a${link}bc{/a}d`, 'ab|cd', controller => controller.removeLink(), 'abcd'],
])('%j with %j marked becomes by %s: %s', (body, marked, change, written) => {
  expect(write(body, marked, change)).toBe(written)
})

// At `abc|d` the caret takes its style from `c` but already touches the link on `d`. At `abcd|e`
// it still touches that link from behind, though text typed there would not join it.
test.each([
  ['a|bc|d', {bold: true, color: undefined, link: undefined}],
  ['|abc|d', {bold: false, color: undefined, link: undefined}],
  ['abc|d', {bold: true, color: 'red', link: 'https://a.de'}],
  ['abcd|e', {bold: false, color: undefined, link: 'https://a.de'}],
  ['|', {bold: false, color: undefined, link: undefined}],
])('the buttons tell of %s', (marked, shown) => {
  const controller = new RichTextController()
  controller.loadMarkup(marked === '|' ? '' : `\u2063a*b{c:red}c{/c}*${link}d{/a}e`)
  // Only the places of the bars count here: the selection goes to each question directly, and the
  // controller's own stays unset.
  const {selection} = at(marked)
  expect({
    bold: controller.isFlagActive('bold', selection),
    color: controller.commonValue('color', selection),
    link: controller.linkRangeAt(selection)?.address,
  }).toEqual(shown)
})
