import {useRef, useState} from 'react'
import type {FormPlace} from '#/components/FormEntries'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {doubleTap} from '#/components/floating/TapShield'
import {useFormEntries} from '#/components/useFormEntries'

/** What the fields of a form tell it through `FormEdited`, and what it keeps of them through `FormKept`. */
export function useFormEdits(place: FormPlace, hasChanges = true) {
  const [isEdited, setIsEdited] = useState(false)
  const refusals = useRef(new Map<string, string>())
  /** Nobody has read it by the second tap of a double tap. */
  const toldAt = useRef(0)
  const entries = useFormEntries(place, {hasChanges, onBack: () => setIsEdited(true)})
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
  return {isEdited, note, isCertain, entries}
}
