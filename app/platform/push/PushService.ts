/** What the school has sent to this device. */
export interface PushMessage {
  readonly id: string
  /** Shown by the system itself while nobody looks at the program. Most messages leave that to the program. */
  readonly notification?:
    | {readonly title?: string | undefined; readonly body?: string | undefined}
    | undefined
  /** The message's data for the program. */
  readonly data: {readonly [key: string]: string}
}

/** Takes the school's messages, also while the program is closed: then this alone has been loaded. */
export interface PushReceiver {
  onMessage(message: PushMessage): Promise<unknown>
  /** Called when a notification's button was pressed without opening the program. */
  onAction(action: string, content: {readonly [key: string]: unknown}): Promise<unknown>
}

/** The service that wakes the program with messages from the school. */
export interface PushService {
  /** Call it while the program loads, also when nobody sees it. */
  define(fetchReceiver: () => Promise<PushReceiver>): void
  /** The address under which the push service reaches this device; undefined where there is no push service. */
  token(): Promise<string | undefined>
  /** Calls `listener` when the address has changed; returns how to stop. */
  listen(listener: () => void): () => void
}
