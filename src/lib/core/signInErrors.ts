import { ApiError } from './apiError'

/**
 * The line under a form that could not sign in or up. During an outage a proxy's whole page may stand in place of a
 * message, and without a connection the browser's own words say nothing to people.
 */
export function signInErrorText(error: Error, fallback: string): string {
  if (error instanceof TypeError) return 'The server can’t be reached. Check your connection and try again.'
  const message = error.message.trim()
  const isPage = error instanceof ApiError && message.startsWith('<')
  return message && !isPage ? message : fallback
}

/** What keeps a chosen password from being sent. */
export function newPasswordError(password: string, repeated: string): string | undefined {
  if (password !== repeated) return 'Passwords do not match.'
  if (password.length < 8) return 'Password must be at least 8 characters.'
}
