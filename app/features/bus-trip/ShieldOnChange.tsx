import {useState} from 'react'
import {TapShield} from '#/components/floating/TapShield'

/** Last in a view: for a moment after its content has changed, a tap on it does nothing. */
export function ShieldOnChange({content}: {content: string}) {
  const [first] = useState(content)
  const [hasChanged, setHasChanged] = useState(false)
  if (content !== first && !hasChanged) setHasChanged(true)
  return hasChanged ? <TapShield key={content} /> : null
}
