export interface VideoPlayerProps {
  /** A file of this device. */
  source: string
  onReady: () => void
  /** Called when the device cannot play the video. */
  onError: () => void
}
