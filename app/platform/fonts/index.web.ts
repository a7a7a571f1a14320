import type {TextStyle} from 'react-native'

const arabicLetters = 'U+0600-06FF, U+0750-077F, U+08A0-08FF, U+FB50-FDFF, U+FE70-FEFF'
const latinLetters = 'U+0000-02FF, U+2000-22FF'

/** Arabic letters in an English line are as large as in an Arabic one. */
const besideLatin = {sizeAdjust: '110%'}

const weightOf = (family: string) => (family.endsWith('-Bold') ? 'bold' : 'normal')

const fontFace = (family: string, file: string, unicodeRange: string, more = {}) =>
  new FontFace(family, `url(${file})`, {unicodeRange, display: 'swap', weight: weightOf(family), ...more})

/** One weight in both languages: names in the other language stand on both. */
const weight = (name: string, arabic: string, latin: string, openSans: string) => [
  fontFace(`Tajawal${name}`, arabic, arabicLetters),
  fontFace(`Tajawal${name}`, latin, latinLetters),
  fontFace(`OpenSans${name}`, openSans, latinLetters),
  fontFace(`OpenSans${name}`, arabic, arabicLetters, besideLatin),
]

const makeFaces = () =>
  [
    weight(
      '',
      require('@fontsource/tajawal/files/tajawal-arabic-400-normal.woff2'),
      require('@fontsource/tajawal/files/tajawal-latin-400-normal.woff2'),
      require('@fontsource/open-sans/files/open-sans-latin-400-normal.woff2'),
    ),
    weight(
      '-Medium',
      require('@fontsource/tajawal/files/tajawal-arabic-500-normal.woff2'),
      require('@fontsource/tajawal/files/tajawal-latin-500-normal.woff2'),
      require('@fontsource/open-sans/files/open-sans-latin-600-normal.woff2'),
    ),
    weight(
      '-Bold',
      require('@fontsource/tajawal/files/tajawal-arabic-700-normal.woff2'),
      require('@fontsource/tajawal/files/tajawal-latin-700-normal.woff2'),
      require('@fontsource/open-sans/files/open-sans-latin-700-normal.woff2'),
    ),
  ].flat()

let faces: readonly FontFace[] | undefined

/** The browser itself fetches a file when one of its letters is first shown. */
export async function loadFonts(): Promise<void> {
  if (faces) return
  faces = makeFaces()
  for (const face of faces) document.fonts.add(face)
}

/** Until the program's own letters have come, the browser's stand there, in the same weight. */
export const face = (family: string) => ({
  fontFamily: `${family}, sans-serif`,
  fontWeight: weightOf(family),
})

export const slanted = (_family: string): TextStyle => ({fontStyle: 'italic'})
