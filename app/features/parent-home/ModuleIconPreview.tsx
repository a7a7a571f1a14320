import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {TilePicture} from '#/components/TilePicture'
import {moduleIcons} from '#/features/parent-home/moduleIcons'
import {puzzlePieceIcon} from '#/icons/puzzlePieceIcon'
import {StoredFileImage} from '#/school/files/StoredFileImage'
import {useColors} from '#/shell/theme/useColors'

interface ModuleIconPreviewProps {
  size: number
  /** The school's own picture, which is shown instead of the icon. */
  fileId?: string | null | undefined
  iconKey?: string | null | undefined
  /** The icon without a picture and a known key. */
  fallbackKey?: string | undefined
}

/** The picture of one module of the parents' home. */
export function ModuleIconPreview({size, fileId, iconKey, fallbackKey = ''}: ModuleIconPreviewProps) {
  const colors = useColors()
  const [icon, color] = moduleIcons[iconKey ?? ''] ?? moduleIcons[fallbackKey] ?? []
  if (!fileId && icon && color) return <TilePicture icon={icon} color={colors[color]} size={size} />
  const placeholder = (
    <View style={{flex: 1, alignItems: 'center', justifyContent: 'center'}}>
      <Icon icon={puzzlePieceIcon} size={size * 0.6} color={colors.asText(colors.mutedText)} look="tile" />
    </View>
  )
  return (
    <StoredFileImage
      fileId={fileId}
      width={size}
      height={size}
      borderRadius={size * 0.3}
      placeholder={placeholder}
    />
  )
}
