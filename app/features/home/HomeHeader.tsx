import {View} from 'react-native'
import {HomeBannerStrip} from '#/features/banners/HomeBannerStrip'
import {useHomeBanners} from '#/features/banners/useHomeBanners'
import {AnnouncementsAttentionCard} from '#/features/home/AnnouncementsAttentionCard'
import {HomeUserCard} from '#/features/home/HomeUserCard'
import {useHomeWidth} from '#/features/home/homeLayout'

/** Whose home it is, and what the school has to say. Where there is room the banners stand beside it, not above all else. */
export function HomeHeader({hasAnnouncements = true}: {hasAnnouncements?: boolean}) {
  const hasBanners = useHomeBanners().length > 0
  const isBeside = useHomeWidth() >= 600 && hasBanners
  const announcements = hasAnnouncements ? <AnnouncementsAttentionCard /> : null
  return (
    <View style={{flexDirection: isBeside ? 'row' : 'column', gap: isBeside ? 24 : 12}}>
      <View style={isBeside && {flex: 1, gap: 12}}>
        <HomeUserCard />
        {isBeside ? announcements : null}
      </View>
      <View style={isBeside ? {flex: 1} : !hasBanners && {display: 'none'}}>
        <HomeBannerStrip />
      </View>
      {isBeside ? null : announcements}
    </View>
  )
}
