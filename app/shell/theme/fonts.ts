import {face} from '#/platform/fonts'
import {ownTextScale} from '#/platform/text-scale'
import type {Language} from '#/shell/texts/Texts'

export type FontWeight = 'regular' | 'medium' | 'bold'

/** Every weight is a family of its own: phones find fonts by name alone. */
const families = {
  ar: {regular: 'Tajawal', medium: 'Tajawal-Medium', bold: 'Tajawal-Bold'},
  en: {regular: 'OpenSans', medium: 'OpenSans-Medium', bold: 'OpenSans-Bold'},
}

/** The Arabic face draws smaller letters than the Latin one at the same size, and sets them higher. */
const measures = {ar: {scale: 1.1, drop: 0.13}, en: {scale: 1, drop: 0}}

export const fontFamily = (language: Language, weight: FontWeight): string => families[language][weight]

/** A face at a size that looks the same in both languages. */
export const fontStyle = (language: Language, weight: FontWeight, size: number) => ({
  ...face(families[language][weight]),
  fontSize: size * measures[language].scale * ownTextScale,
})

/** How far text must be moved down to stand in the middle of its line. */
export const fontDrop = (language: Language, size: number): number =>
  Math.round(size * measures[language].drop)
