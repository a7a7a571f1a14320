import {blend, readableShade} from '#/shell/theme/contrast'

const shared = {
  brand: '#1AABAA',
  amber: '#F5A623',
  onFill: '#FFFFFF',
  solidSuccess: '#10B981',
  solidWarning: '#F59E0B',
  solidError: '#BA1A1A',
  shadow: '#000000',
}

const light = {
  ...shared,
  warmAccent: '#F5A623',
  success: '#10B981',
  error: '#BA1A1A',
  warning: '#F59E0B',
  info: '#1AABAA',
  indigo: '#6366F1',
  text: '#111827',
  mutedText: '#5F6368',
  /** Behind everything. */
  page: '#F8FAFB',
  /** Cards, sheets, fields. */
  surface: '#FFFFFF',
  /** Rows and tiles on a surface. */
  mutedSurface: '#F3F4F6',
  /** Behind a choice among several, and behind the options that are not chosen. */
  track: '#ECEFF2',
  topBar: '#FAF8FF',
  outline: '#DBE1FF',
  strongOutline: '#E5E7EB',
  /** Around fields and ticks, which must be found without effort. */
  fieldLine: '#8F949B',
  translucentSurface: '#FFFFFFCC',
  tint: '#E7EEEF',
  unselected: '#6D7A79',
}

const dark: typeof light = {
  ...shared,
  warmAccent: '#FFB955',
  success: '#34D399',
  error: '#FFB4AB',
  warning: '#FBBF24',
  info: '#1AABAA',
  indigo: '#818CF8',
  text: '#F1F5F9',
  mutedText: '#94A3B8',
  page: '#0F1419',
  surface: '#1E293B',
  mutedSurface: '#334155',
  track: '#334155',
  topBar: '#0D1321',
  outline: '#2F3544',
  strongOutline: '#475569',
  fieldLine: '#7B8AA0',
  translucentSurface: '#191F2ECC',
  tint: '#0F1419',
  unselected: '#869393',
}

export type Brightness = 'light' | 'dark'

export interface AppPalette extends Readonly<typeof light> {
  readonly brightness: Brightness
  /** The shade of a colour in which text and small icons can be read on this theme's surfaces and tints. */
  readonly asText: (color: string) => string
  /** The shade of a colour that white text can stand on. */
  readonly asFill: (color: string) => string
}

function remember(shade: (color: string) => string): (color: string) => string {
  const shades = new Map<string, string>()
  return color => {
    let found = shades.get(color)
    if (!found) {
      found = shade(color)
      shades.set(color, found)
    }
    return found
  }
}

const asFill = remember(color => readableShade(color, '#FFFFFF', '#000000'))

// Labels also stand on a tenth of their own colour, on which text is hardest to read.
export const themes: {readonly [brightness in Brightness]: AppPalette} = {
  light: {
    ...light,
    brightness: 'light',
    asText: remember(color => readableShade(color, blend(light.mutedSurface, color, 0.1), '#000000')),
    asFill,
  },
  dark: {
    ...dark,
    brightness: 'dark',
    asText: remember(color => readableShade(color, blend(dark.mutedSurface, color, 0.1), '#FFFFFF')),
    // This theme's red is pale, and would be a brown below white letters.
    asFill: color => asFill(color === dark.error ? dark.solidError : color),
  },
}
