import type {ReactNode} from 'react'

/** Broken by an element: a mark in the text itself would be copied with it. */
export function breakingAtSign(text: string): ReactNode {
  const end = text.indexOf('@') + 1
  return end === 0 ? text : [text.slice(0, end), <wbr key="break" />, text.slice(end)]
}
