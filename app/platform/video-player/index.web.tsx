import type {VideoPlayerProps} from '#/platform/video-player/VideoPlayerProps'

export function VideoPlayer({source, onReady, onError}: VideoPlayerProps) {
  return (
    // biome-ignore lint/a11y/useMediaCaption: what people film at school has no captions
    <video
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
