import {useEffect} from 'react'
import {connectivity} from '#/platform/connectivity'
import {DownloadCancelledException} from '#/school/files/downloadFailures'
import {isPhoto} from '#/school/files/fileNames'
import {allowsAutoDownload, type DownloadRequest, LocalFileStore} from '#/school/files/LocalFileStore'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import {useHolderState} from '#/state/useHolder'
import {useLatest} from '#/state/useLatest'

/** Fetches a view's files ahead of time, when and as long as the user's settings allow it. */
export function useAutoSave(attachments: readonly DownloadRequest[], view: string): void {
  const store = service(LocalFileStore)
  const autoSaveAllowed = useHolderState(store, allowsAutoDownload)
  const fileIds = attachments.map(({fileId}) => fileId)
  const latest = useLatest(fileIds)
  useEffect(() => {
    if (!autoSaveAllowed) return
    // This may be mobile data: then photos alone come by themselves.
    const wanted = connectivity.isKindHidden
      ? attachments.filter(({mimeType}) => isPhoto(mimeType))
      : attachments
    for (const attachment of wanted) {
      store.download(attachment, 'auto').catch(error => {
        if (!(error instanceof DownloadCancelledException)) reportError(error, `${view}.autoSave`)
      })
    }
  }, [autoSaveAllowed, fileIds.join()])
  useEffect(() => {
    prepareViewers()
    return () => store.pauseAutomaticFor(latest.current)
  }, [store])
}

/** The pages that open the files must be here, too, when the network is not. */
function prepareViewers(): void {
  import('#/school/files/MediaViewerScreen').catch(() => {})
  import('#/school/files/PreviewVideoView').catch(() => {})
}
