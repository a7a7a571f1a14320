import {View} from 'react-native'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {Text} from '#/components/Text'
import {BannerCarousel} from '#/features/banners/BannerCarousel'
import {BannerRow} from '#/features/banners/BannerRow'
import {activeBannerImageIds, type BannersCubit} from '#/features/banners/BannersCubit'
import {imagesIcon} from '#/icons/imagesIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useHolderState, useLoad} from '#/state/useHolder'

/** The server takes no more for one audience. */
const mostBanners = 10

/** One audience's banners, hidden ones included, and their look on the home. */
export function BannersAudiencePage({banners, onAdd}: {banners: BannersCubit; onAdd: () => void}) {
  const {t} = useTexts()
  const {banners: all} = useHolderState(banners)
  useFeedback(banners)
  useLoad(() => banners.loadBanners({includeInactive: true}), [banners])
  return (
    <HolderList
      holder={banners}
      part="banners"
      rowHeight={120}
      header={<Preview banners={banners} />}
      empty={{
        icon: imagesIcon,
        message: t('banners.empty'),
        detail: t('banners.addHint'),
        actionLabel: t('banners.add'),
        onAction: onAdd,
      }}
      nameOf={banner => t('banners.name', {n: all.indexOf(banner) + 1})}
      row={(banner, handle) => <BannerRow banner={banner} banners={banners} handle={handle} />}
      onMove={(from, to) => banners.reorder(from, to)}
    />
  )
}

function Preview({banners}: {banners: BannersCubit}) {
  const {t} = useTexts()
  const all = useHolderState(banners, state => state.banners)
  const shown = activeBannerImageIds(all)
  return (
    <View style={stacked.medium}>
      {shown.length > 0 ? (
        <>
          <Text role="heading" variant="subtitle" weight="bold">
            {t('banners.preview')}
          </Text>
          <View style={{maxWidth: 480}}>
            <BannerCarousel fileIds={shown} />
          </View>
        </>
      ) : null}
      <Text variant="label" tone="muted">
        {t('banners.countOfMax', {count: all.length, max: mostBanners})}
      </Text>
    </View>
  )
}
