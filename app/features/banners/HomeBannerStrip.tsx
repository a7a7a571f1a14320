import {BannerCarousel} from '#/features/banners/BannerCarousel'
import {BannersCubit} from '#/features/banners/BannersCubit'
import {useHomeBanners} from '#/features/banners/useHomeBanners'
import {useHolder, useLoad} from '#/state/useHolder'

/** The staff's banners on their home, which loads them again with `useHolder(BannersCubit).reload('banners')`. */
export function HomeBannerStrip() {
  const cubit = useHolder(BannersCubit)
  useLoad(() => cubit.loadBanners(), [cubit])
  return <BannerCarousel fileIds={useHomeBanners()} />
}
