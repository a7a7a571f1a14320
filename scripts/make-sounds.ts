// npm run sounds: writes the sounds of the phone's notifications into assets/sounds, as the tunes below say.
import {mkdirSync, writeFileSync} from 'node:fs'
import path from 'node:path'

const rate = 16_000

/** When a note begins, in seconds, and how high it is, in hertz. */
type Note = readonly [start: number, pitch: number]

const [c5, e5, g5, a5, b5, d6, e6] = [523.25, 659.25, 783.99, 880, 987.77, 1174.66, 1318.51]

export const tunes: {readonly [sound: string]: readonly Note[]} = {
  // The bus sets off: upwards.
  bus_trip_started: [
    [0, c5],
    [0.16, e5],
    [0.32, g5],
  ],
  // A knock at the door.
  bus_near: [
    [0, g5],
    [0.18, b5],
    [0.5, g5],
    [0.68, b5],
  ],
  // The bus will not wait for ever.
  bus_waiting: [
    [0, a5],
    [0.2, d6],
    [0.6, a5],
    [0.8, d6],
    [1.2, a5],
    [1.4, d6],
  ],
  // All is well.
  bus_boarded: [
    [0, b5],
    [0.14, e6],
  ],
}

/** A small bell: a few overtones, the higher ones softer and sooner gone. */
function bell(pitch: number, time: number): number {
  const overtones = [1, 0.3, 0.1].map((loudness, index) => {
    const order = index + 1
    return loudness * Math.sin(2 * Math.PI * pitch * order * time) * Math.exp(-6 * order * time)
  })
  const softStart = Math.min(1, time / 0.005)
  return softStart * overtones.reduce((sum, one) => sum + one)
}

/** From -1 to 1. */
export function play(notes: readonly Note[]): Float64Array {
  const length = notes.at(-1)![0] + 0.7
  const samples = new Float64Array(Math.round(length * rate))
  for (const [start, pitch] of notes) {
    for (let index = Math.round(start * rate); index < samples.length; index++) {
      samples[index]! += bell(pitch, index / rate - start)
    }
  }
  const loudest = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0)
  return samples.map((sample, index) => {
    const softEnd = Math.min(1, (samples.length - index) / (0.05 * rate))
    return (0.9 * softEnd * sample) / loudest
  })
}

/** Plain 16-bit WAVE, which every phone plays. */
function toWave(samples: Float64Array): Buffer {
  const header = Buffer.alloc(44)
  const bytes = samples.length * 2
  header.write('RIFF', 0)
  header.writeUInt32LE(36 + bytes, 4)
  header.write('WAVEfmt ', 8)
  header.writeUInt32LE(16, 16)
  header.writeUInt16LE(1, 20)
  header.writeUInt16LE(1, 22)
  header.writeUInt32LE(rate, 24)
  header.writeUInt32LE(rate * 2, 28)
  header.writeUInt16LE(2, 32)
  header.writeUInt16LE(16, 34)
  header.write('data', 36)
  header.writeUInt32LE(bytes, 40)
  const content = Buffer.alloc(bytes)
  for (const [index, sample] of samples.entries())
    content.writeInt16LE(Math.round(sample * 32_767), index * 2)
  return Buffer.concat([header, content])
}

const soundFiles = () =>
  Object.entries(tunes).map(
    ([name, notes]) => [path.join('assets', 'sounds', `${name}.wav`), toWave(play(notes))] as const,
  )

if (process.argv[1]?.endsWith('make-sounds.ts')) {
  mkdirSync(path.join('assets', 'sounds'), {recursive: true})
  for (const [file, content] of soundFiles()) writeFileSync(file, content)
}
