import { Refusal } from './errors'

const MOST_WAITING = 50

/**
 * Returns a function that does a few such pieces of work at a time and lets the others wait. Of those who wait, one of
 * each `owner` gets a turn after the other, so that nobody's many pieces hold up somebody else's one.
 */
export function inTurn(atOnce: number) {
  let running = 0
  const waiting = new Map<string, (() => void)[]>()

  const turnOf = (owner: string) =>
    new Promise<void>((begin) => {
      const own = waiting.get(owner) ?? []
      if (own.length >= MOST_WAITING) throw new Refusal(429, 'This is too much at once. Please try again in a minute.')
      waiting.set(owner, [...own, begin])
    })

  function passOn() {
    const [next] = waiting
    if (!next) {
      running -= 1
      return
    }
    const [owner, [begin, ...others]] = next
    waiting.delete(owner)
    if (others.length > 0) waiting.set(owner, others)
    begin!()
  }

  return async <Result>(owner: string, work: () => Promise<Result>): Promise<Result> => {
    if (running < atOnce) running += 1
    else await turnOf(owner)
    try {
      return await work()
    } finally {
      passOn()
    }
  }
}
