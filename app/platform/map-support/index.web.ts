/** Maps are drawn by the graphics processor; some browsers have no way to it. */
export async function probeMapSupport(): Promise<boolean> {
  const context = document.createElement('canvas').getContext('webgl2')
  // A page may hold only a few of these at once.
  context?.getExtension('WEBGL_lose_context')?.loseContext()
  return context !== null
}
