import type {View} from 'react-native'

const hold = ({target, pointerId}: PointerEvent) => (target as Element).setPointerCapture(pointerId)

export function holdPointer(view: View | null): (() => void) | undefined {
  const element = view as unknown as HTMLElement | null
  element?.addEventListener('pointerdown', hold)
  return () => element?.removeEventListener('pointerdown', hold)
}
