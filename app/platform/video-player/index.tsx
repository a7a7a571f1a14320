import {useEventListener} from 'expo'
import {useVideoPlayer, VideoView} from 'expo-video'
import {useEffect} from 'react'
import type {VideoPlayerProps} from '#/platform/video-player/VideoPlayerProps'

/** Plays a video with the device's own controls. */
export function VideoPlayer({source, onReady, onError}: VideoPlayerProps) {
  const player = useVideoPlayer(source, created => created.play())
  const tell = (status: typeof player.status) => {
    if (status === 'readyToPlay') onReady()
    if (status === 'error') onError()
  }
  useEventListener(player, 'statusChange', ({status}) => tell(status))
  // The video may have been ready before the page was drawn.
  useEffect(() => tell(player.status), [player])
  return <VideoView player={player} contentFit="contain" style={{flex: 1}} />
}
