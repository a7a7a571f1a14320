import {readFileSync} from 'node:fs'
import {expect, test} from 'vitest'
import {channels} from '#/platform/notifications/channels'
import {tunes} from './make-sounds'

const sounds = channels.flatMap(channel => ('sound' in channel ? channel.sound : []))

/** How much of a pitch there is in a stretch of a sound. */
function strength(samples: readonly number[], rate: number, pitch: number): number {
  const turn = (2 * Math.PI * pitch) / rate
  const sum = (wave: (angle: number) => number) =>
    samples.reduce((total, sample, index) => total + sample * wave(turn * index), 0)
  return Math.hypot(sum(Math.cos), sum(Math.sin))
}

test.each(sounds)('%s is short, never too loud, and plays its tune', name => {
  const file = readFileSync(`assets/sounds/${name}.wav`)
  const rate = file.readUInt32LE(24)
  const samples = Array.from({length: (file.length - 44) / 2}, (_, index) => file.readInt16LE(44 + index * 2))
  expect(samples.length / rate).toBeLessThan(2.5)
  expect(Math.max(...samples.map(Math.abs))).toBeLessThan(32_000)
  expect(Math.abs(samples.at(-1)!)).toBeLessThan(100)

  const pitches = [...new Set(Object.values(tunes).flatMap(notes => notes.map(([, pitch]) => pitch)))]
  for (const [start, pitch] of tunes[name]!) {
    const from = Math.round((start + 0.01) * rate)
    const heard = samples.slice(from, from + Math.round(0.12 * rate))
    const loudest = pitches.toSorted(
      (one, other) => strength(heard, rate, other) - strength(heard, rate, one),
    )[0]
    expect(loudest).toBe(pitch)
  }
})
