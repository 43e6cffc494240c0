import { readStoredJson, store, storeForTab } from '@/lib/core/browserStorage'
import { LAST_ORG_KEY } from '@/lib/core/memberships'
import { apiPost } from '@/lib/core/request'
import { getAuthToken, insteadOfSignIn, setAuthToken } from '@/lib/core/session'

const RETURN_KEY = 'kalvoro_admin_return'

export interface ViewingAsContext {
  admin_name: string
  org_id: string
  org_name: string
  user_name: string
}

/** What brings the operator back: kept in this tab while another account's session is in force. */
export interface ViewingAsReturn extends ViewingAsContext {
  token: string
}

export const readViewingAsReturn = () => readStoredJson<ViewingAsReturn>(RETURN_KEY, 'sessionStorage') ?? null

/** Works as the given user from now on. The page loads anew, so that nothing of the operator's stays on screen. */
export function startViewingAs(userToken: string, context: ViewingAsContext) {
  const token = getAuthToken()
  if (!token) return
  sessionStorage.setItem(RETURN_KEY, JSON.stringify({ token, ...context } satisfies ViewingAsReturn))
  setAuthToken(userToken)
  // Who works in several organisations would otherwise begin in another one.
  storeForTab(LAST_ORG_KEY, context.org_id)
  window.location.assign('/')
}

export async function stopViewingAs() {
  const record = readViewingAsReturn()
  // The server ends that session by itself after two hours, so a failure may pass.
  if (record) await apiPost('/logout').catch(() => {})
  window.location.assign(becomeOperator(record))
}

/** Puts the operator's own session back in force. Returns the page where they began. */
function becomeOperator(record: ViewingAsReturn | null) {
  forgetViewingAs()
  if (record) setAuthToken(record.token)
  return `/admin/accounts/${encodeURIComponent(record?.org_id ?? '')}`
}

insteadOfSignIn(() => {
  const record = readViewingAsReturn()
  return record && becomeOperator(record)
})

/** After signing in or out the operator's session must not be left for whoever uses the tab next. */
export const forgetViewingAs = () => {
  store(RETURN_KEY, null, 'sessionStorage')
}
