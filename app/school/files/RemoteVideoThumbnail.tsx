import {type ReactNode, useEffect, useState} from 'react'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {Picture} from '#/platform/picture'
import {VideoStillCache} from '#/school/files/VideoStillCache'
import {service} from '#/shell/service'
import {useHolderState} from '#/state/useHolder'

interface RemoteVideoThumbnailProps {
  fileId: string
  /** The video on this device. */
  video: LocalFile
  /** Stands there until there is a picture, and stays when none can be made. */
  placeholder: ReactNode
}

export function RemoteVideoThumbnail({fileId, video, placeholder}: RemoteVideoThumbnailProps) {
  const cache = service(VideoStillCache)
  const still = useHolderState(cache, ({stills}) => stills.get(fileId))
  const [isBroken, setIsBroken] = useState(false)
  useEffect(() => void cache.want(fileId, video), [cache, fileId, video])
  if (!still || isBroken) return placeholder
  return <Picture source={still.uri} onError={() => setIsBroken(true)} style={{flex: 1}} />
}
