import type {ReactNode} from 'react'
import {View} from 'react-native'
import {HomeBannerStrip} from '#/features/banners/HomeBannerStrip'
import {useBannerPlace, useHomeBanners} from '#/features/banners/useHomeBanners'
import {AnnouncementsAttentionCard} from '#/features/home/AnnouncementsAttentionCard'
import {HomeUserCard} from '#/features/home/HomeUserCard'
import {useHomeWidth} from '#/features/home/homeLayout'
import {Motion} from '#/platform/motion'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

interface HomeContentProps {
  hasAnnouncements?: boolean
  children: ReactNode
}

/**
 * The user's card and the school's banners, and below them the day's work. Where there is room the banners stand beside
 * it, not above all else.
 */
export function HomeContent({hasAnnouncements = true, children}: HomeContentProps) {
  const place = useBannerPlace()
  const hasBanners = useHomeBanners().length > 0 && place !== 'closed'
  const isBeside = useHomeWidth() >= 600 && hasBanners
  const announcements = hasAnnouncements ? <AnnouncementsAttentionCard /> : null
  return (
    <>
      <View style={{flexDirection: isBeside ? 'row' : 'column', gap: isBeside ? space.larger : space.medium}}>
        <View style={isBeside && {flex: 1, gap: space.medium}}>
          <HomeUserCard />
          {isBeside ? announcements : null}
        </View>
        <View style={isBeside ? {flex: 1} : !hasBanners && {display: 'none'}}>
          <HomeBannerStrip />
        </View>
      </View>
      {/* The content loads meanwhile, but cannot be touched before it has its place. */}
      <View style={{gap: space.medium, ...(place === 'sought' && {display: 'none'})}}>
        {isBeside ? null : announcements}
        <Motion shown enter={700} leave={0} style={stacked.medium}>
          {children}
        </Motion>
      </View>
    </>
  )
}
