import type {ViewProps} from 'react-native'
import {beginPress} from '#/platform/press/press'

let release = () => {}

/** After a touch the click comes by itself, a moment later; after a drag there is none. */
const latestClick = 100

const listen = (type: string, listener: () => void) => addEventListener(type, listener, {capture: true})
listen('pointerdown', () => {
  release = beginPress()
})
listen('pointerup', () => setTimeout(release, latestClick))
listen('pointercancel', () => release())
listen('click', () => setTimeout(release))

/** A browser tells of every press by itself. */
export const pressListeners: ViewProps = {}
