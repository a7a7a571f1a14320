import type {
  BackgroundDownload,
  BackgroundDownloads,
  DownloadListener,
} from '#/platform/background-downloads/BackgroundDownloads'
import type {MemoryFolder} from '#/platform/file-folder/MemoryFolder'

interface Task {
  readonly download: BackgroundDownload
  readonly isRunning: boolean
  readonly onProgress: DownloadListener
  readonly onEnd: (error?: Error) => void
}

/** For tests: a system that fetches files, and goes on when the program has ended. */
export class ScriptedDownloads implements BackgroundDownloads {
  /** All downloads that it was ever asked for. */
  readonly asked: BackgroundDownload[] = []
  readonly #tasks = new Map<string, Task>()

  constructor(private readonly folder: MemoryFolder) {}

  /** The ids of the downloads that are running. */
  get running(): readonly string[] {
    return [...this.#tasks].flatMap(([id, {isRunning}]) => (isRunning ? id : []))
  }

  async receive(id: string, text: string, total: number): Promise<void> {
    const {download, onProgress} = this.#tasks.get(id)!
    const writer = await this.folder.append(download.target.replace('memory:', ''))
    await writer.write(new TextEncoder().encode(text))
    await writer.close()
    onProgress(text.length, total)
  }

  end(id: string, error?: string): void {
    const task = this.#tasks.get(id)!
    this.#tasks.set(id, {...task, isRunning: false})
    task.onEnd(error ? new Error(error) : undefined)
  }

  /** The program is gone: it hears of nothing that follows. */
  closeProgram(): void {
    for (const [id, task] of this.#tasks) this.#tasks.set(id, {...task, onProgress() {}, onEnd() {}})
  }

  async fetch(download: BackgroundDownload, onProgress: DownloadListener): Promise<void> {
    this.asked.push(download)
    await this.#follow({download, onProgress, isRunning: true, onEnd() {}})
  }

  async rejoin({id, needsWifi}: Pick<BackgroundDownload, 'id' | 'needsWifi'>, onProgress: DownloadListener) {
    const task = this.#tasks.get(id)
    if (!task || (task.download.needsWifi && !needsWifi)) return false
    if (task.isRunning) await this.#follow({...task, onProgress})
    else {
      const {size} = (await this.folder.find(task.download.target.replace('memory:', '')))!
      onProgress(size, size)
    }
    return true
  }

  async release({id}: Pick<BackgroundDownload, 'id'>): Promise<void> {
    this.#tasks.delete(id)
  }

  #follow(task: Task): Promise<void> {
    return new Promise((resolve, reject) => {
      const onEnd = (error?: Error) => (error ? reject(error) : resolve())
      this.#tasks.set(task.download.id, {...task, onEnd})
    })
  }
}
