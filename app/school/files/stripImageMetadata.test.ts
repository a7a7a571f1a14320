import {describe, expect, test} from 'vitest'
import {stripImageMetadata} from '#/school/files/stripImageMetadata'

const decode = (text: string) => new Uint8Array(Buffer.from(text, 'base64'))

/** Real pictures without any notes. The JPEG comes in five scans. */
const plainJpeg = decode(
  '/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDABQODxIPDRQSEBIXFRQYHjIhHhwcHj0sLiQySUBMS0dARkVQWnNiUFVtVkVGZIhlbXd7gYKBTmCNl4x9lnN+gXz/wgALCAAIAAgBAREA/8QAFAABAAAAAAAAAAAAAAAAAAAAAP/aAAgBAQAAAAF//8QAFRABAQAAAAAAAAAAAAAAAAAAABT/2gAIAQEAAQUCkf/EABUQAQEAAAAAAAAAAAAAAAAAAAAx/9oACAEBAAY/Ao//xAAUEAEAAAAAAAAAAAAAAAAAAAAA/9oACAEBAAE/IR//2gAIAQEAAAAQf//EABYQAAMAAAAAAAAAAAAAAAAAAAAR8P/aAAgBAQABPxCEf//Z',
)
const plainPng = decode(
  'iVBORw0KGgoAAAANSUhEUgAAAAQAAAAEAQMAAACTPww9AAAAA1BMVEX/AAAZ4gk3AAAAC0lEQVQI12NggAAAAAgAAS8g3TEAAAAASUVORK5CYII=',
)

const join = (...parts: (Uint8Array | readonly number[] | string)[]) =>
  new Uint8Array(
    Buffer.concat(
      parts.map(part => (typeof part === 'string' ? Buffer.from(part, 'latin1') : new Uint8Array(part))),
    ),
  )

/** The file with something more in it, from an offset on. */
const insert = (file: Uint8Array, offset: number, ...parts: Uint8Array[]) =>
  join(file.subarray(0, offset), ...parts, file.subarray(offset))

const bigEndian = (value: number, size: number) =>
  Array.from({length: size}, (_, index) => (value >>> (8 * (size - 1 - index))) & 255)

const segment = (marker: number, content: Uint8Array | string) =>
  join([0xff, marker], bigEndian(content.length + 2, 2), content)

/** A camera's notes: how it was held, and where. */
function cameraExif(orientation: number, isLittleEndian = false) {
  const number = (value: number, size: number) =>
    isLittleEndian ? bigEndian(value, size).reverse() : bigEndian(value, size)
  const short = (tag: number, value: number) => [
    ...number(tag, 2),
    ...number(3, 2),
    ...number(1, 4),
    ...number(value, 2),
    ...[0, 0],
  ]
  const place = [...number(0x8825, 2), ...number(4, 2), ...number(1, 4), ...number(50, 4)]
  const directory = [
    ...number(3, 2),
    ...short(0x0100, 8),
    ...short(0x0112, orientation),
    ...place,
    ...number(0, 4),
  ]
  const header = [...number(42, 2), ...number(8, 4)]
  return segment(0xe1, join('Exif\0\0', isLittleEndian ? 'II' : 'MM', header, directory, 'N 33 30 47'))
}

const afterFormat = 20
const turned = (orientation: number) =>
  join(
    [0xff, 0xe1, 0, 34],
    'Exif\0\0MM',
    [0, 42, 0, 0, 0, 8, 0, 1, 1, 18, 0, 3, 0, 0, 0, 1, 0, orientation],
    [0, 0, 0, 0, 0, 0],
  )

describe('a JPEG', () => {
  test.each([false, true])(
    'loses the place and keeps how it was held (little-endian: %s)',
    isLittleEndian => {
      const photo = insert(
        plainJpeg,
        afterFormat,
        cameraExif(6, isLittleEndian),
        segment(0xe1, 'http://ns.adobe.com/xap/1.0/\0<x:xmpmeta/>'),
        segment(0xfe, 'made by a phone'),
      )
      expect(stripImageMetadata(join(photo, 'and a second picture behind the first'))).toEqual(
        insert(plainJpeg, afterFormat, turned(6)),
      )
    },
  )

  test('that stands upright comes out as nothing but itself', () => {
    expect(stripImageMetadata(insert(plainJpeg, afterFormat, cameraExif(1)))).toEqual(plainJpeg)
  })

  test('keeps what its colours depend on', () => {
    const photo = insert(
      plainJpeg,
      afterFormat,
      segment(0xe2, 'ICC_PROFILE\0\u0001\u0001profile'),
      segment(0xee, 'Adobe\0d\0\0\0\0\u0001'),
    )
    expect(stripImageMetadata(photo)).toEqual(photo)
  })

  test('whose metadata is damaged counts as upright', () => {
    const brokenExif = segment(0xe1, 'Exif\0\0MM\0*\xff\xff\xff\xff')
    expect(stripImageMetadata(insert(plainJpeg, afterFormat, brokenExif))).toEqual(plainJpeg)
  })

  test('that is cut off anywhere is left alone', () => {
    for (let length = 0; length < plainJpeg.length; length++) {
      expect(stripImageMetadata(plainJpeg.slice(0, length)), `${length} bytes`).toBeUndefined()
    }
  })
})

const chunk = (type: string, content: string) => join(bigEndian(content.length, 4), type, content, 'CRC.')

describe('a PNG', () => {
  const afterHeader = 33

  test('loses texts, place and time, and keeps its movement', () => {
    const movement = chunk('acTL', '12345678')
    const picture = insert(
      plainPng,
      afterHeader,
      chunk('tEXt', 'Author\0somebody'),
      movement,
      chunk('eXIf', 'MM\0*place'),
      chunk('tIME', '1234567'),
    )
    expect(stripImageMetadata(picture)).toEqual(insert(plainPng, afterHeader, movement))
  })

  test('that is cut off or has no picture is left alone', () => {
    for (let length = 0; length < plainPng.length; length++) {
      expect(stripImageMetadata(plainPng.slice(0, length)), `${length} bytes`).toBeUndefined()
    }
    expect(stripImageMetadata(join(plainPng.subarray(0, afterHeader), chunk('IEND', '')))).toBeUndefined()
  })
})

test('a WebP loses place and texts, and no longer says that it has them', () => {
  const part = (type: string, content: string) => join(type, bigEndian(content.length, 4).reverse(), content)
  const picture = (flags: string, ...more: Uint8Array[]) => {
    const content = join('WEBP', part('VP8X', `${flags}\0\0\0abcdef`), part('VP8 ', 'even'), ...more)
    return join('RIFF', bigEndian(content.length, 4).reverse(), content)
  }
  const described = picture('\u001C', part('EXIF', 'odd'), join([0]), part('XMP ', '<x:xmpmeta/>'))
  expect(stripImageMetadata(described)).toEqual(picture('\u0010'))
  expect(stripImageMetadata(described.slice(0, -1))).toBeUndefined()
})

test('other files are left alone', () => {
  expect(stripImageMetadata(join('GIF89a and so on'))).toBeUndefined()
  expect(stripImageMetadata(new Uint8Array())).toBeUndefined()
})
