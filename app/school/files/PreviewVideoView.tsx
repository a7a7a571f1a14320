/*
 * Plays one saved video over the whole screen, under the same bar that photos have. The player's
 * callbacks move a single status, which decides whether the player, a spinner or a failure icon is
 * seen.
 */
import {useState} from 'react'
import {StyleSheet, View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Spinner} from '#/components/Spinner'
import {videoCameraSlashIcon} from '#/icons/videoCameraSlashIcon'
import {VideoPlayer} from '#/platform/video-player'
import type {SavedAttachment} from '#/school/files/localFileIndex'
import {MediaTopBar} from '#/school/files/MediaTopBar'
import {SaveToGalleryButton} from '#/school/files/SaveToGalleryButton'
import type {ScreenProps} from '#/shell/router/Route'

export interface PlayedVideo {
  readonly video: SavedAttachment
  readonly title?: string | undefined
}

export function PreviewVideoView({extra: {video, title}}: ScreenProps<PlayedVideo>) {
  // Nothing leads from 'failed' back to another status, so a new try needs the screen to be opened
  // again. An error after 'ready' also ends here and replaces the player with the icon.
  const [status, setStatus] = useState<'loading' | 'ready' | 'failed'>('loading')
  // While loading, the player is already mounted beneath the spinner, because only its callbacks
  // can end that status.
  return (
    <View style={{flex: 1, backgroundColor: '#000000'}}>
      <MediaTopBar title={title} action={<SaveToGalleryButton attachment={video} />} />
      <View role="main" style={{flex: 1}}>
        {status === 'failed' ? null : (
          <VideoPlayer
            source={video.file.uri}
            onReady={() => setStatus('ready')}
            onError={() => setStatus('failed')}
          />
        )}
        {status === 'ready' ? null : (
          <View style={[StyleSheet.absoluteFill, {alignItems: 'center', justifyContent: 'center'}]}>
            {status === 'loading' ? (
              <Spinner color="#FFFFFF" />
            ) : (
              <Icon icon={videoCameraSlashIcon} size={64} color="#FFFFFF8A" />
            )}
          </View>
        )}
      </View>
    </View>
  )
}
