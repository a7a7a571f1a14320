import {codegenNativeCommands, type HostInstance} from 'react-native'

interface Scrolling {
  scrollTo: (area: HostInstance, x: number, y: number, isAnimated: boolean) => void
}

const {scrollTo} = codegenNativeCommands<Scrolling>({supportedCommands: ['scrollTo']})

/** In points: so much around the field is seen as well. */
const margin = 16

/** Scrolls no further than it takes to show a field, or the beginning of a tall one. */
export function scrollToField(field: HostInstance | null): void {
  // A table that scrolls sideways may lie in a page that scrolls down.
  for (let area = field?.parentElement; field && area; area = area.parentElement) {
    if (area.tagName !== 'RN:ScrollView') continue
    const {top, bottom} = field.getBoundingClientRect()
    const seen = area.getBoundingClientRect()
    const way = Math.min(bottom + margin - seen.bottom, top - margin - seen.top)
    if (way <= 0) continue
    scrollTo(area as HostInstance, area.scrollLeft, area.scrollTop + way, true)
    return
  }
}
