/** How much room a browser's scroll bar takes, if any. */
export const barWidth = typeof document === 'undefined' ? 0 : measure()

function measure(): number {
  const box = document.createElement('div')
  box.style.cssText = 'position: absolute; overflow: scroll'
  document.documentElement.append(box)
  const width = box.offsetWidth
  box.remove()
  return width
}

/** The same room for a bar on both sides, also while there is nothing to scroll. */
export const steadyGutter = barWidth > 0 ? {scrollbarGutter: 'stable both-edges'} : {}
