/*
 * Turns the styles of one run into a React Native text style. Colours are looked up by name, text
 * colours also by brightness, and the toolbar's bars can use the same tables through two small
 * functions. The language and the weight decide the font family.
 */
import type {TextStyle} from 'react-native'
import type {RichAttrs, RichColor, RichHighlight} from '#/components/rich-text/RichMarkup'
import {face, slanted} from '#/platform/fonts'
import type {Language} from '#/shell/texts/Texts'
import type {Brightness} from '#/shell/theme/AppPalette'
import {fontFamily} from '#/shell/theme/fonts'

const textColors: {readonly [name in RichColor | 'link']: {readonly [brightness in Brightness]: string}} = {
  red: {light: '#7F1D1D', dark: '#F87171'},
  orange: {light: '#7C2D12', dark: '#FB923C'},
  green: {light: '#064E3B', dark: '#34D399'},
  blue: {light: '#1E3A8A', dark: '#60A5FA'},
  purple: {light: '#4C1D95', dark: '#A78BFA'},
  gray: {light: '#374151', dark: '#9CA3AF'},
  lightred: {light: '#C62828', dark: '#FECACA'},
  lightorange: {light: '#B03F0B', dark: '#FED7AA'},
  lightgreen: {light: '#036C4E', dark: '#A7F3D0'},
  lightblue: {light: '#1D4ED8', dark: '#BFDBFE'},
  lightpurple: {light: '#7C3AED', dark: '#DDD6FE'},
  lightgray: {light: '#5B6472', dark: '#E5E7EB'},
  link: {light: '#155E75', dark: '#67E8F9'},
}

const highlightColors: {readonly [name in RichHighlight]: string} = {
  yellow: '#FEF08A',
  green: '#BBF7D0',
  blue: '#DBEAFE',
  pink: '#FCE7F3',
}

export const richTextColor = (name: RichColor, brightness: Brightness): string => textColors[name][brightness]
export const richHighlightColor = (name: RichHighlight): string => highlightColors[name]

/** How a run differs from the text around it. */
export function richSpanStyle(attrs: RichAttrs, brightness: Brightness, language: Language): TextStyle {
  const {bold, italic, underline, strike, color, highlight, link} = attrs
  const isUnderlined = underline || link !== undefined
  // A link's colour replaces the run's own.
  const colored = link === undefined ? color : 'link'
  // Both lines share one property, so they are joined, as in "underline line-through"; neither
  // gives an empty string and no property.
  const lines = [isUnderlined && 'underline', strike && 'line-through'].filter(Boolean).join(' ')
  const family = fontFamily(language, bold ? 'bold' : 'regular')
  // Later entries win. Red on a highlight in the dark theme thus becomes #7F1D1D, not #F87171, and
  // replaces the #111827 that uncoloured text keeps.
  return {
    ...(bold && face(family)),
    ...(italic && slanted(family)),
    ...(lines && {textDecorationLine: lines as NonNullable<TextStyle['textDecorationLine']>}),
    // A highlight is pale in both themes, and needs dark text.
    ...(highlight && {backgroundColor: highlightColors[highlight], color: '#111827'}),
    ...(colored && {color: textColors[colored][highlight ? 'light' : brightness]}),
  }
}
