/** Whoever rests a finger on the screen for longer than this, in milliseconds, presses nothing. */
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

/** While something is pressed, resolves once that has been heard: until then it stays as it is under the finger. */
export const untilReleased = (): Promise<void> | undefined => released
