import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {isolatedText} from '#/components/format/isolatedText'
import {InfoHintRow} from '#/components/InfoHintRow'
import {Text} from '#/components/Text'
import {SettingsCard} from '#/features/school-settings/SettingsCard'
import type {SettingsFormProps} from '#/features/school-settings/SettingsFormProps'
import {highDefinitionIcon} from '#/icons/highDefinitionIcon'
import {photoPresets, videoPresets} from '#/school/files/mediaQualities'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'

const {longerSide, shorterSide} = photoPresets.HIGH.shrink!

/** The size in which the school's photos and videos are sent. */
export function UploadQualityCard({settings, change, canEdit}: SettingsFormProps) {
  const {t} = useTexts()
  return (
    <SettingsCard icon={highDefinitionIcon} title={t('school.uploadQuality.title')}>
      <Qualities
        title={t('media.quality.photos')}
        options={[
          ['HIGH', isolatedText(`${longerSide}×${shorterSide}`)],
          ['ORIGINAL', t(photoPresets.ORIGINAL.label)],
        ]}
        value={settings.photo_high_quality}
        onChange={quality => change({photo_high_quality: quality})}
        isDisabled={!canEdit}
      />
      <Qualities
        title={t('media.quality.videos')}
        options={[
          ['MEDIUM_720P', videoPresets.MEDIUM_720P.label],
          ['HIGH_1080P', videoPresets.HIGH_1080P.label],
        ]}
        value={settings.video_high_quality}
        onChange={quality => change({video_high_quality: quality})}
        isDisabled={!canEdit}
      />
      <Text variant="caption" tone="muted">
        {t('school.uploadQuality.videoStaffOnly')}
      </Text>
      <InfoHintRow text={t('school.uploadQuality.hint')} />
    </SettingsCard>
  )
}

interface QualitiesProps<Quality> {
  title: string
  options: readonly (readonly [Quality, label: string])[]
  value: unknown
  onChange: (quality: Quality) => void
  isDisabled: boolean
}

function Qualities<Quality extends string>({
  title,
  options,
  value,
  onChange,
  isDisabled,
}: QualitiesProps<Quality>) {
  return (
    <View style={stacked.small}>
      <Text weight="medium">{title}</Text>
      <View style={wrapped.small}>
        {options.map(([quality, label]) => (
          <FilterPill
            key={quality}
            label={label}
            isSelected={quality === value}
            isDisabled={isDisabled}
            onPress={() => onChange(quality)}
          />
        ))}
      </View>
    </View>
  )
}
