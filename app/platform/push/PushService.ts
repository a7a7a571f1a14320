/** The service that wakes the program with messages from the school. */
export interface PushService {
  /** This device's address there; undefined where there is no such service, or the user has refused it. */
  token(): Promise<string | undefined>
  /** Calls `listener` when the address has changed; returns how to stop. */
  listen(listener: () => void): () => void
}
