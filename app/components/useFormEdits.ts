import {useId, useState} from 'react'
import type {FormPlace} from '#/components/FormEntries'
import {saveOnce} from '#/components/saveOnce'
import {useFormEntries} from '#/components/useFormEntries'
import {useIsLeft} from '#/components/useIsLeft'
import {runInTurn} from '#/state/runSingleFlight'

/**
 * What the fields of a form tell it through `FormEdited`, what it keeps of them through `FormKept`, and how it is saved:
 * once for a double tap, and after what is still being saved of the same thing.
 */
export function useFormEdits(place: FormPlace, hasChanges = true) {
  const [isEdited, setIsEdited] = useState(false)
  const [isSaving, setIsSaving] = useState(false)
  const ownId = useId()
  const isLeft = useIsLeft()
  const [obstacles] = useState(() => new Set<() => void>())
  const entries = useFormEntries(place, {hasChanges, onBack: () => setIsEdited(true)})
  const note = () => setIsEdited(true)
  const save = async (saving: () => Promise<unknown>) => {
    if (isLeft()) return
    for (const leadThere of obstacles) return leadThere()
    const [tag, id] = place
    await saveOnce('form', ownId, async () => {
      setIsSaving(true)
      try {
        // An earlier change of the same thing may still be on its way, from a form that has been left. One new thing
        // does not wait for another.
        await entries.save(() => runInTurn(tag, id ?? ownId, saving))
      } finally {
        setIsSaving(false)
      }
    })
  }
  return {isEdited, isSaving, note, obstacles, save, entries}
}
