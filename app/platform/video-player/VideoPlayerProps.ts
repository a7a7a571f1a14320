export interface VideoPlayerProps {
  /** A file of this device. */
  source: string
  onReady: () => void
  /** The device cannot play it. */
  onError: () => void
}
