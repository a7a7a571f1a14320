import type {Members} from './idle'
import {SharedObject} from './SharedObject'
import type {VirtualFiles} from './VirtualFiles'

/** People call their photos as they like. */
const photoName = "صورة [1] Ali's.jpg"

/** A photo with the parts that the program looks at: the camera's notes, and the picture. */
const photo = Buffer.concat([
  Buffer.from([0xff, 0xd8, 0xff, 0xe1, 0, 16]),
  Buffer.from('Exif\0\0A place'),
  Buffer.from([0xff, 0xda, 0, 2]),
  Buffer.alloc(300_000, 1),
  Buffer.from([0xff, 0xd9]),
])

/** The photos of a phone's user, and what the phone does with pictures. */
export class VirtualPhotos {
  /** Decoded pictures that the program still holds: each takes tens of megabytes. */
  held = 0
  #lost: object | null = null

  constructor(private readonly files: VirtualFiles) {}

  get modules(): {readonly [name: string]: Members} {
    const keep = (uri: string) => this.#keep(uri)
    return {
      ExponentImagePicker: {
        launchImageLibraryAsync: async () => this.#choose(),
        requestCameraPermissionsAsync: async () => ({granted: true}),
        // It stays open until the program is ended.
        launchCameraAsync: () => new Promise(() => {}),
        getPendingResultAsync: async () => {
          const lost = this.#lost
          this.#lost = null
          return lost
        },
      },
      ExpoImageManipulator: {manipulate: (source: string | Picture) => this.#decode(source)},
      ExpoMediaLibraryNext: {
        requestPermissionsAsync: async () => ({granted: true}),
        Asset: class extends SharedObject {
          static create = async (uri: string) => keep(uri)
        },
        Album: class extends SharedObject {
          static create = async (_: string, uris: readonly string[]) => uris.forEach(keep)
        },
      },
    }
  }

  /** With the camera for which the phone has ended the program. */
  takeWhileEnded(): void {
    this.#lost = this.#choose()
  }

  #choose() {
    const uri = 'file:///cache/ImagePicker/1.jpeg'
    this.files.makeFolder('file:///cache/ImagePicker')
    this.files.write(uri, photo)
    return {canceled: false, assets: [{uri, fileName: photoName, type: 'image'}]}
  }

  #decode(source: string | Picture) {
    const {files} = this
    if (typeof source === 'string') files.read(source)
    const hold = <Holder extends Members>(holder: Holder) => {
      this.held++
      return Object.assign(holder, {release: () => void this.held--})
    }
    const size = {width: 4000, height: 3000}
    return hold({
      resize({width}: {width: number}) {
        Object.assign(size, {width, height: (width * 3) / 4})
      },
      renderAsync: async (): Promise<Picture> =>
        hold({
          ...size,
          async saveAsync() {
            const uri = 'file:///cache/ImageManipulator/1.jpg'
            files.makeFolder('file:///cache/ImageManipulator')
            files.write(uri, photo.subarray(0, (photo.length * size.width) / 4000))
            return {uri}
          },
        }),
    })
  }

  /** Android tells a picture by its address, and only by one without special signs. */
  #keep(uri: string): void {
    this.files.read(uri)
    if (!/\/[\w.()%-]+\.jpe?g$/i.test(uri)) throw new Error(`${uri} is no picture`)
  }
}

type Picture = Members
