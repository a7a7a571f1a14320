import {BackHandler, Linking} from 'react-native'
import type {AddressBar} from '#/platform/address-bar/AddressBar'

const locationOf = (link: string) => `/${link.replace(/^[^:]+:\/*/, '')}`

/** A phone shows no address: only links from outside arrive here. */
export const addressBar: AddressBar = {
  initial: '/',
  entry: undefined,
  show() {},
  move() {},
  listen(listener) {
    Linking.getInitialURL().then(
      link => link && listener(locationOf(link), undefined),
      () => {},
    )
    const subscription = Linking.addEventListener('url', ({url}) => listener(locationOf(url), undefined))
    return () => subscription.remove()
  },
  listenToBackButton(goBack) {
    const subscription = BackHandler.addEventListener('hardwareBackPress', goBack)
    return () => subscription.remove()
  },
}
