import type {HostInstance} from 'react-native'

export const partsOf = (view: HostInstance) => Array.from(view.children) as HostInstance[]

/** The first of these views, or of the views in them, that fits. */
export function firstView(
  views: readonly HostInstance[],
  fits: (view: HostInstance) => boolean,
): HostInstance | undefined {
  for (const view of views) {
    const found = fits(view) ? view : firstView(partsOf(view), fits)
    if (found) return found
  }
  return undefined
}
