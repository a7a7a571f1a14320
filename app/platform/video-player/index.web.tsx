import {useEffect, useRef} from 'react'
import type {VideoPlayerProps} from '#/platform/video-player/VideoPlayerProps'

export function VideoPlayer({source, onReady, onError}: VideoPlayerProps) {
  const video = useRef<HTMLVideoElement>(null)
  // React does not tell of events that come while the page is still being drawn.
  useEffect(() => {
    const {error, readyState} = video.current!
    if (error) onError()
    else if (readyState >= HTMLMediaElement.HAVE_CURRENT_DATA) onReady()
  }, [])
  return (
    // biome-ignore lint/a11y/useMediaCaption: what people film at school has no captions
    <video
      ref={video}
      src={source}
      controls
      autoPlay
      playsInline
      onLoadedData={onReady}
      onError={onError}
      style={{flex: '1 1 0', minHeight: 0, width: '100%', objectFit: 'contain'}}
    />
  )
}
