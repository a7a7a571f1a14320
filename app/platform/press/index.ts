import type {ViewProps} from 'react-native'
import {beginPress} from '#/platform/press/press'

let release = () => {}
// The button under the finger hears of it in the same moment.
const releaseSoon = () => void setTimeout(release)

/** For the view around the whole program: by them it knows when something is pressed. */
export const pressListeners: ViewProps = {
  onTouchStart: () => {
    release = beginPress()
  },
  onTouchEnd: releaseSoon,
  onTouchCancel: releaseSoon,
}
