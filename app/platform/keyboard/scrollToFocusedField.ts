import {codegenNativeCommands, type HostInstance, TextInput} from 'react-native'

interface Scrolling {
  scrollTo: (area: HostInstance, x: number, y: number, isAnimated: boolean) => void
}

const {scrollTo} = codegenNativeCommands<Scrolling>({supportedCommands: ['scrollTo']})

/** So much is seen around the field. */
const margin = 16

/** Scrolls no further than it takes to see the field that is typed into, or the beginning of a tall one. */
export function scrollToFocusedField(): void {
  const field = TextInput.State.currentlyFocusedInput()
  const area = field && scrollAreaAround(field)
  if (!area) return
  const {top, bottom} = field.getBoundingClientRect()
  const seen = area.getBoundingClientRect()
  const way = Math.min(bottom + margin - seen.bottom, top - margin - seen.top)
  if (way > 0) scrollTo(area, area.scrollLeft, area.scrollTop + way, true)
}

function scrollAreaAround(view: HostInstance): HostInstance | undefined {
  for (let around = view.parentElement; around; around = around.parentElement)
    if (around.tagName === 'RN:ScrollView') return around as HostInstance
  return undefined
}
