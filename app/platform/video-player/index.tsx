import {useEventListener} from 'expo'
import {useVideoPlayer, VideoView} from 'expo-video'
import type {VideoPlayerProps} from '#/platform/video-player/VideoPlayerProps'

/** Plays a video with the device's own controls. */
export function VideoPlayer({source, onReady, onError}: VideoPlayerProps) {
  const player = useVideoPlayer(source, created => created.play())
  useEventListener(player, 'statusChange', ({status}) => {
    if (status === 'readyToPlay') onReady()
    if (status === 'error') onError()
  })
  return <VideoView player={player} contentFit="contain" style={{flex: 1}} />
}
