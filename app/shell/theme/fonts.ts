import {loadAsync} from 'expo-font'
import type {Language} from '#/shell/texts/Texts'

export type FontWeight = 'regular' | 'medium' | 'bold'

const faces = {
  ar: {
    regular: ['Tajawal', require('@expo-google-fonts/tajawal/400Regular/Tajawal_400Regular.ttf')],
    medium: ['Tajawal-Medium', require('@expo-google-fonts/tajawal/500Medium/Tajawal_500Medium.ttf')],
    bold: ['Tajawal-Bold', require('@expo-google-fonts/tajawal/700Bold/Tajawal_700Bold.ttf')],
  },
  en: {
    regular: ['OpenSans', require('@expo-google-fonts/open-sans/400Regular/OpenSans_400Regular.ttf')],
    medium: ['OpenSans-Medium', require('@expo-google-fonts/open-sans/600SemiBold/OpenSans_600SemiBold.ttf')],
    bold: ['OpenSans-Bold', require('@expo-google-fonts/open-sans/700Bold/OpenSans_700Bold.ttf')],
  },
} as const

/** The Arabic face draws smaller letters than the Latin one at the same size, and sets them higher. */
const measures = {ar: {scale: 1.1, drop: 0.13}, en: {scale: 1, drop: 0}}

/** A face at a size that looks the same in both languages. */
export const fontStyle = (language: Language, weight: FontWeight, size: number) => ({
  // Every weight is a family of its own: phones find fonts by name alone.
  fontFamily: faces[language][weight][0],
  fontSize: size * measures[language].scale,
})

/** How far text must be moved down to stand in the middle of its line. */
export const fontDrop = (language: Language, size: number): number =>
  Math.round(size * measures[language].drop)

export async function loadFonts(language: Language): Promise<void> {
  await loadAsync(Object.fromEntries(Object.values(faces[language]).map(([name, file]) => [name, file])))
}
