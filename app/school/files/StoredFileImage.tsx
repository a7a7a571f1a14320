import {type ReactNode, useEffect, useState} from 'react'
import {StyleSheet, View, type ViewStyle} from 'react-native'
import {useRefreshWhenShownAgain} from '#/components/useRefreshWhenShownAgain'
import {useRetryOnNetwork} from '#/components/useRetryOnNetwork'
import {Picture} from '#/platform/picture'
import {FileUrlCache} from '#/school/files/FileUrlCache'
import {service} from '#/shell/service'

interface StoredFileImageProps extends Pick<ViewStyle, 'width' | 'height' | 'borderRadius'> {
  /** The picture's id on the server. */
  fileId: string | null | undefined
  /** The picture's name for a screen reader, which passes over pictures without one. */
  label?: string
  /** Stands in the picture's place while it loads. */
  placeholder?: ReactNode
  /** Stands there when the picture cannot be loaded; the placeholder unless given. */
  fallback?: ReactNode
}

/**
 * A picture that the server keeps, cropped to fill its place. Taps go through it to a button around it: browsers drop a
 * tap when the element under the finger is replaced meanwhile, as a placeholder is by its picture.
 */
export function StoredFileImage({
  fileId,
  placeholder,
  fallback = placeholder,
  ...look
}: StoredFileImageProps) {
  const {label, ...frame} = look
  return (
    <View style={[frame, {overflow: 'hidden', pointerEvents: 'none'}]}>
      {fileId ? (
        <StoredPicture
          key={fileId}
          fileId={fileId}
          placeholder={placeholder}
          fallback={fallback}
          {...(label !== undefined && {label})}
        />
      ) : (
        fallback
      )}
    </View>
  )
}

type Stage = 'loading' | 'loadingAgain' | 'shown' | 'lost'

function StoredPicture({
  fileId,
  placeholder,
  fallback,
  label = '',
}: Pick<StoredFileImageProps, 'label' | 'placeholder' | 'fallback'> & {fileId: string}) {
  const [address, setAddress] = useState(() => service(FileUrlCache).cached(fileId))
  const [stage, setStage] = useState<Stage>('loading')
  const isLost = stage === 'lost'
  useEffect(() => {
    if (address || isLost) return
    let isCurrent = true
    service(FileUrlCache)
      .inflight(fileId)
      .then(
        found => isCurrent && setAddress(found),
        () => isCurrent && setStage('lost'),
      )
    return () => {
      isCurrent = false
    }
  }, [fileId, address, isLost])

  /** An address may have ended before its time: another one is tried, once. */
  const tryAgain = (failed: string) => {
    if (stage !== 'loading') return setStage('lost')
    service(FileUrlCache).invalidate(fileId, failed)
    setStage('loadingAgain')
    setAddress(service(FileUrlCache).cached(fileId))
  }

  const beginAnew = () => {
    setStage('loading')
    setAddress(service(FileUrlCache).cached(fileId))
  }

  if (isLost) return <LostPicture onHope={beginAnew}>{fallback}</LostPicture>
  return (
    <>
      {stage === 'shown' ? null : placeholder}
      {address ? (
        <Picture
          source={address}
          cacheKey={fileId}
          label={label}
          onLoad={() => setStage('shown')}
          onError={() => tryAgain(address)}
          style={StyleSheet.absoluteFill}
        />
      ) : null}
    </>
  )
}

/** Some pages are never left: a lost picture is tried again with the next network, or when they are seen again. */
function LostPicture({onHope, children}: {onHope: () => void; children: ReactNode}) {
  useRefreshWhenShownAgain(onHope)
  useRetryOnNetwork(onHope)
  return children
}
