import {hide, preventAutoHideAsync} from 'expo-splash-screen'

/** The picture that a phone shows from the tap on the icon on. Without `hold` it would go before there is a page. */
export const launchScreen = {
  hold: (): void => void preventAutoHideAsync().catch(() => {}),
  release: (): void => hide(),
}
