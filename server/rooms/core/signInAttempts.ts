import { forEachStore } from '../../cache'
import { Refusal } from '../../errors'
import type { Store } from '../../store'

/**
 * Wrong passwords, or sign-ups, before the waiting begins. A whole gym may sign in, or a course sign up, from one address.
 * A stranger who guesses at an account keeps its owner out only from that stranger's own address, or with so many
 * addresses that `account` is reached.
 */
const FREE = { accountFromAddress: 10, address: 40, account: 300, signUps: 200 }
const LONGEST_WAIT_MS = 5 * 60_000
const FORGOTTEN_AFTER_MS = 30 * 60_000
const HOUR_MS = 3600_000

type Attempts = Map<string, { count: number; lastAt: number }>

/** Oldest attempt first. */
const recentAttempts = forEachStore((): Attempts => new Map())
/** At each account from all addresses. They are counted anew each hour, or a few a day would add up to a long wait. */
const attemptsOfHour = forEachStore(() => ({ hour: 0, attempts: new Map() as Attempts }))

interface Limit {
  attempts: Attempts
  key: string
  free: number
}

function recentOf(store: Store, now: Date): Attempts {
  const attempts = recentAttempts(store)
  for (const [key, { lastAt }] of attempts) {
    if (now.getTime() - lastAt < FORGOTTEN_AFTER_MS) break
    attempts.delete(key)
  }
  return attempts
}

function ofThisHour(store: Store, now: Date): Attempts {
  const known = attemptsOfHour(store)
  const hour = Math.floor(now.getTime() / HOUR_MS)
  if (hour !== known.hour) Object.assign(known, { hour, attempts: new Map() })
  return known.attempts
}

/** Counts an attempt towards each of these limits, or refuses it while one of them has to wait. */
function count(what: string, limits: Limit[], now: Date) {
  const at = now.getTime()
  const waitMs = Math.max(...limits.map((limit) => freeAgainAt(limit) - at))
  if (waitMs > 0) throw new Refusal(429, `Too many ${what}. Please try again in ${inWords(waitMs)}.`)
  for (const { attempts, key } of limits) {
    const count = (attempts.get(key)?.count ?? 0) + 1
    attempts.delete(key)
    attempts.set(key, { count, lastAt: at })
  }
}

/** Each leaves a practice behind, so that many from one address have to wait like wrong passwords. */
export const beginSignUp = (store: Store, address: string, now: Date) =>
  count('sign-ups', [{ attempts: recentOf(store, now), key: `sign-ups ${address}`, free: FREE.signUps }], now)

/**
 * Counts an attempt as a wrong password, or refuses it while its account or address has to wait; the wait doubles with
 * every failure. It is counted before the password is checked, so that many at once gain nothing. Call what it returns
 * when the password was right. Unknown accounts are treated alike, so the response doesn't tell which exist.
 */
export function beginSignIn(store: Store, email: string, address: string, now: Date) {
  const attempts = recentOf(store, now)
  const here = { attempts, key: `account ${email} ${address}`, free: FREE.accountFromAddress }
  const others = [
    { attempts, key: `address ${address}`, free: FREE.address },
    { attempts: ofThisHour(store, now), key: email, free: FREE.account },
  ]
  count('sign-in attempts', [here, ...others], now)
  return () => {
    attempts.delete(here.key)
    // Only this attempt is taken back: signing in to an account of one's own must not buy more guesses.
    for (const { attempts, key } of others) {
      const known = attempts.get(key)
      if (known) known.count -= 1
    }
  }
}

function freeAgainAt({ attempts, key, free }: Limit) {
  const { count = 0, lastAt = 0 } = attempts.get(key) ?? {}
  return count >= free ? lastAt + Math.min(5000 * 2 ** (count - free), LONGEST_WAIT_MS) : 0
}

function inWords(ms: number) {
  const seconds = Math.max(2, Math.ceil(ms / 1000))
  return seconds <= 90 ? `${seconds} seconds` : `${Math.ceil(seconds / 60)} minutes`
}
