import {useRef} from 'react'
import type {MapPointQuestion} from '#/components/map/MapPointPicker'
import {pickMapPoint} from '#/components/map/pickMapPoint'
import type {MapPoint} from '#/platform/map/MapPoint'

/**
 * Lets somebody choose a point, and saves it. Where that fails, the map opens at that point the next time, unless there
 * is a newer one to start from.
 */
export function useMapPointChoice(save: (point: MapPoint) => Promise<unknown>) {
  const unsaved = useRef<{readonly chosen: MapPoint; readonly start: MapPoint | undefined}>(undefined)
  return async (question: MapPointQuestion): Promise<void> => {
    const {startPoint: start} = question
    const before = unsaved.current
    const isNewer =
      before?.start?.latitude !== start?.latitude || before?.start?.longitude !== start?.longitude
    const startPoint = isNewer ? start : (before?.chosen ?? start)
    const chosen = await pickMapPoint({...question, startPoint})
    if (!chosen) return
    unsaved.current = {chosen, start}
    await save(chosen).then(
      () => {
        unsaved.current = undefined
      },
      // The failure has been told.
      () => {},
    )
  }
}
