import {overwrite, readPart} from '#/platform/local-files'
import type {LocalFile} from '#/platform/local-files/LocalFile'

interface Box {
  readonly type: string
  readonly start: number
  readonly content: number
  readonly end: number
}

/**
 * The file without a phone's notes in videos and HEIC photos: the place, the device, texts. They are only made void:
 * nothing moves, and a long video need not be in memory. Other files stay as they are.
 */
export async function withoutPlace(file: LocalFile): Promise<LocalFile> {
  const boxes = await boxesIn(file, 0, file.size)
  const changes = await Promise.all(
    boxes.map(box => {
      if (box.type === 'moov') return voidDescriptions(file, box)
      return box.type === 'meta' ? voidPhotoDetails(file, box) : []
    }),
  )
  return changes.flat().length > 0 ? overwrite(file, changes.flat()) : file
}

/** The boxes of an MP4, MOV or HEIC file from `start` on; none in another file. */
async function boxesIn(file: LocalFile, start: number, end: number): Promise<readonly Box[]> {
  const boxes: Box[] = []
  for (let offset = start; offset + 8 <= end; ) {
    const head = new Reader(await readPart(file, offset, 16))
    const short = head.number(4)
    const type = head.text(4)
    const isLong = short === 1
    const size = isLong ? head.number(8) : short || end - offset
    const content = offset + (isLong ? 16 : 8)
    if (content > offset + size || offset + size > end) break
    boxes.push({type, start: offset, content, end: offset + size})
    offset += size
  }
  return boxes
}

/** Makes the notes of the video and of its tracks void. Players pass over boxes that are called "free". */
async function voidDescriptions(file: LocalFile, {content, end}: Box) {
  const boxes = await boxesIn(file, content, end)
  const tracks = boxes.filter(({type}) => type === 'trak')
  const ofTracks = await Promise.all(tracks.map(track => boxesIn(file, track.content, track.end)))
  return [...boxes, ...ofTracks.flat()]
    .filter(({type}) => type === 'udta' || type === 'meta')
    .flatMap(({start, content, end}) => [
      {start: start + 4, bytes: bytesOf('free')},
      {start: content, bytes: new Uint8Array(end - content)},
    ])
}

/** Exif without an entry. */
const emptyExif = '\0\0\0\u0006Exif\0\0MM\0*\0\0\0\b\0\0\0\0\0\0'

/** A HEIC file lists its items, and where each of them lies. */
async function voidPhotoDetails(file: LocalFile, meta: Box) {
  const boxes = await boxesIn(file, meta.content + 4, meta.end)
  const reader = async (type: string) => {
    const box = boxes.find(other => other.type === type)
    return new Reader(box ? await readPart(file, box.content, box.end - box.content) : new Uint8Array(8))
  }
  const types = readItemTypes(await reader('iinf'))
  const dataStart = boxes.find(({type}) => type === 'idat')?.content ?? 0
  return readItemPlaces(await reader('iloc')).flatMap(({id, isInData, start, length}) => {
    const type = types.get(id)
    if (type !== 'Exif' && type !== 'mime') return []
    const text = type === 'Exif' ? emptyExif.padEnd(length, '\0') : ' '.repeat(length)
    return {start: start + (isInData ? dataStart : 0), bytes: bytesOf(text.slice(0, length))}
  })
}

function readItemTypes(list: Reader): ReadonlyMap<number, string> {
  const version = list.number(4) >>> 24
  const types = new Map<number, string>()
  for (let count = list.number(version === 0 ? 2 : 4); count > 0; count--) {
    const end = list.offset + list.number(4)
    list.offset += 4
    const entryVersion = list.number(4) >>> 24
    const id = list.number(entryVersion === 3 ? 4 : 2)
    list.offset += 2
    types.set(id, list.text(4))
    list.offset = end
  }
  return types
}

function readItemPlaces(list: Reader) {
  const version = list.number(4) >>> 24
  const sizes = list.number(2)
  const [offsetSize, lengthSize, baseSize, indexSize] = [12, 8, 4, 0].map(shift => (sizes >>> shift) & 15)
  const places = []
  for (let count = list.number(version < 2 ? 2 : 4); count > 0; count--) {
    const id = list.number(version < 2 ? 2 : 4)
    const isInData = version > 0 && (list.number(2) & 15) === 1
    list.offset += 2
    const base = list.number(baseSize!)
    for (let extents = list.number(2); extents > 0; extents--) {
      if (version > 0) list.offset += indexSize!
      places.push({id, isInData, start: base + list.number(offsetSize!), length: list.number(lengthSize!)})
    }
  }
  return places
}

class Reader {
  offset = 0

  constructor(private readonly bytes: Uint8Array) {}

  number(size: number): number {
    const bytes = this.#take(size)
    return bytes.reduce((number, byte) => number * 256 + byte, 0)
  }

  text(size: number): string {
    return String.fromCharCode(...this.#take(size))
  }

  #take(size: number): Uint8Array {
    this.offset += size
    if (this.offset > this.bytes.length) throw new Error('The file ends too early')
    return this.bytes.subarray(this.offset - size, this.offset)
  }
}

const bytesOf = (text: string) => Uint8Array.from(text, letter => letter.charCodeAt(0))
