import {useEffect, useState} from 'react'
import {activeBannerImageIds, BannersCubit} from '#/features/banners/BannersCubit'
import {preferences} from '#/platform/preferences'
import {SessionCubit} from '#/session/SessionCubit'
import {useIsShown} from '#/shell/router/shown'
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

type BannerPlace = 'sought' | 'open' | 'closed'

/**
 * Whether the banners have a place on the home. On a device that has not seen this school's home before it is `sought`:
 * the cards below wait a little for them. Once they have been shown without banners it is `closed` until the home is
 * opened again: else all cards would move away under a finger.
 */
export function useBannerPlace(): BannerPlace {
  const key = useKey()
  const isShown = useIsShown()
  const status = useHolderState(useHolder(BannersCubit), ({loads}) => loads.banners?.status)
  const [place, setPlace] = useState<BannerPlace>(() => {
    const last = preferences.get(key)
    return last === undefined ? 'sought' : last ? 'open' : 'closed'
  })
  const hasWaited = useHasWaited(place === 'sought', 2)
  if (place === 'sought' && status === 'success') setPlace('open')
  else if (place === 'sought' && (status === 'failure' || hasWaited)) setPlace('closed')
  else if (place === 'closed' && !isShown) setPlace('open')
  return place
}

/** The session may be in another school already while this home still stands. */
function useKey(): string {
  const [key] = useState(() => `home_banners.${service(SessionCubit).state.user?.school_id}`)
  return key
}
