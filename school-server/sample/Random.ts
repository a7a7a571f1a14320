/** The same choices on every start. */
export class Random {
  constructor(private seed: number) {}

  /** From 0 up to 1, without 1. */
  next(): number {
    this.seed = (this.seed + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.seed ^ (this.seed >>> 15), 1 | this.seed)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }

  below = (limit: number) => Math.floor(this.next() * limit)

  between = (from: number, to: number) => from + this.below(to - from + 1)

  chance = (share: number) => this.next() < share

  pick = <T>(choices: readonly T[]): T => choices[this.below(choices.length)]!
}
