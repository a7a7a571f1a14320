import {useEffect, useState} from 'react'
import {activeBannerImageIds, BannersCubit} from '#/features/banners/BannersCubit'
import {preferences} from '#/platform/preferences'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {useHolder, useHolderState} from '#/state/useHolder'

/**
 * The pictures of the staff's banners. Until the school has answered they are those of the last time: otherwise the
 * home would move down under a finger when they arrive.
 */
export function useHomeBanners(): readonly string[] {
  const cubit = useHolder(BannersCubit)
  const banners = useHolderState(cubit, state => state.banners)
  const isKnown = useHolderState(cubit, ({loads}) => loads.banners?.status === 'success')
  // The session may be in another school already while this home still stands.
  const [key] = useState(() => `home_banners.${service(SessionCubit).state.user?.school_id}`)
  const present = activeBannerImageIds(banners).join()
  useEffect(() => {
    if (isKnown) preferences.set(key, present).catch(() => {})
  }, [isKnown, key, present])
  const shown = isKnown || present ? present : (preferences.get(key) ?? '')
  return shown ? shown.split(',') : []
}
