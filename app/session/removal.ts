/**
 * While something is taken from the screen because it has failed, the phone needs its window's memory, or the program
 * has to be updated first: nobody has given up what was typed there.
 */
export const removal = {isUnasked: false}

/** In milliseconds: a page that is left fades away first. */
const longestFade = 1000

let fading: ReturnType<typeof setTimeout> | undefined

/** For pages that are about to be taken away though their user has not left them. */
export function keepWhatGoes(): void {
  removal.isUnasked = true
  clearTimeout(fading)
  fading = setTimeout(() => {
    removal.isUnasked = false
  }, longestFade)
}
