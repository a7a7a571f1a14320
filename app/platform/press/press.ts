/** In milliseconds: a finger that rests on the screen for longer presses nothing. */
const longest = 600

let released: Promise<void> | undefined
let release = () => {}

/** A finger comes down; returns how to say that it has left again. */
export function beginPress(): () => void {
  release()
  released = new Promise(resolve => {
    const end = () => {
      clearTimeout(timer)
      resolve()
      if (release === end) released = undefined
    }
    const timer = setTimeout(end, longest)
    release = end
  })
  return release
}

/** While a finger is down, resolves once its press has been handled: until then the list under it must not change. */
export const untilReleased = (): Promise<void> | undefined => released
