import {
  completeHandler,
  createDownloadTask,
  getExistingDownloadTasks,
  setConfig,
} from '@kesha-antonov/react-native-background-downloader'
import {File} from 'expo-file-system'
import type {
  BackgroundDownloads,
  DownloadListener,
  DownloadNotice,
} from '#/platform/background-downloads/BackgroundDownloads'

type Task = ReturnType<typeof createDownloadTask>

/** Downloads of one group share a notice. */
const sharedGroup = 'attachments-auto'

export const backgroundDownloads: BackgroundDownloads | undefined = {
  async fetch({id, address, headers, target, needsWifi, notice}, onProgress) {
    const {title, isShared} = notice
    setTexts(notice)
    const task = createDownloadTask({
      id,
      url: address,
      headers,
      destination: target,
      isAllowedOverMetered: !needsWifi,
      metadata: {
        needsWifi,
        ...(isShared ? {groupId: sharedGroup, groupName: title} : {notificationTitle: title}),
      },
    })
    const end = follow(task, onProgress)
    task.start()
    await end
  },

  async rejoin({id, needsWifi}, onProgress) {
    const task = (await getExistingDownloadTasks()).find(known => known.id === id)
    if (!task) return false
    if (task.state !== 'DOWNLOADING') {
      onProgress(task.bytesDownloaded, task.bytesTotal)
      return task.bytesTotal > 0 && task.bytesDownloaded === task.bytesTotal
    }
    if (task.metadata.needsWifi && !needsWifi) return false
    await follow(task, onProgress)
    return true
  },

  async release({id, target}) {
    const task = (await getExistingDownloadTasks()).find(known => known.id === id)
    if (!task) return
    // With the task the library deletes the file at its target, so the bytes are moved aside before.
    const aside = `${target}.aside`
    const hasFile = new File(target).exists
    if (hasFile) new File(target).moveSync(new File(aside), {overwrite: true})
    try {
      await task.stop()
    } finally {
      if (hasFile) new File(aside).moveSync(new File(target), {overwrite: true})
    }
  },
}

const follow = (task: Task, onProgress: DownloadListener) =>
  new Promise<void>((resolve, reject) => {
    task
      .progress(({bytesDownloaded, bytesTotal}) => onProgress(bytesDownloaded, bytesTotal))
      .done(({bytesDownloaded, bytesTotal}) => {
        onProgress(bytesDownloaded, bytesTotal)
        // iOS lets a program that it has woken for a download run only until this is called.
        void completeHandler(task.id)
        resolve()
      })
      .error(({error, errorCode}) => reject(new Error(`The system gave up: ${error} (${errorCode})`)))
  })

let texts = {}

/** The library has one text for all notices of a kind. */
function setTexts({text, isShared}: DownloadNotice): void {
  texts = {...texts, ...(isShared ? {groupText: text} : {downloadStarting: text, downloadProgress: text})}
  setConfig({
    progressInterval: 250,
    progressMinBytes: 64 * 1024,
    showNotificationsEnabled: true,
    notificationsGrouping: {enabled: true, mode: 'summaryOnly', texts},
  })
}
