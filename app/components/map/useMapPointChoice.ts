import {useRef} from 'react'
import type {MapPointQuestion} from '#/components/map/MapPointPicker'
import {pickMapPoint} from '#/components/map/pickMapPoint'
import type {MapPoint} from '#/platform/map/MapPoint'

/** Lets somebody choose a point, which is then saved. Where that fails, the map opens at that point the next time. */
export function useMapPointChoice(save: (point: MapPoint) => Promise<unknown>) {
  const unsaved = useRef<MapPoint>(undefined)
  return async (question: MapPointQuestion): Promise<void> => {
    const startPoint = unsaved.current ?? question.startPoint
    const chosen = await pickMapPoint({...question, startPoint})
    if (!chosen) return
    unsaved.current = chosen
    await save(chosen).then(
      () => {
        unsaved.current = undefined
      },
      // It has been told.
      () => {},
    )
  }
}
