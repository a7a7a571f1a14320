import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {StoredFileImage} from '#/school/files/StoredFileImage'
import {withOpacity} from '#/shell/theme/contrast'
import {tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

export function SchoolLogo({fileId, size}: {fileId: string | null | undefined; size: number}) {
  const colors = useColors()
  const frame = {width: size, height: size, borderRadius: size / 2}
  return (
    <StoredFileImage
      fileId={fileId}
      {...frame}
      placeholder={
        <View
          style={{
            ...frame,
            alignItems: 'center',
            justifyContent: 'center',
            backgroundColor: withOpacity(colors.brand, tinted),
          }}
        >
          <Icon icon={graduationCapIcon} size={size * 0.55} color={colors.asText(colors.brand)} look="fill" />
        </View>
      }
    />
  )
}
