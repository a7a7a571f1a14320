import {View} from 'react-native'
import {Button} from '#/components/Button'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {formatByteSize} from '#/components/format/formatByteSize'
import {IconTile} from '#/components/IconTile'
import {RowText} from '#/components/RowText'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {hardDrivesIcon} from '#/icons/hardDrivesIcon'
import {LocalFileStore} from '#/school/files/LocalFileStore'
import type {SavedAttachment} from '#/school/files/localFileIndex'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {usePage} from '#/state/useHolder'

/** The room that the kept files take, and the button that deletes them. */
export function StorageUsageCard({saved}: {saved: readonly SavedAttachment[]}) {
  const {t} = useTexts()
  const page = usePage()
  const totalBytes = saved.reduce((sum, {file}) => sum + file.size, 0)
  const deleteAll = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('dl.deleteAll'),
      message: t('dl.deleteAll.confirm'),
      confirmLabel: t('Delete'),
      isDestructive: true,
    })
    if (isSure) await service(LocalFileStore).deleteAll()
  }
  return (
    <SurfaceCard padding={space.medium}>
      <View style={beside.medium}>
        <IconTile icon={hardDrivesIcon} />
        <RowText end={<Button look="plain" isDestructive label={t('dl.deleteAll')} onPress={deleteAll} />}>
          <Text variant="caption" tone="muted">
            {t('dl.usage.title')}
          </Text>
          <Text weight="medium">
            {`${t('dl.usage.count', {count: saved.length})} · ${formatByteSize(totalBytes)}`}
          </Text>
        </RowText>
      </View>
    </SurfaceCard>
  )
}
