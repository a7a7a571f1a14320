/*
 * Puts one of three overlays on an attachment's thumbnail, depending on what the file store holds
 * for its id: a progress ring that cancels, a check mark, or a download button. The component
 * keeps no state of its own; cancelling goes straight to the store, while starting a download is
 * left to the caller. Changes in the store then lead to the next overlay.
 */
import {StyleSheet, View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {ProgressRing} from '#/components/ProgressRing'
import {useNameInRow} from '#/components/rowName'
import {checkIcon} from '#/icons/checkIcon'
import {downloadSimpleIcon} from '#/icons/downloadSimpleIcon'
import {xIcon} from '#/icons/xIcon'
import {namedView} from '#/platform/spoken'
import {AttachmentThumbnail} from '#/school/files/AttachmentThumbnail'
import {type DownloadRequest, LocalFileStore} from '#/school/files/LocalFileStore'
import type {DownloadProgress} from '#/school/files/ResumableTransfer'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, faded} from '#/shell/theme/measures'
import {useHolderState} from '#/state/useHolder'

interface StoredAttachmentThumbnailProps {
  attachment: DownloadRequest
  isCompact?: boolean
  onPress: () => void
  onDownload: () => void
}

/** An attachment that tells whether it lies on this device, and lets the user fetch it or stop that. */
export function StoredAttachmentThumbnail({onDownload, ...thumbnail}: StoredAttachmentThumbnailProps) {
  const {t} = useTexts()
  const store = service(LocalFileStore)
  const {fileId} = thumbnail.attachment
  // Asked for on every render, even when no download button is shown, because hooks may not be
  // called conditionally.
  const downloadName = useNameInRow(t('dl.download'))
  const file = useHolderState(store, state => state.files.get(fileId)?.file)
  const progress = useHolderState(store, state => state.downloads.get(fileId))
  // A running download goes first, so it can be cancelled even if a file is already there.
  const overlay = progress ? (
    <DownloadCancelButton progress={progress} onPress={() => store.cancel(fileId)} />
  ) : file ? (
    // Taps go through the badge to the attachment.
    <View style={[corner, {pointerEvents: 'none'}]}>
      <AttachmentStatusBadge icon={checkIcon} />
    </View>
  ) : (
    <Pressable label={downloadName} onPress={onDownload} style={corner}>
      <AttachmentStatusBadge icon={downloadSimpleIcon} />
    </Pressable>
  )
  return <AttachmentThumbnail {...thumbnail} file={file} overlay={overlay} />
}

interface DownloadCancelButtonProps {
  progress: DownloadProgress
  onPress: () => void
}

/** How far a download has come; a tap ends it. */
function DownloadCancelButton({progress: {phase, received, total}, onPress}: DownloadCancelButtonProps) {
  const {t} = useTexts()
  // 300 of 1200 bytes give 0.25, announced as 25. An unknown or zero total gives undefined, so no
  // value is announced, and more bytes than expected still count as 1.
  const share = total ? Math.min(received / total, 1) : undefined
  // In these phases no bytes are coming. The ring is faded and gets a definite share, 0 if none is
  // known, whereas an active download passes an unknown share on as undefined.
  const isWaiting = phase === 'queued' || phase === 'waitingForNetwork' || phase === 'retrying'
  const progressName = useNameInRow(t('dl.notif.running'))
  return (
    <View style={corner}>
      <View
        {...namedView}
        role="progressbar"
        aria-label={progressName}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={share && Math.floor(share * 100)}
        style={StyleSheet.absoluteFill}
      />
      <Pressable label={useNameInRow(t('dl.cancel'))} onPress={onPress} style={corner}>
        <View style={[disc, isWaiting && {opacity: faded}]}>
          <ProgressRing share={isWaiting ? (share ?? 0) : share} size={26} color="#FFFFFF">
            <Icon icon={xIcon} size={12} color="#FFFFFF" />
          </ProgressRing>
        </View>
      </Pressable>
    </View>
  )
}

const AttachmentStatusBadge = ({icon}: {icon: IconShape}) => (
  <View style={disc}>
    <Icon icon={icon} size={16} color="#FFFFFF" />
  </View>
)

/** The badge is small, the place to tap is not. */
const corner = {
  position: 'absolute',
  top: 0,
  end: 0,
  width: 44,
  height: 44,
  alignItems: 'center',
  justifyContent: 'center',
} as const

/**
 * At 28 across in a corner of 44, it leaves 8 on each side that can be tapped but shows nothing.
 */
const disc = {
  width: 28,
  height: 28,
  borderRadius: corners.round,
  alignItems: 'center',
  justifyContent: 'center',
  backgroundColor: '#000000A6',
} as const
