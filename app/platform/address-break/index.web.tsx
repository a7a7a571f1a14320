import type {ReactNode} from 'react'

/** A mark in the text itself would be copied with it. */
export function breakingAtSign(text: string): ReactNode {
  const [name, host] = text.split('@')
  return host === undefined ? text : [`${name}@`, <wbr key="break" />, host]
}
