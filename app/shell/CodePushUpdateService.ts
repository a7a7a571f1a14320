import {codeUpdates} from '#/platform/code-updates'

/** Fetches corrected program code, if there is any, for the next start. */
export class CodePushUpdateService {
  constructor(private readonly updates = codeUpdates) {}

  /** Whether new code is ready. Never rejects: the program goes on with the code it has. */
  async checkAndStage(): Promise<boolean> {
    if (!this.updates.isAvailable) return false
    try {
      if (!(await this.updates.hasNews())) return false
      await this.updates.fetch()
      console.info('New program code is ready and runs from the next start on')
      return true
    } catch (error) {
      console.warn(`update failed: ${error}`)
      return false
    }
  }
}
