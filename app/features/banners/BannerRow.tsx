import type {ReactNode} from 'react'
import {View} from 'react-native'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {Icon} from '#/components/Icon'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {useRowName} from '#/components/rowName'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {bannerShape} from '#/features/banners/BannerCarousel'
import type {BannersCubit} from '#/features/banners/BannersCubit'
import type {HomeBanner} from '#/features/banners/BannersRepository'
import {eyeIcon} from '#/icons/eyeIcon'
import {eyeSlashIcon} from '#/icons/eyeSlashIcon'
import {imageBrokenIcon} from '#/icons/imageBrokenIcon'
import {imageIcon} from '#/icons/imageIcon'
import {trashIcon} from '#/icons/trashIcon'
import {PictureUploadCubit} from '#/school/files/PictureUploadCubit'
import {StoredFileImage} from '#/school/files/StoredFileImage'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

interface BannerRowProps {
  banner: HomeBanner
  banners: BannersCubit
  handle: ReactNode
}

export function BannerRow({banner, banners, handle}: BannerRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const upload = useHolder(PictureUploadCubit)
  const name = useRowName()
  const isActive = banner.is_active
  const replaceImage = async () => {
    const picture = await upload.pickAndUpload()
    if (picture) banners.replaceImage(banner, picture)
  }
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: name,
      message: t('banners.deleteConfirm'),
      confirmLabel: t('Delete'),
    })
    if (isSure) banners.delete(banner)
  }
  return (
    <SurfaceCard padding={space.small} style={{flexDirection: 'row', alignItems: 'center'}}>
      <View
        style={{
          flex: 1,
          maxWidth: 320,
          aspectRatio: bannerShape,
          borderRadius: corners.small,
          overflow: 'hidden',
        }}
      >
        <View style={{flex: 1, opacity: isActive ? 1 : 0.55, backgroundColor: colors.mutedSurface}}>
          <StoredFileImage
            fileId={banner.image_file_id}
            width="100%"
            height="100%"
            fallback={
              <View style={{flex: 1, alignItems: 'center', justifyContent: 'center'}}>
                <Icon icon={imageBrokenIcon} size={32} color={colors.asText(colors.mutedText)} look="tile" />
              </View>
            }
          />
        </View>
      </View>
      {isActive ? null : (
        <View style={{paddingStart: space.small}}>
          <StatusChip
            isDense
            icon={eyeSlashIcon}
            label={t('banners.inactivePill')}
            color={colors.mutedText}
          />
        </View>
      )}
      <View style={{marginStart: 'auto'}} />
      <MoreOptionsButton
        items={[
          {icon: imageIcon, label: t('banners.replaceImage'), onPress: replaceImage},
          {
            icon: isActive ? eyeSlashIcon : eyeIcon,
            label: t(isActive ? 'banners.deactivate' : 'banners.activate'),
            onPress: () => banners.setActive(banner, !isActive),
          },
          {icon: trashIcon, label: t('Delete'), onPress: remove, isDestructive: true},
        ]}
      />
      {handle}
    </SurfaceCard>
  )
}
