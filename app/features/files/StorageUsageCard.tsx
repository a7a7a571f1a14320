import {View} from 'react-native'
import {Button} from '#/components/Button'
import {formatByteSize} from '#/components/format/formatByteSize'
import {IconTile} from '#/components/IconTile'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {hardDrivesIcon} from '#/icons/hardDrivesIcon'
import {useTexts} from '#/shell/texts/useTexts'

interface StorageUsageCardProps {
  count: number
  totalBytes: number
  onDeleteAll: () => void
}

export function StorageUsageCard({count, totalBytes, onDeleteAll}: StorageUsageCardProps) {
  const {t} = useTexts()
  return (
    <SurfaceCard
      padding={12}
      trailing={<Button look="plain" isDestructive label={t('dl.deleteAll')} onPress={onDeleteAll} />}
    >
      <View style={{flexDirection: 'row', alignItems: 'center', gap: 12}}>
        <IconTile icon={hardDrivesIcon} />
        <View style={{flex: 1}}>
          <Text variant="caption" tone="muted">
            {t('dl.usage.title')}
          </Text>
          <Text weight="medium">{`${t('dl.usage.count', {count})} · ${formatByteSize(totalBytes)}`}</Text>
        </View>
      </View>
    </SurfaceCard>
  )
}
