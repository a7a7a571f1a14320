type Bytes = Uint8Array<ArrayBuffer>

/**
 * Takes the notes of a camera or an editor out of a JPEG, PNG or WebP file (the place, the device, comments,
 * thumbnails) and keeps those that change its looks. The picture itself stays as it is, bit for bit. Undefined for
 * other files and for broken ones.
 */
export function stripImageMetadata(bytes: Bytes): Bytes | undefined {
  if (startsWith(bytes, 0, [0xff, 0xd8, 0xff])) return stripJpegMetadata(bytes)
  if (startsWith(bytes, 0, pngSignature)) return stripPngMetadata(bytes)
  const isWebp = startsWith(bytes, 0, lettersOf('RIFF')) && startsWith(bytes, 8, lettersOf('WEBP'))
  return isWebp ? stripWebpMetadata(bytes) : undefined
}

const startsWith = (bytes: Bytes, offset: number, start: readonly number[]) =>
  start.every((byte, index) => bytes[offset + index] === byte)

const lettersOf = (text: string) => [...text].map(letter => letter.charCodeAt(0))

function join(parts: readonly Bytes[]): Bytes {
  const joined = new Uint8Array(parts.reduce((size, part) => size + part.length, 0))
  let offset = 0
  for (const part of parts) {
    joined.set(part, offset)
    offset += part.length
  }
  return joined
}

const exifName = lettersOf('Exif\0\0')

/** The segments that change how a JPEG looks, by their marker and how their content begins. */
const keptSegments: {readonly [marker: number]: readonly (readonly number[])[]} = {
  224: [lettersOf('JFIF\0'), lettersOf('JFXX\0')],
  226: [lettersOf('ICC_PROFILE\0')],
  238: [lettersOf('Adobe')],
}

function stripJpegMetadata(bytes: Bytes): Bytes | undefined {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length)
  const kept: Bytes[] = []
  let head: Bytes | undefined
  let orientation = 1
  let hasFrame = false
  let hasScan = false
  let offset = 2
  while (bytes[offset] === 0xff) {
    while (bytes[offset] === 0xff) offset++
    const marker = bytes[offset]
    if (marker === undefined) return undefined
    const start = offset - 1
    if (marker === 0xd9) {
      if (!hasFrame || !hasScan) return undefined
      const exif = orientation === 1 ? [] : [buildOrientationExif(orientation)]
      return join([
        bytes.subarray(0, 2),
        ...(head ? [head] : []),
        ...exif,
        ...kept,
        new Uint8Array([0xff, 0xd9]),
      ])
    }
    if (isRestart(marker) || marker === 0x01) {
      kept.push(bytes.subarray(start, start + 2))
      offset++
      continue
    }
    const content = offset + 3
    if (content > bytes.length) return undefined
    const length = view.getUint16(offset + 1)
    const end = offset + 1 + length
    if (length < 2 || end > bytes.length) return undefined

    if (marker === 0xe1 && startsWith(bytes, content, exifName)) {
      if (orientation === 1) orientation = readExifOrientation(view, content + exifName.length, end)
    } else if (keepJpegSegment(bytes, marker, content)) {
      const segment = bytes.subarray(start, end)
      // The first segment names the format, and has to stay the first.
      if (marker === 0xe0 && !head && kept.length === 0) head = segment
      else kept.push(segment)
    }
    if (marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker)) hasFrame = true
    offset = end
    if (marker === 0xda) {
      const scanEnd = endOfScan(bytes, end)
      if (scanEnd === undefined) return undefined
      kept.push(bytes.subarray(end, scanEnd))
      hasScan = true
      offset = scanEnd
    }
  }
  return undefined
}

const isRestart = (marker: number) => marker >= 0xd0 && marker <= 0xd7

function keepJpegSegment(bytes: Bytes, marker: number, content: number): boolean {
  const isApplications = marker >= 0xe0 && marker <= 0xef
  if (!isApplications) return marker !== 0xfe
  return (keptSegments[marker] ?? []).some(start => startsWith(bytes, content, start))
}

