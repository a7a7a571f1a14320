import type {ReactNode} from 'react'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {StoredFileImage} from '#/school/files/StoredFileImage'

interface UserAvatarProps {
  fileId: string | null | undefined
  name: string | null | undefined
  radius: number
  /** Stands there without a photo; the name's first letter unless given. */
  fallback?: ReactNode
}

/** A person's photo, or its placeholder. */
export function UserAvatar({fileId, name, radius, fallback}: UserAvatarProps) {
  const size = 2 * radius
  return (
    <StoredFileImage
      fileId={fileId}
      width={size}
      height={size}
      borderRadius={radius}
      placeholder={fallback ?? <InitialsAvatar name={name} radius={radius} />}
    />
  )
}
