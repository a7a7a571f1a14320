import {loadAsync} from 'expo-font'
import {Platform, type TextStyle} from 'react-native'

/** Loads the families of both languages: each weight is one of its own. */
export const loadFonts = (): Promise<void> =>
  loadAsync({
    Tajawal: require('@expo-google-fonts/tajawal/400Regular/Tajawal_400Regular.ttf'),
    'Tajawal-Medium': require('@expo-google-fonts/tajawal/500Medium/Tajawal_500Medium.ttf'),
    'Tajawal-Bold': require('@expo-google-fonts/tajawal/700Bold/Tajawal_700Bold.ttf'),
    OpenSans: require('@expo-google-fonts/open-sans/400Regular/OpenSans_400Regular.ttf'),
    'OpenSans-Medium': require('@expo-google-fonts/open-sans/600SemiBold/OpenSans_600SemiBold.ttf'),
    'OpenSans-Bold': require('@expo-google-fonts/open-sans/700Bold/OpenSans_700Bold.ttf'),
    ...(Platform.OS === 'ios' && {
      'OpenSans-Italic': require('@expo-google-fonts/open-sans/400Regular_Italic/OpenSans_400Regular_Italic.ttf'),
      'OpenSans-Bold-Italic': require('@expo-google-fonts/open-sans/700Bold_Italic/OpenSans_700Bold_Italic.ttf'),
    }),
  })

/** A family by its exact name: a phone knows no other to fall back on. */
export const face = (family: string) => ({fontFamily: family})

/** An iPhone slants no letters by itself, and Arabic has no slanted ones. */
export const slanted = (family: string): TextStyle => ({
  fontStyle: 'italic',
  ...(Platform.OS === 'ios' && family.startsWith('OpenSans') && {fontFamily: `${family}-Italic`}),
})
