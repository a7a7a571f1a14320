/** A page that is loaded again is the newest program. */
export const loadAgain: (() => void) | undefined = () => location.reload()

const reloadedFrom = 'program.reloadedFrom'

/**
 * A browser fetches the program piece by piece, and a new release takes the old pieces away. Starts the new
 * program at the present address if there is one; answers whether it does.
 */
export async function reloadIfReplaced(): Promise<boolean> {
  const entry = document.querySelector('body > script[src]')?.getAttribute('src')
  // Only once: a cache on the way may give out the old page again, and the program would go round in circles.
  if (!entry || sessionStorage.getItem(reloadedFrom) === entry) return false
  try {
    const answer = await fetch('/', {cache: 'no-store'})
    if (!answer.ok || (await answer.text()).includes(entry)) return false
  } catch {
    return false
  }
  sessionStorage.setItem(reloadedFrom, entry)
  location.reload()
  return true
}
