import type {ReactNode, Ref} from 'react'
import {Text as NativeText, type TextProps as NativeTextProps} from 'react-native'
import {useIsTextLarge, useTextScale} from '#/components/screenSize'
import {SpokenNews} from '#/platform/spoken'
import {textAlignAt} from '#/platform/text-align'
import {needsLanguage} from '#/platform/text-language'
import {ownTextScale} from '#/platform/text-scale'
import {mostTextScale} from '#/platform/text-scale/mostTextScale'
import {useTexts} from '#/shell/texts/useTexts'
import {type FontWeight, fontDrop, fontStyle} from '#/shell/theme/fonts'
import {useColors} from '#/shell/theme/useColors'

const sizes = {
  display: 30,
  headline: 24,
  title: 20,
  subtitle: 17,
  body: 16,
  label: 14,
  caption: 13,
} as const

export type TextStyleName = keyof typeof sizes

const usualWeight: {readonly [name in TextStyleName]: FontWeight} = {
  display: 'bold',
  headline: 'bold',
  title: 'bold',
  subtitle: 'medium',
  body: 'regular',
  label: 'medium',
  caption: 'regular',
}

export interface TextProps extends Omit<NativeTextProps, 'style'> {
  variant?: TextStyleName
  weight?: FontWeight
  /** A theme colour by its name is made readable; any other colour is taken as it is. */
  tone?: 'text' | 'muted' | 'accent' | 'success' | 'warning' | 'error' | 'onFill'
  color?: string | undefined
  align?: 'center' | 'end' | undefined
  /**
   * Takes the room that is left in a row, and gives way when there is too little. A row that wraps needs `wrapping`:
   * phones never break it where one of its texts would also shrink.
   */
  grow?: boolean | 'wrapping'
  size?: number | undefined
  /** The place does not grow: in large letters the text gets no line more than usual. */
  isRoomFixed?: boolean
  /** The direction of a text that people wrote at length; without it that of the program's language. */
  reading?: 'rtl' | 'ltr' | undefined
  /** A longer text, which begins where its own lines do; all others begin where the page's do. */
  isArticle?: boolean
  ref?: Ref<NativeText>
}

const languages = {rtl: 'ar', ltr: 'en'}

/** More letters than any line holds. */
const lineLength = 500

/** How many letters of a text can be seen. A browser would lay out all of them, and stand still meanwhile. */
export const seenLength = (numberOfLines: number | undefined): number =>
  numberOfLines ? numberOfLines * lineLength : Number.POSITIVE_INFINITY

function cut(children: ReactNode, length: number): ReactNode {
  if (Array.isArray(children)) return children.map(child => cut(child, length))
  return typeof children === 'string' ? children.slice(0, length) : children
}

const letter = /\p{L}/u
/** Names in these marks say nothing about the direction of the text around them. */
const isolated = /[\u2066-\u2068][^\u2069]*\u2069/g
const rightToLeft = /[\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFC]/

/** The direction in which a text's first word is read; undefined for figures alone. */
export function ownDirection(text: unknown): 'rtl' | 'ltr' | undefined {
  const [first] =
    (typeof text === 'string' && letter.exec(text.slice(0, lineLength).replace(isolated, ''))) || []
  if (first === undefined) return undefined
  return rightToLeft.test(first) ? 'rtl' : 'ltr'
}

export function Text({
  variant = 'body',
  weight,
  tone,
  color,
  align,
  grow,
  size,
  reading: given,
  isArticle = false,
  isRoomFixed = false,
  numberOfLines: usualLines,
  children,
  ...rest
}: TextProps) {
  const {language, direction} = useTexts()
  const colors = useColors()
  const tones = {
    text: colors.text,
    muted: colors.asText(colors.mutedText),
    accent: colors.asText(colors.brand),
    success: colors.asText(colors.success),
    warning: colors.asText(colors.warning),
    error: colors.asText(colors.error),
    onFill: colors.onFill,
  }
  const height = size ?? sizes[variant]
  // In large letters half as many fit on a line, and names are told apart by their ends.
  const hasMoreLines = useIsTextLarge() && !isRoomFixed
  const numberOfLines = usualLines && usualLines + (hasMoreLines ? 1 : 0)
  // A text that may be cut must lose its end, also where an Arabic name stands in an English list.
  const own = numberOfLines !== undefined || needsLanguage ? ownDirection(children) : undefined
  const foreign = needsLanguage && own !== direction && own && languages[own]
  const reading = given ?? ((numberOfLines !== undefined && own) || direction)
  const side = align ?? (reading === direction ? undefined : isArticle ? 'end' : 'start')
  const seenHeight = height * useTextScale()
  const drop = fontDrop(language, seenHeight)
  // Where lines may be cut, the feet of Arabic letters would be cut too, since English lines are too low for them.
  const feet = numberOfLines !== undefined && language === 'en' && reading === 'rtl' ? seenHeight / 4 : 0
  // The signs above them would be cut as well, and can make another word of one: of "sections" a "people".
  const signs = numberOfLines !== undefined && reading === 'rtl' ? seenHeight / 2 : 0
  const text = (
    <NativeText
      aria-level={rest.role === 'heading' ? 2 : undefined}
      {...(foreign ? {lang: foreign, dir: direction} : undefined)}
      {...rest}
      // An iPhone hides the content of a hidden view, and not the view itself.
      {...(rest['aria-hidden'] && {accessible: false})}
      maxFontSizeMultiplier={mostTextScale}
      numberOfLines={numberOfLines}
      style={[
        {
          ...fontStyle(language, weight ?? usualWeight[variant], height),
          lineHeight: Math.round(height * 1.5) * ownTextScale,
          paddingTop: drop + signs,
          marginTop: -signs,
          paddingBottom: feet,
          marginBottom: -drop - feet,
          color: color ?? tones[tone ?? 'text'],
          // Without it, a line of digits alone would stand at the left of an Arabic page.
          writingDirection: reading,
        },
        side && {textAlign: side === 'center' ? side : textAlignAt(side, direction)},
        grow && {flexGrow: 1, ...(grow === 'wrapping' ? {maxWidth: '100%'} : {flexShrink: 1})},
      ]}
    >
      {cut(children, seenLength(numberOfLines))}
    </NativeText>
  )
  if (rest.role !== 'alert') return text
  return (
    <>
      {text}
      <SpokenNews text={[children].flat().join('')} />
    </>
  )
}
