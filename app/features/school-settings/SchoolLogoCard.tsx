import {StyleSheet, View} from 'react-native'
import {Button} from '#/components/Button'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Spinner} from '#/components/Spinner'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import type {SettingsFormProps} from '#/features/school-settings/SettingsFormProps'
import {cloudArrowUpIcon} from '#/icons/cloudArrowUpIcon'
import {imageIcon} from '#/icons/imageIcon'
import {trashIcon} from '#/icons/trashIcon'
import {PictureUploadCubit} from '#/school/files/PictureUploadCubit'
import {StoredFileImage} from '#/school/files/StoredFileImage'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

const side = 96

export function SchoolLogoCard({settings, change, canEdit}: SettingsFormProps) {
  const {t} = useTexts()
  const colors = useColors()
  const upload = useHolder(PictureUploadCubit)
  const {isUploading} = useHolderState(upload)
  const fileId = settings.logo_file_id
  const pickAndUploadLogo = async () => {
    const logo = await upload.pickAndUpload()
    if (logo) change({logo_file_id: logo})
  }
  return (
    <SurfaceCard style={beside.large}>
      <Pressable
        // The button beside the logo has the same name.
        aria-hidden
        tabIndex={-1}
        disabled={!canEdit || isUploading}
        onPress={pickAndUploadLogo}
        style={{
          width: side,
          height: side,
          borderRadius: corners.larger,
          overflow: 'hidden',
          backgroundColor: colors.mutedSurface,
        }}
      >
        <StoredFileImage
          fileId={fileId}
          label={t('school.logo')}
          width={side}
          height={side}
          placeholder={
            <View style={[StyleSheet.absoluteFill, {alignItems: 'center', justifyContent: 'center'}]}>
              <Icon icon={cloudArrowUpIcon} size={32} color={colors.asText(colors.mutedText)} look="tile" />
            </View>
          }
        />
        {isUploading ? (
          <View
            style={[
              StyleSheet.absoluteFill,
              {alignItems: 'center', justifyContent: 'center', backgroundColor: '#00000061'},
            ]}
          >
            <Spinner size={24} color={colors.onFill} />
          </View>
        ) : null}
      </Pressable>
      <View style={{flex: 1}}>
        <Text role="heading" variant="subtitle" weight="bold">
          {t('school.logo')}
        </Text>
        {canEdit ? (
          <View style={{flexDirection: 'row', flexWrap: 'wrap', columnGap: space.medium}}>
            <Button
              look="plain"
              isFlush
              icon={imageIcon}
              label={t('school.logo.change')}
              isDisabled={isUploading}
              onPress={pickAndUploadLogo}
            />
            {fileId ? (
              <Button
                look="plain"
                isFlush
                icon={trashIcon}
                isDestructive
                label={t('school.logo.remove')}
                isDisabled={isUploading}
                onPress={() => change({logo_file_id: null})}
              />
            ) : null}
          </View>
        ) : null}
      </View>
    </SurfaceCard>
  )
}
