import {crc32, deflateSync} from 'node:zlib'
import {Random} from './Random'

type Colour = readonly [red: number, green: number, blue: number]
/** Lengths are parts of the picture's height; x is 0 in its middle. */
interface Shape {
  readonly left: number
  readonly right: number
  readonly top: number
  readonly bottom: number
  readonly covers?: (x: number, y: number) => boolean
  readonly colour: Colour
}

const skies: readonly Colour[] = [
  [126, 196, 232],
  [247, 190, 140],
  [160, 180, 228],
  [120, 205, 200],
]
const walls: readonly Colour[] = [
  [243, 229, 200],
  [214, 128, 98],
  [250, 250, 245],
  [176, 201, 190],
]
const clothes: readonly Colour[] = [
  [220, 70, 70],
  [60, 110, 200],
  [250, 190, 50],
  [120, 80, 170],
  [40, 150, 130],
]
const glass: Colour = [90, 130, 165]

/** A PNG of children in front of their school, with another picture for each seed. */
export function drawPicture(seed: number, width = 640, height = 480): Buffer {
  const random = new Random(seed)
  const edge = width / height / 2
  const shapes = [
    rectangle(-edge, edge, 0, 1, random.pick(skies)),
    circle(random.next() * edge, 0.16, 0.08, [255, 236, 150]),
    hill(random, edge, 0.55, [128, 178, 120]),
    hill(random, edge, 0.68, [98, 158, 98]),
    ...building(random),
    rectangle(-edge, edge, 0.82, 1, [206, 190, 160]),
    ...[-0.9, 0.75, 0.95].flatMap(x => tree(x * edge, random.next() * 0.05)),
    ...Array.from({length: random.between(4, 9)}, () => child(random, edge)).flat(),
  ]

  const rowLength = width * 3 + 1 // a row begins with its filter, 0 for none
  const rows = Buffer.alloc(rowLength * height)
  for (const {left, right, top, bottom, covers, colour} of shapes) {
    const lastColumn = Math.min(width, (right + edge) * height)
    for (let row = Math.max(0, Math.floor(top * height)); row < Math.min(height, bottom * height); row++) {
      for (let column = Math.max(0, Math.floor((left + edge) * height)); column < lastColumn; column++) {
        if (covers && !covers(column / height - edge, row / height)) continue
        const at = row * rowLength + 1 + column * 3
        rows[at] = colour[0]
        rows[at + 1] = colour[1]
        rows[at + 2] = colour[2]
      }
    }
  }
  return png(width, height, rows)
}

const rectangle = (left: number, right: number, top: number, bottom: number, colour: Colour): Shape => ({
  left,
  right,
  top,
  bottom,
  colour,
})

const circle = (x: number, y: number, radius: number, colour: Colour): Shape => ({
  ...rectangle(x - radius, x + radius, y - radius, y + radius, colour),
  covers: (px, py) => (px - x) ** 2 + (py - y) ** 2 < radius ** 2,
})

function hill(random: Random, edge: number, height: number, colour: Colour): Shape {
  const shift = random.next() * 6
  const covers = (x: number, y: number) => y > height + 0.06 * Math.sin(x * 5 + shift)
  return {...rectangle(-edge, edge, height - 0.06, 1, colour), covers}
}

function building(random: Random): Shape[] {
  const left = random.next() * 0.3 - 0.5
  const floors = [0.46, 0.6]
  const windows = floors.flatMap(top =>
    [0.06, 0.19, 0.43, 0.56].map(x => rectangle(left + x, left + x + 0.08, top, top + 0.09, glass)),
  )
  return [
    rectangle(left, left + 0.7, 0.4, 0.84, random.pick(walls)),
    rectangle(left - 0.02, left + 0.72, 0.37, 0.41, [150, 80, 70]),
    ...windows,
    rectangle(left + 0.31, left + 0.4, 0.66, 0.84, [110, 76, 56]),
  ]
}

const tree = (x: number, taller: number): Shape[] => [
  rectangle(x - 0.012, x + 0.012, 0.66, 0.86, [120, 84, 60]),
  circle(x, 0.6 - taller, 0.09, [66, 132, 78]),
]

function child(random: Random, edge: number): Shape[] {
  const x = (random.next() * 1.6 - 0.8) * edge
  const feet = 0.88 + random.next() * 0.1
  return [
    rectangle(x - 0.02, x + 0.02, feet - 0.1, feet, random.pick(clothes)),
    circle(x, feet - 0.12, 0.025, [235, 190, 160]),
  ]
}

function png(width: number, height: number, rows: Buffer): Buffer {
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  header.set([8, 2], 8) // eight bits for each of red, green and blue
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a])
  return Buffer.concat([
    signature,
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows, {level: 3})),
    chunk('IEND', Buffer.alloc(0)),
  ])
}

function chunk(type: string, data: Buffer): Buffer {
  const named = Buffer.concat([Buffer.from(type), data])
  const length = Buffer.alloc(4)
  length.writeUInt32BE(data.length)
  const check = Buffer.alloc(4)
  check.writeUInt32BE(crc32(named))
  return Buffer.concat([length, named, check])
}
