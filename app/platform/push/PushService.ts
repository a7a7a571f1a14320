/** What the school has sent to this device. */
export interface PushMessage {
  readonly id: string
  /** Of a message that the system itself shows while nobody looks at the program. */
  readonly title?: string | undefined
  readonly body?: string | undefined
  /** What the program is to know of it. */
  readonly data: {readonly [key: string]: string}
}

/** The service that wakes the program with messages from the school. */
export interface PushService {
  /** This device's address there; undefined where there is no such service, or the user has refused it. */
  token(): Promise<string | undefined>
  /** Calls `listener` when the address has changed; returns how to stop. */
  listen(listener: () => void): () => void
}
