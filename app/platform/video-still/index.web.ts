import type {MakeVideoStill} from '#/platform/video-still/makeVideoStill'

const width = 480
/** An iPhone loads no video before it is played, and does not say so. Others wait for their turn meanwhile. */
const longestWait = 10_000

export const makeVideoStill: MakeVideoStill = async video => {
  const player = Object.assign(document.createElement('video'), {muted: true, preload: 'auto'})
  try {
    await new Promise((resolve, reject) => {
      const giveUp = () => reject(new Error('The video cannot be read'))
      setTimeout(giveUp, longestWait)
      player.onerror = giveUp
      player.onseeked = resolve
      // The very first picture is often black.
      player.onloadeddata = () => {
        player.currentTime = Math.min(1, player.duration / 2)
      }
      player.src = video.uri
    })
    const canvas = document.createElement('canvas')
    canvas.width = width
    canvas.height = Math.round((width * player.videoHeight) / player.videoWidth)
    canvas.getContext('2d')!.drawImage(player, 0, 0, canvas.width, canvas.height)
    const still = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.8))
    if (!still) throw new Error('The video has no picture')
    return new Uint8Array(await still.arrayBuffer())
  } finally {
    player.removeAttribute('src')
    player.load()
  }
}
