import type {MakeVideoStill} from '#/platform/video-still/makeVideoStill'

const width = 480

export const makeVideoStill: MakeVideoStill = async video => {
  const player = Object.assign(document.createElement('video'), {muted: true, preload: 'auto'})
  try {
    await new Promise((resolve, reject) => {
      player.onloadeddata = resolve
      player.onerror = () => reject(new Error('The video cannot be read'))
      player.src = video.uri
    })
    // The very first picture is often black.
    await new Promise(resolve => {
      player.onseeked = resolve
      player.currentTime = Math.min(1, player.duration / 2)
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
