import {type RefObject, useLayoutEffect} from 'react'
import type {TextInput} from 'react-native'

/** Safari does so since the end of 2025. */
const fitsByItself = () => CSS.supports('field-sizing', 'content')

/** Makes a field of several lines as high as its text, within the heights that its style allows. */
export function useFieldHeight(field: RefObject<TextInput | null>, text: string | undefined): void {
  useLayoutEffect(() => {
    if (text === undefined || fitsByItself()) return
    const area = field.current as unknown as HTMLTextAreaElement
    area.style.height = 'auto'
    area.style.height = `${area.scrollHeight + area.offsetHeight - area.clientHeight}px`
  }, [field, text])
}
