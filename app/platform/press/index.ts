import type {ViewProps} from 'react-native'
import {beginPress} from '#/platform/press/press'

let release = () => {}
// After the button's own handler, which runs in the same moment.
const releaseSoon = () => void setTimeout(release)

/** Listeners for the view around the whole program, by which `untilReleased` knows of a press. */
export const pressListeners: ViewProps = {
  onTouchStart: () => {
    release = beginPress()
  },
  onTouchEnd: releaseSoon,
  onTouchCancel: releaseSoon,
}
