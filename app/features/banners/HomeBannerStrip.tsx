import {BannerCarousel} from '#/features/banners/BannerCarousel'
import {activeBannerImageIds, BannersCubit} from '#/features/banners/BannersCubit'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The staff's banners on their home, which loads them again with `useHolder(BannersCubit).reload('banners')`. */
export function HomeBannerStrip() {
  const cubit = useHolder(BannersCubit)
  const banners = useHolderState(cubit, state => state.banners)
  useLoad(() => cubit.loadBanners(), [cubit])
  return <BannerCarousel fileIds={activeBannerImageIds(banners)} />
}
