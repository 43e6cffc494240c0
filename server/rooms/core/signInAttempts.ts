import { forEachStore } from '../../cache'
import { Refusal } from '../../errors'
import type { Store } from '../../store'

/** Wrong passwords, or sign-ups, before the waiting begins. A whole gym may sign in, or a course sign up, from one address. */
const FREE = { account: 10, address: 40, signUps: 200 }
// Short enough that guessing at somebody's account does not lock its owner out for long afterwards.
const LONGEST_WAIT_MS = 5 * 60_000
const FORGOTTEN_AFTER_MS = 30 * 60_000

interface Attempts {
  count: number
  lastAt: number
}

/** Oldest attempt first. */
const attemptsOf = forEachStore(() => new Map<string, Attempts>())

/** Counts an attempt under each of these keys, or refuses it while one of them has to wait. */
function count(store: Store, what: string, freeOf: Record<string, number>, now: Date) {
  const attempts = attemptsOf(store)
  const at = now.getTime()
  for (const [key, { lastAt }] of attempts) {
    if (at - lastAt < FORGOTTEN_AFTER_MS) break
    attempts.delete(key)
  }
  const waitMs = Math.max(...Object.entries(freeOf).map(([key, free]) => freeAgainAt(attempts.get(key), free) - at))
  if (waitMs > 0) throw new Refusal(429, `Too many ${what}. Please try again in ${inWords(waitMs)}.`)
  for (const key of Object.keys(freeOf)) {
    const count = (attempts.get(key)?.count ?? 0) + 1
    attempts.delete(key)
    attempts.set(key, { count, lastAt: at })
  }
  return attempts
}

/** Each leaves a practice behind, so that many from one address have to wait like wrong passwords. */
export const beginSignUp = (store: Store, address: string, now: Date) =>
  void count(store, 'sign-ups', { [`sign-ups ${address}`]: FREE.signUps }, now)

/**
 * Counts an attempt as a wrong password, or refuses it while its account or address has to wait; the wait doubles with
 * every failure. It is counted before the password is checked, so that many at once gain nothing. Call what it returns
 * when the password was right. Unknown accounts are treated alike, so the response doesn't tell which exist.
 */
export function beginSignIn(store: Store, email: string, address: string, now: Date) {
  const [ofAccount, ofAddress] = [`account ${email}`, `address ${address}`]
  const free = { [ofAccount]: FREE.account, [ofAddress]: FREE.address }
  const failures = count(store, 'sign-in attempts', free, now)
  return () => {
    failures.delete(ofAccount)
    // Only this attempt is taken back: signing in to an account of one's own must not buy more guesses.
    const fromHere = failures.get(ofAddress)
    if (fromHere) fromHere.count -= 1
  }
}

const freeAgainAt = (attempts: Attempts | undefined, free: number) =>
  attempts && attempts.count >= free
    ? attempts.lastAt + Math.min(5000 * 2 ** (attempts.count - free), LONGEST_WAIT_MS)
    : 0

function inWords(ms: number) {
  const seconds = Math.max(2, Math.ceil(ms / 1000))
  return seconds <= 90 ? `${seconds} seconds` : `${Math.ceil(seconds / 60)} minutes`
}
