/** Maps are drawn by the graphics processor; some browsers have no way to it. */
export async function probeMapSupport(): Promise<boolean> {
  // The test takes a while: the page around the map is drawn first.
  await new Promise(resolve => setTimeout(resolve))
  const context = document.createElement('canvas').getContext('webgl2')
  // A page may hold only a few such contexts at once.
  context?.getExtension('WEBGL_lose_context')?.loseContext()
  return context !== null
}
