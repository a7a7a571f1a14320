import {useRef, useState} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {doubleTap} from '#/components/floating/TapShield'

/** What the fields of a form tell it through `FormEdited`. */
export function useFormEdits() {
  const [isEdited, setIsEdited] = useState(false)
  const refusals = useRef(new Map<string, string>())
  /** Nobody has read it by the second tap of a double tap. */
  const toldAt = useRef(0)
  const note = (field: string, refusal?: string) => {
    setIsEdited(true)
    if (refusal) refusals.current.set(field, refusal)
    else refusals.current.delete(field)
  }
  /** Where a field has refused something, its user is told once more before what is left of it is saved. */
  const isCertain = () => {
    const [refused] = refusals.current
    refusals.current.clear()
    if (!refused) return Date.now() - toldAt.current > doubleTap
    toldAt.current = Date.now()
    showAppSnackbar(refused.join(': '), 'warning')
    return false
  }
  return {isEdited, note, isCertain}
}
