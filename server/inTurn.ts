import { setImmediate as nextRound } from 'node:timers/promises'
import { tooMuchNow } from './errors'

/**
 * Returns a function that does a few such pieces of work at a time and lets the others wait. Of those who wait, one of
 * each `owner` gets a turn after the other, so that nobody's many pieces hold up somebody else's one.
 */
export function inTurn(atOnce: number, mostWaiting = 50) {
  let running = 0
  const waiting = new Map<string, (() => void)[]>()

  const wait = (owner: string) =>
    new Promise<void>((begin) => {
      const own = waiting.get(owner) ?? []
      if (own.length >= mostWaiting) throw tooMuchNow()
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
    else await wait(owner)
    try {
      return await work()
    } finally {
      passOn()
    }
  }
}

const oneEachRound = inTurn(1, Number.POSITIVE_INFINITY)

/**
 * Waits until the server may work on a request from this address. One goes on in each round of the event loop, between
 * which the server takes in what others ask: somebody's hundred long lists hold up the others for the time of one.
 */
export const turnOf = (address: string) => oneEachRound(address, () => nextRound())
