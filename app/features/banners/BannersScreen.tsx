import {useState} from 'react'
import {Button} from '#/components/Button'
import {PageHead} from '#/components/PageHead'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {BannersAudiencePage} from '#/features/banners/BannersAudiencePage'
import {BannersCubit} from '#/features/banners/BannersCubit'
import {cameraPlusIcon} from '#/icons/cameraPlusIcon'
import {identificationCardIcon} from '#/icons/identificationCardIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {Pager} from '#/platform/pager'
import {PictureUploadCubit} from '#/school/files/PictureUploadCubit'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useOwnHolder} from '#/state/useHolder'

/** The banners on the parents' home, and beside them those on the staff's. */
export function BannersScreen() {
  const {t, direction} = useTexts()
  const [shown, setShown] = useState(0)
  const forParents = useOwnHolder(() => new BannersCubit('PARENT'))
  const forStaff = useOwnHolder(() => new BannersCubit('STAFF'))
  const audiences = [forParents, forStaff]
  const upload = useHolder(PictureUploadCubit)
  const {isUploading} = useHolderState(upload)
  const add = async () => {
    const picture = await upload.pickAndUpload()
    if (picture) audiences[shown]!.create(picture)
  }
  return (
    <Screen
      title={t('banners.title')}
      action={
        <Button
          icon={cameraPlusIcon}
          label={t(isUploading ? 'banners.uploading' : 'banners.add')}
          isBusy={isUploading}
          onPress={add}
        />
      }
    >
      <PageHead>
        <SegmentedChoice
          keepSegmented
          label={t('banners.title')}
          options={[
            {value: 0, label: t('banners.audienceParent'), icon: usersThreeIcon},
            {value: 1, label: t('banners.audienceStaff'), icon: identificationCardIcon},
          ]}
          value={shown}
          onChange={setShown}
        />
      </PageHead>
      <Pager
        label={t(shown === 0 ? 'banners.audienceParent' : 'banners.audienceStaff')}
        index={shown}
        onChange={setShown}
        direction={direction}
        pages={audiences.map(banners => (
          <BannersAudiencePage key={banners.audience} banners={banners} onAdd={add} />
        ))}
      />
    </Screen>
  )
}
