import { ApiError, isRefused } from './apiError'
import { forgetOwnWords } from './changedElsewhere'

const TOKEN_KEY = 'laravel_jwt_token'

export const getAuthToken = () => localStorage.getItem(TOKEN_KEY) ?? sessionStorage.getItem(TOKEN_KEY)

/**
 * With a full storage the session is that of the tab. Whoever couldn't sign in would have to empty the browser's storage,
 * and lose the business records in it.
 */
export function setAuthToken(token: string) {
  sessionStorage.removeItem(TOKEN_KEY)
  try {
    localStorage.setItem(TOKEN_KEY, token)
  } catch {
    localStorage.removeItem(TOKEN_KEY)
    sessionStorage.setItem(TOKEN_KEY, token)
  }
}

export function clearAuthToken() {
  localStorage.removeItem(TOKEN_KEY)
  sessionStorage.removeItem(TOKEN_KEY)
  forgetOwnWords()
}

/**
 * The session that this page works in. When another person signs in at this browser, here or in another tab, nothing more
 * goes out from this page: what is still under way in it would be stored in their name.
 */
let ownSession: string | null = null

const isUnknown = async () => false
let isSamePerson = isUnknown

/** For a page that has just been loaded. Returns whether somebody is signed in. */
export function resumeSession(): boolean {
  ownSession = getAuthToken()
  return ownSession !== null
}

/** For who has just signed in. False where another session began before on this page: it must be loaded anew. */
export function beginSession(token: string): boolean {
  ownSession ??= token
  return ownSession === token
}

/** What begins a session, ends it, or finds out whose it is. */
const ABOUT_SESSIONS = ['/me', '/login', '/register', '/logout']

/** Whether another session has begun than the page's own. */
export function isSessionNew(endpoint = '') {
  const token = getAuthToken()
  return token !== null && ownSession !== null && token !== ownSession && !ABOUT_SESSIONS.includes(endpoint)
}

export async function refuseOthers() {
  const token = getAuthToken()
  if (!(await isSamePerson())) {
    const message = 'Somebody else has signed in at this browser. Load this page anew to go on.'
    throw new ApiError(message, 401, { success: false, message, data: null })
  }
  ownSession = token
}

/**
 * When another tab of this browser has signed in, its session holds here too if it is the same person's. Anybody else must
 * not go on working here in the name, and on the data, of the one before.
 */
export function followSignIns(isSame: typeof isSamePerson): () => void {
  isSamePerson = isSame
  const handleStorage = ({ key, newValue }: StorageEvent) => {
    if (key !== TOKEN_KEY || !newValue || !isSessionNew()) return
    // Without an answer the next request asks again.
    refuseOthers().catch((error) => isRefused(error) && window.location.assign('/'))
  }
  window.addEventListener('storage', handleStorage)
  return () => {
    isSamePerson = isUnknown
    window.removeEventListener('storage', handleStorage)
  }
}

let wasSentToSignIn = false
let findWayOn = (): string | null => null

/** `wayOn` may begin another session in place of one that the server ended: it returns the page to go on at. */
export const insteadOfSignIn = (wayOn: typeof findWayOn) => {
  findWayOn = wayOn
}

/** The server refused the session: drop it and start again at the sign-in page, unless a newer session has begun. */
export function handleUnauthorized(path: string, refusedToken: string | null) {
  const current = getAuthToken()
  if (current && current !== refusedToken) return
  clearAuthToken()
  if (['/login', '/register', '/logout'].includes(path)) return
  if (['/login', '/auth'].includes(window.location.pathname)) return
  // Without a token somebody has logged out in another tab: then nobody goes on.
  const wayOn = current && findWayOn()
  if (wayOn) return window.location.assign(wayOn)
  // An invitation is for everybody, also where an old session has run out.
  if (path === '/me' && /^\/(register|onboard)\b/.test(window.location.pathname)) return
  // Someone with unsaved work may choose to stay. The polls of the page must not ask again every few seconds: after a
  // sign-in in another tab the work can still be saved.
  if (!current && wasSentToSignIn) return
  wasSentToSignIn = true
  window.location.assign('/login')
}
