export interface BackgroundWork {
  /** Call it while the program loads, also when nobody sees it: `work` is what the system may run by itself. */
  define(work: () => Promise<unknown>): void
  /** Whether the system shall run it once the program is out of sight or closed. */
  request(isWanted: boolean): void
}
