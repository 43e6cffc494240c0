import { createContext, type ReactNode, use, useEffect, useMemo, useState } from 'react'
import { choosePassword, fetchMe, type LoginResult, loginRequest, logoutRequest, registerRequest } from '@/lib/core/api'
import { ApiError } from '@/lib/core/apiError'
import { queryClient } from '@/lib/core/cache'
import type { AuthUser } from '@/lib/core/records'
import { stopUploads } from '@/lib/core/request'
import { beginSession, clearAuthToken, followSignIns, getAuthToken, resumeSession } from '@/lib/core/session'
import { forgetViewingAs } from './viewingAs'

interface Account {
  user: AuthUser | null
  session: { token: string } | null
}

type Outcome = Promise<{ error: Error | null }>

export interface AuthState extends Account {
  /** True until a session stored from the last visit has been checked. */
  loading: boolean
  signIn: (email: string, password: string) => Outcome
  signUp: (email: string, password: string, name: string, invite?: string) => Outcome
  signOut: () => Promise<void>
  /** For who signed in with a one-time password. */
  choosePassword: (password: string) => Outcome
  /** The person has saved a new name or email. */
  changeUser: (changes: Pick<AuthUser, 'name' | 'email'>) => void
  resetPassword: (email: string) => Outcome
}

const AuthContext = createContext<AuthState | null>(null)

const NOBODY: Account = { user: null, session: null }

/** Owns the session: checks a stored one at the start, signs in, up and out. */
export function AuthProvider({ children }: { children: ReactNode }) {
  const [account, setAccount] = useState<Account>(NOBODY)
  const [loading, setLoading] = useState(resumeSession)

  useEffect(() => {
    const token = getAuthToken()
    if (!token) return
    // Someone may sign in while the old session is still being checked; then this response no longer counts.
    const isCurrent = () => getAuthToken() === token
    // As a query, a response that gets lost is asked for again.
    queryClient
      .fetchQuery({ queryKey: ['me', token], queryFn: fetchMe, gcTime: 0 })
      .then(
        (user) => isCurrent() && setAccount({ user, session: { token } }),
        // Only a refusal ends the session. No response, or a server in trouble, says nothing about it.
        (error) => error instanceof ApiError && error.status < 500 && isCurrent() && clearAuthToken(),
      )
      .finally(() => setLoading(false))
  }, [])

  const userId = account.user?.id
  useEffect(() => {
    if (userId === undefined) return
    return followSignIns(async () => (await fetchMe()).id === userId)
  }, [userId])

  const actions = useMemo(() => {
    const enter = async (request: () => Promise<LoginResult>, failed: string, openAnew: () => void): Outcome => {
      try {
        const { success, token, message } = await request()
        if (!success || !token) return { error: new Error(message || failed) }
        if (!beginSession(token)) {
          forgetLastUser()
          openAnew()
          return new Promise(() => {})
        }
        const user = await fetchMe()
        forgetLastUser()
        setAccount({ user, session: { token } })
        return { error: null }
      } catch (error) {
        return { error: error instanceof Error ? error : new Error(failed) }
      }
    }
    return {
      signIn: (email: string, password: string) =>
        enter(
          () => loginRequest(email, password),
          'Login failed',
          // The sign-in page leads on by itself, also to an invitation.
          () => window.location.reload(),
        ),
      signUp: (email: string, password: string, name: string, invite?: string) =>
        enter(
          () => registerRequest(name, email, password, invite),
          'Registration failed',
          () => window.location.replace('/'),
        ),
      signOut: async () => {
        const token = getAuthToken()
        // Editors that save by themselves can do so only with a session.
        await briefly(import('@/lib/base/saveChain').then((saving) => saving.flushEverything()))
        await briefly(import('./push').then((push) => push.forgetPushDevice()))
        await briefly(logoutRequest())
        if (getAuthToken() === token) clearAuthToken()
        stopUploads()
        forgetLastUser()
        setAccount(NOBODY)
      },
      choosePassword: (password: string) =>
        choosePassword(password).then(
          () => {
            setAccount((known) => ({ ...known, user: known.user && { ...known.user, has_one_time_password: false } }))
            return { error: null }
          },
          (error: Error) => ({ error }),
        ),
      changeUser: (changes: Pick<AuthUser, 'name' | 'email'>) =>
        setAccount((known) => ({ ...known, user: known.user && { ...known.user, ...changes } })),
      resetPassword: async () => ({ error: new Error('Password reset is not yet available.') }),
    }
  }, [])

  const state = useMemo(() => ({ ...account, loading, ...actions }), [account, loading, actions])
  return <AuthContext value={state}>{children}</AuthContext>
}

/** A server that fails, or doesn't answer at all, keeps nobody signed in. */
const briefly = (work: Promise<unknown>) =>
  Promise.race([work.catch(() => {}), new Promise((resolve) => setTimeout(resolve, 3000))])

/** Nothing that one person has seen or may return to is left for the next one on this tab. */
function forgetLastUser() {
  queryClient.clear()
  forgetViewingAs()
}

export function useAuth(): AuthState {
  const state = use(AuthContext)
  if (!state) throw new Error('useAuth must be used within an AuthProvider')
  return state
}
