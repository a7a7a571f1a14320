import {useEffect, useRef} from 'react'
import {StyleSheet, View} from 'react-native'
import {openMenu} from '#/components/floating/openMenu'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {cameraIcon} from '#/icons/cameraIcon'
import {trashIcon} from '#/icons/trashIcon'
import {Picture} from '#/platform/picture'
import {PictureUploadCubit} from '#/school/files/PictureUploadCubit'
import {UserAvatar} from '#/school/files/UserAvatar'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState, useOwnHolder, usePage} from '#/state/useHolder'

interface ProfilePhotoFieldProps {
  photoFileId: string | undefined
  /** The photo that the school has. */
  storedFileId: string | undefined
  /** Called with the new photo's id once it has been sent, and with the stored one's when that is taken back. */
  onPhotoChanged: (fileId: string | undefined) => void
  /** A photo that was chosen when the phone ended the program belongs to this person. */
  takesLostPhoto: boolean
  /** The form is not saved during the upload. */
  onUploadingChanged: (isUploading: boolean) => void
  displayName: string
  /** Stands under the photo. */
  caption: string
}

const side = 96

/** The photo at the top of a person's form. A new one is sent as soon as it is picked. */
export function ProfilePhotoField({
  photoFileId,
  storedFileId,
  onPhotoChanged,
  takesLostPhoto,
  onUploadingChanged,
  displayName,
  caption,
}: ProfilePhotoFieldProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const place = useRef<View>(null)
  const upload = useOwnHolder(() => new PictureUploadCubit())
  const {isUploading, picked} = useHolderState(upload)

  useEffect(() => onUploadingChanged(isUploading), [isUploading])

  const take = async (sending: Promise<string | undefined>) => {
    const fileId = await sending
    if (fileId && !upload.isClosed) onPhotoChanged(fileId)
  }
  const change = () => take(upload.pickAndUpload())
  useEffect(() => {
    if (takesLostPhoto) take(upload.uploadLost())
  }, [])
  const remove = () => {
    upload.forget()
    onPhotoChanged(photoFileId === storedFileId ? undefined : storedFileId)
  }
  const choose = () =>
    openMenu(
      page,
      place,
      [
        {icon: cameraIcon, label: t('student.photo.change'), onPress: change},
        {icon: trashIcon, label: t('student.photo.remove'), onPress: remove, isDestructive: true},
      ],
      caption,
    )
  return (
    <View style={{alignItems: 'center', gap: space.small}}>
      <View ref={place}>
        <Pressable
          label={`${caption}: ${t('student.photo.change')}`}
          disabled={isUploading}
          onPress={picked || photoFileId ? choose : change}
          style={{width: side, height: side, borderRadius: side / 2}}
        >
          {picked ? (
            <Picture source={picked.uri} style={[StyleSheet.absoluteFill, {borderRadius: side / 2}]} />
          ) : (
            <UserAvatar fileId={photoFileId} name={displayName} radius={side / 2} />
          )}
          {isUploading ? (
            <View
              style={[
                StyleSheet.absoluteFill,
                {alignItems: 'center', justifyContent: 'center', borderRadius: side / 2},
                {backgroundColor: '#00000061'},
              ]}
            >
              <Spinner size={24} color={colors.onFill} />
            </View>
          ) : null}
          <View
            style={{
              position: 'absolute',
              bottom: 0,
              end: 0,
              width: 32,
              height: 32,
              borderRadius: corners.large,
              borderWidth: 2,
              alignItems: 'center',
              justifyContent: 'center',
              borderColor: colors.page,
              backgroundColor: colors.asFill(colors.brand),
            }}
          >
            <Icon icon={cameraIcon} look="fill" size={16} color={colors.onFill} />
          </View>
        </Pressable>
      </View>
      <Text variant="caption" tone="muted" align="center">
        {caption}
      </Text>
    </View>
  )
}
