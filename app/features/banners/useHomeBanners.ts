import {useEffect, useState} from 'react'
import {activeBannerImageIds, BannersCubit} from '#/features/banners/BannersCubit'
import {preferences} from '#/platform/preferences'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {useHasWaited} from '#/state/useHasWaited'
import {useHolder, useHolderState} from '#/state/useHolder'

/**
 * The pictures of the staff's banners. Until the school has answered they are those of the last time: otherwise the
 * home would move down under a finger when they arrive.
 */
export function useHomeBanners(): readonly string[] {
  const cubit = useHolder(BannersCubit)
  const banners = useHolderState(cubit, state => state.banners)
  const isKnown = useHolderState(cubit, ({loads}) => loads.banners?.status === 'success')
  const key = useKey()
  const present = activeBannerImageIds(banners).join()
  useEffect(() => {
    if (isKnown) preferences.set(key, present).catch(() => {})
  }, [isKnown, key, present])
  const shown = isKnown || present ? present : (preferences.get(key) ?? '')
  return shown ? shown.split(',') : []
}

/**
 * Whether what stands below the banners may be shown. A device that has not seen this school's home before does not
 * know how much room they take, and waits for them a little: else all would move away under a finger.
 */
export function useAreBannersPlaced(): boolean {
  const key = useKey()
  const status = useHolderState(useHolder(BannersCubit), ({loads}) => loads.banners?.status)
  const [arePlaced, setPlaced] = useState(() => preferences.get(key) !== undefined)
  const hasWaited = useHasWaited(!arePlaced, 2)
  if (!arePlaced && (status === 'success' || status === 'failure' || hasWaited)) setPlaced(true)
  return arePlaced
}

/** The session may be in another school already while this home still stands. */
function useKey(): string {
  const [key] = useState(() => `home_banners.${service(SessionCubit).state.user?.school_id}`)
  return key
}
