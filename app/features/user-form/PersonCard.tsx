import {SurfaceCard} from '#/components/SurfaceCard'
import {NameFields} from '#/features/user-form/NameFields'
import {ProfilePhotoField} from '#/features/user-form/ProfilePhotoField'
import {useUserForm} from '#/features/user-form/useUserForm'
import {fullNameOf} from '#/session/fullNameOf'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

const captions: {readonly [type: string]: TextKey} = {STUDENT: 'student.photo', PARENT: 'parent.photo'}

interface PersonCardProps {
  takesLostPhoto: boolean
  onUploadingChanged: (isUploading: boolean) => void
}

/** The person's photo and names. */
export function PersonCard({takesLostPhoto, onUploadingChanged}: PersonCardProps) {
  const {t} = useTexts()
  const {form, change, storedPhotoId} = useUserForm()
  const {userType, avatar_file_id} = form
  return (
    <SurfaceCard padding={space.large} style={stacked.large}>
      <ProfilePhotoField
        photoFileId={avatar_file_id}
        storedFileId={storedPhotoId}
        onPhotoChanged={fileId => change({avatar_file_id: fileId})}
        takesLostPhoto={takesLostPhoto}
        onUploadingChanged={onUploadingChanged}
        displayName={fullNameOf(form)}
        caption={t(captions[userType ?? ''] ?? 'staff.photo')}
      />
      <NameFields />
    </SurfaceCard>
  )
}