/** Where the picture's data ends: at the first marker that is not part of it. */
function endOfScan(bytes: Bytes, start: number): number | undefined {
  let offset = bytes.indexOf(0xff, start)
  while (offset >= 0 && offset + 1 < bytes.length) {
    const next = bytes[offset + 1]!
    if (next === 0 || isRestart(next)) offset = bytes.indexOf(0xff, offset + 2)
    else if (next === 0xff) offset++
    else return offset
  }
  return undefined
}

/** How the camera was held, from 1 (upright) to 8. */
function readExifOrientation(view: DataView, start: number, end: number): number {
  if (end - start < 8) return 1
  const order = view.getUint16(start)
  const isLittleEndian = order === 0x4949
  if ((!isLittleEndian && order !== 0x4d4d) || view.getUint16(start + 2, isLittleEndian) !== 42) return 1
  const directory = start + view.getUint32(start + 4, isLittleEndian)
  if (directory + 2 > end) return 1
  const count = view.getUint16(directory, isLittleEndian)
  for (let index = 0; index < count; index++) {
    const entry = directory + 2 + index * 12
    if (entry + 12 > end) return 1
    const isOrientation = view.getUint16(entry, isLittleEndian) === 0x0112
    if (isOrientation && view.getUint16(entry + 2, isLittleEndian) === 3) {
      const value = view.getUint16(entry + 8, isLittleEndian)
      return value >= 1 && value <= 8 ? value : 1
    }
  }
  return 1
}

/** The smallest segment that says how to turn the picture, and nothing else. */
const buildOrientationExif = (orientation: number): Bytes =>
  new Uint8Array([
    ...[0xff, 0xe1, 0x00, 0x22, ...exifName],
    // Big-endian; the first directory follows at once and has one entry.
    ...[0x4d, 0x4d, 0x00, 0x2a, 0x00, 0x00, 0x00, 0x08, 0x00, 0x01],
    // The orientation, one short number; no further directory.
    ...[
      0x01,
      0x12,
      0x00,
      0x03,
      0x00,
      0x00,
      0x00,
      0x01,
      0x00,
      orientation,
      0x00,
      0x00,
      0x00,
      0x00,
      0x00,
      0x00,
    ],
  ])

const pngSignature = [137, 80, 78, 71, 13, 10, 26, 10]

const keptChunks = new Set(
  'IHDR PLTE IDAT IEND tRNS cHRM gAMA iCCP sBIT sRGB cICP mDCV cLLI pHYs bKGD hIST sPLT acTL fcTL fdAT'.split(
    ' ',
  ),
)

function stripPngMetadata(bytes: Bytes): Bytes | undefined {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length)
  const kept = [bytes.subarray(0, 8)]
  let hasImage = false
  for (let offset = 8; offset + 12 <= bytes.length; ) {
    const end = offset + view.getUint32(offset) + 12
    const type = String.fromCharCode(...bytes.subarray(offset + 4, offset + 8))
    if (end > bytes.length || (offset === 8 && type !== 'IHDR')) return undefined
    if (type === 'IDAT') hasImage = true
    if (keptChunks.has(type)) kept.push(bytes.subarray(offset, end))
    if (type === 'IEND') return hasImage ? join(kept) : undefined
    offset = end
  }
  return undefined
}

function stripWebpMetadata(bytes: Bytes): Bytes | undefined {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length)
  const kept = [bytes.slice(0, 12)]
  let offset = 12
  while (offset + 8 <= bytes.length) {
    const size = view.getUint32(offset + 4, true)
    const end = offset + 8 + size + (size % 2)
    if (end > bytes.length) return undefined
    const type = String.fromCharCode(...bytes.subarray(offset, offset + 4))
    const chunk = bytes.slice(offset, end)
    // VP8X announces the other chunks, and these two are gone.
    if (type === 'VP8X') chunk[8]! &= ~0b1100
    if (type !== 'EXIF' && type !== 'XMP ') kept.push(chunk)
    offset = end
  }
  const stripped = join(kept)
  new DataView(stripped.buffer).setUint32(4, stripped.length - 8, true)
  return kept.length > 1 ? stripped : undefined
}
