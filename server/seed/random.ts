/** The same numbers at every start: the demonstration practice is made up, but always the same. */
export class Random {
  private state: number

  constructor(seed: string) {
    this.state = 2166136261
    for (const letter of seed) this.state = Math.imul(this.state ^ letter.charCodeAt(0), 16777619)
  }

  /** From 0 up to, not including, 1. */
  next() {
    this.state = (this.state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }

  /** A whole number from `from` to `to`, both included. */
  whole(from: number, to: number) {
    return from + Math.floor(this.next() * (to - from + 1))
  }

  between(from: number, to: number, decimals = 1) {
    const factor = 10 ** decimals
    return Math.round((from + this.next() * (to - from)) * factor) / factor
  }

  chance(probability: number) {
    return this.next() < probability
  }

  pick<T>(from: readonly T[]): T {
    return from[Math.floor(this.next() * from.length)]!
  }
}
