import {DownloadCancelledException, DownloadPausedException} from '#/school/files/downloadFailures'

/** Whether the user asked for the file or the program fetches it ahead of time. */
export type DownloadPriority = 'user' | 'auto'

export interface DownloadTransfer<Result> {
  run(): Promise<Result>
  /** Makes `run` reject with a `DownloadPausedException`. */
  pause(): void
  /** Makes `run` reject with a `DownloadCancelledException`. */
  cancel(): void
  /** The user waits for it now. */
  hurry(): void
  /** The system fetches it, and waits by itself for the connection that it may use. */
  readonly isWithSystem: boolean
}

interface DownloadJob<Result> {
  readonly id: string
  readonly begin: (priority: DownloadPriority) => DownloadTransfer<Result>
  readonly outcome: Promise<Result>
  readonly resolve: (result: Result) => void
  readonly reject: (error: unknown) => void
  priority: DownloadPriority
  /** Undefined while the job waits. */
  transfer?: DownloadTransfer<Result> | undefined
  /** Why the job pauses: it gives way to a job of the user's, and then waits again, or nobody wants it any more. */
  pausesTo?: 'wait' | 'end' | undefined
}

interface DownloadQueueListener {
  /** The job is not running yet, or no more. */
  onWaiting(id: string): void
  /** Called before those who wait for the outcome hear of it. */
  onEnd(id: string, error?: unknown): void
}

const mostAtOnce = 2

/** Runs two downloads at a time. Files that the user asked for go first, and do not wait for the others. */
export class DownloadQueue<Result> {
  /** In the order in which they came. */
  readonly #jobs = new Map<string, DownloadJob<Result>>()

  constructor(private readonly listener: DownloadQueueListener) {}

  /** Each file is fetched once: a second call waits for the same outcome, and may hurry it. */
  add(id: string, priority: DownloadPriority, begin: DownloadJob<Result>['begin']): Promise<Result> {
    const known = this.#jobs.get(id)
    if (known) {
      if (known.pausesTo) known.pausesTo = 'wait'
      if (priority === 'user' && known.priority === 'auto') this.#promote(known)
      return known.outcome
    }
    let settle!: Pick<DownloadJob<Result>, 'resolve' | 'reject'>
    const outcome = new Promise<Result>((resolve, reject) => {
      settle = {resolve, reject}
    })
    this.#jobs.set(id, {id, begin, outcome, ...settle, priority})
    this.listener.onWaiting(id)
    this.#pump()
    return outcome
  }

  cancel(id: string): void {
    const job = this.#jobs.get(id)
    if (job?.transfer) job.transfer.cancel()
    else if (job) this.#fail(job, new DownloadCancelledException('Download cancelled'))
  }

  pause(isMeant: (job: Pick<DownloadJob<Result>, 'id' | 'priority' | 'transfer'>) => boolean): void {
    const meant = [...this.#jobs.values()].filter(isMeant)
    // Waiting jobs end first, or they would start in the others' place.
    for (const job of meant.filter(({transfer}) => !transfer)) {
      this.#fail(job, new DownloadPausedException('Download paused'))
    }
    for (const job of meant) {
      job.pausesTo = 'end'
      job.transfer?.pause()
    }
  }

  #promote(job: DownloadJob<Result>): void {
    job.priority = 'user'
    this.#jobs.delete(job.id)
    this.#jobs.set(job.id, job)
    job.transfer?.hurry()
    this.#pump()
  }

  #pump(): void {
    const jobs = [...this.#jobs.values()]
    const waiting = jobs.filter(({transfer}) => !transfer)
    const next = [
      ...waiting.filter(({priority}) => priority === 'user'),
      ...waiting.filter(({priority}) => priority === 'auto'),
    ]
    const free = mostAtOnce - (jobs.length - waiting.length)
    for (const job of next.slice(0, free)) void this.#runJob(job)

    const urgent = next.slice(free).filter(({priority}) => priority === 'user').length
    if (jobs.filter(({pausesTo}) => pausesTo).length >= urgent) return
    const lessUrgent = jobs.find(job => job.transfer && job.priority === 'auto' && !job.pausesTo)
    if (!lessUrgent?.transfer) return
    lessUrgent.pausesTo = 'wait'
    lessUrgent.transfer.pause()
  }

  async #runJob(job: DownloadJob<Result>): Promise<void> {
    job.transfer = job.begin(job.priority)
    try {
      const result = await job.transfer.run()
      this.#finishJob(job)
      job.resolve(result)
    } catch (error) {
      if (job.pausesTo === 'wait' && error instanceof DownloadPausedException) {
        job.pausesTo = undefined
        job.transfer = undefined
        this.listener.onWaiting(job.id)
        this.#pump()
      } else {
        this.#fail(job, error)
      }
    }
  }

  #fail(job: DownloadJob<Result>, error: unknown): void {
    this.#finishJob(job, error)
    job.reject(error)
  }

  #finishJob({id}: DownloadJob<Result>, error?: unknown): void {
    this.#jobs.delete(id)
    this.listener.onEnd(id, error)
    this.#pump()
  }
}
