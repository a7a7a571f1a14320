import {loadAsync} from 'expo-font'

/** Makes the families of both languages known by name: each weight is one of its own. */
export const loadFonts = (): Promise<void> =>
  loadAsync({
    Tajawal: require('@expo-google-fonts/tajawal/400Regular/Tajawal_400Regular.ttf'),
    'Tajawal-Medium': require('@expo-google-fonts/tajawal/500Medium/Tajawal_500Medium.ttf'),
    'Tajawal-Bold': require('@expo-google-fonts/tajawal/700Bold/Tajawal_700Bold.ttf'),
    OpenSans: require('@expo-google-fonts/open-sans/400Regular/OpenSans_400Regular.ttf'),
    'OpenSans-Medium': require('@expo-google-fonts/open-sans/600SemiBold/OpenSans_600SemiBold.ttf'),
    'OpenSans-Bold': require('@expo-google-fonts/open-sans/700Bold/OpenSans_700Bold.ttf'),
  })
