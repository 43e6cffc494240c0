import { forEachStore } from '../../cache'
import { Refusal } from '../../errors'
import type { Store } from '../../store'

/** Wrong passwords before the waiting begins. A whole gym may sign in from one address. */
const FREE = { account: 10, address: 40 }
// Short enough that guessing at somebody's account does not lock its owner out for long afterwards.
const LONGEST_WAIT_MS = 5 * 60_000
const FORGOTTEN_AFTER_MS = 30 * 60_000

interface Failures {
  count: number
  lastAt: number
}

/** Oldest failure first. */
const failuresOf = forEachStore(() => new Map<string, Failures>())

/**
 * Counts an attempt as a wrong password, or refuses it while its account or address has to wait; the wait doubles with
 * every failure. It is counted before the password is checked, so that many at once gain nothing. Call what it returns
 * when the password was right. Unknown accounts are treated alike, so the response doesn't tell which exist.
 */
export function beginSignIn(store: Store, email: string, address: string, now: Date) {
  const failures = failuresOf(store)
  const at = now.getTime()
  for (const [key, { lastAt }] of failures) {
    if (at - lastAt < FORGOTTEN_AFTER_MS) break
    failures.delete(key)
  }
  const [ofAccount, ofAddress] = [`account ${email}`, `address ${address}`]
  const waitMs = Math.max(
    freeAgainAt(failures.get(ofAccount), FREE.account) - at,
    freeAgainAt(failures.get(ofAddress), FREE.address) - at,
  )
  if (waitMs > 0) throw new Refusal(429, `Too many sign-in attempts. Please try again in ${inWords(waitMs)}.`)

  for (const key of [ofAccount, ofAddress]) {
    const count = (failures.get(key)?.count ?? 0) + 1
    failures.delete(key)
    failures.set(key, { count, lastAt: at })
  }
  return () => {
    failures.delete(ofAccount)
    // Only this attempt is taken back: signing in to an account of one's own must not buy more guesses.
    const fromHere = failures.get(ofAddress)
    if (fromHere) fromHere.count -= 1
  }
}

const freeAgainAt = (failures: Failures | undefined, free: number) =>
  failures && failures.count >= free
    ? failures.lastAt + Math.min(5000 * 2 ** (failures.count - free), LONGEST_WAIT_MS)
    : 0

function inWords(ms: number) {
  const seconds = Math.max(2, Math.ceil(ms / 1000))
  return seconds <= 90 ? `${seconds} seconds` : `${Math.ceil(seconds / 60)} minutes`
}
