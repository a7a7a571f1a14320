import {BackgroundTaskResult, registerTaskAsync, unregisterTaskAsync} from 'expo-background-task'
import {defineTask, isTaskRegisteredAsync} from 'expo-task-manager'
import type {BackgroundWork} from '#/platform/background-work/BackgroundWork'

const name = 'unfinished-work'
/** In minutes; systems allow no less. */
const minimumInterval = 15

async function request(isWanted: boolean): Promise<void> {
  if (isWanted) await registerTaskAsync(name, {minimumInterval})
  else if (await isTaskRegisteredAsync(name)) await unregisterTaskAsync(name)
}

export const backgroundWork: BackgroundWork = {
  define: work =>
    defineTask(name, async () => {
      await work()
      await request(false)
      return BackgroundTaskResult.Success
    }),
  // A system that refuses leaves the work to the next start.
  request: isWanted => void request(isWanted).catch(() => {}),
}
