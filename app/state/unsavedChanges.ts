/** Changes of all pages that are on their way to the server. */
const unsaved = new Set<Promise<unknown>>()
let session = 0

/** The failure of a change whose session ended before its turn came. */
export const forgotten = new Error('The session ended before this was saved')

/** Counts a change as unsaved until it has its outcome. */
export function whileSaving<Result>(outcome: Promise<Result>): Promise<Result> {
  unsaved.add(outcome)
  const end = () => unsaved.delete(outcome)
  outcome.then(end, end)
  return outcome
}

/** Saves once the change that this one builds on is saved, but never for the next person who signs in. */
export function saveAfter(before: Promise<unknown>, save: () => Promise<unknown>): Promise<unknown> {
  const own = session
  return before.then(() => {
    if (session !== own) throw forgotten
    return save()
  })
}

/** Resolves once every change that is on its way has its outcome. */
export async function allSaved(): Promise<void> {
  while (unsaved.size > 0) await Promise.allSettled(unsaved)
}

/** Calls back as each change that is on its way now has its outcome, until the returned function is called. */
export function afterChanges(callback: () => void): () => void {
  let isWanted = true
  const tell = () => {
    if (isWanted) callback()
  }
  for (const outcome of unsaved) outcome.then(tell, tell)
  return () => {
    isWanted = false
  }
}

/** The session is over: changes that still wait for their turn are never sent. */
export function forgetUnsavedChanges(): void {
  session++
  unsaved.clear()
}
