// @vitest-environment jsdom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { apiGet } from '@/lib/core/request'
import { getAuthToken, resumeSession, setAuthToken } from '@/lib/core/session'
import { AuthProvider, useAuth } from './useAuth'
import { OrgProvider, useOrg } from './useOrg'

// Keeps the browser's push functions, which jsdom lacks, out of these tests.
vi.mock('./push', () => ({ forgetPushDevice: async () => {} }))

/** Responds by "METHOD /path", for the token that asks. A test may answer later by giving a promise. */
const server: Record<string, (token: string) => unknown> = {}
/**
 * The calls in the order they were made, as "METHOD /path".
 */
const asked: string[] = []

/**
 * The token doubles as the user's id, so a test can tell from the id whose session was answered.
 */
const userOf = (token: string) => ({ id: token, name: token, email: `${token}@test.example`, is_super_admin: false })
const orgRow = (id: string, role = 'coach') => ({
  id,
  name: id,
  owner_user_id: 7,
  created_at: '',
  role,
  membership_id: `m-${id}`,
  membership_created_at: '',
})
/**
 * Leaves can_edit_training out, so that tests can tell these rights from others by that field.
 */
const RIGHTS = { can_view_billing: false, restrict_to_assigned_clients: false }

/**
 * A promise that the test resolves by hand, to let an answer arrive after something else has
 * happened. The executor runs at once, so answer is set before it is returned.
 */
function later<T>() {
  let answer!: (value: T) => void
  const promise = new Promise<T>((resolve) => {
    answer = resolve
  })
  return { promise, answer }
}

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  asked.length = 0
  // Tests replace these answers, so the table is emptied and filled with the usual ones before
  // each test.
  for (const key of Object.keys(server)) delete server[key]
  server['GET /me'] = (token) => ({ user: userOf(token) })
  server['GET /organizations'] = (token) => [orgRow(`org-${token}`)]
  server['GET /organizations/:id/permissions'] = () => ({ permissions: RIGHTS })
  server['POST /login'] = () => ({ token: 'ben' })
  vi.stubGlobal('fetch', async (url: string, options: RequestInit) => {
    // Makes one key serve every organisation: /api/organizations/one/permissions becomes
    // /organizations/:id/permissions. The plain list, /organizations, has nothing after it and
    // stays as it is.
    const path = url.replace('/api', '').replace(/\/organizations\/[^/]+/, '/organizations/:id')
    asked.push(`${options.method} ${path}`)
    const token = new Headers(options.headers).get('authorization')?.slice('Bearer '.length) ?? ''
    // A call without an entry, or whose entry gives undefined, is refused with 403 below. An entry
    // that throws rejects the fetch, as a lost connection does.
    const data = await server[`${options.method} ${path}`]?.(token)
    // Lets a test choose the status itself, such as 401 or 503.
    if (data instanceof Response) return data
    if (data === undefined) return Response.json({ message: 'Refused' }, { status: 403 })
    return Response.json({ success: true, data })
  })
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

const Providers = ({ children }: { children: ReactNode }) => (
  <AuthProvider>
    <OrgProvider>{children}</OrgProvider>
  </AuthProvider>
)
/**
 * Gives the live result. Read state.current again after each wait, because a value taken from it
 * earlier stays that of an older render.
 */
const start = () => renderHook(() => ({ auth: useAuth(), org: useOrg() }), { wrapper: Providers }).result

describe('the session', () => {
  test('a kept session that the server refuses ends; nobody is signed in, or led away from an invitation', async () => {
    setAuthToken('anna')
    server['GET /me'] = () => Response.json({ message: 'Unauthenticated.' }, { status: 401 })
    const assign = vi.fn()
    // The page of an invitation: ending the stale session here must not navigate, or the visitor
    // would lose it.
    vi.stubGlobal('location', { assign, pathname: '/register' })
    const state = start()
    expect(state.current.auth.loading).toBe(true)
    await waitFor(() => expect(state.current.auth.loading).toBe(false))
    expect([state.current.auth.user, getAuthToken()]).toEqual([null, null])
    expect(assign).not.toHaveBeenCalled()
  })

  test('a session that could not be checked is kept, and a lost answer asked for again', async () => {
    setAuthToken('anna')
    const isOnline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
    server['GET /me'] = () => Promise.reject(new TypeError('Failed to fetch'))
    const state = start()
    await waitFor(() => expect(state.current.auth.loading).toBe(false))
    // No user is shown, but the token stays, since a failed connection says nothing about whether
    // the session is valid.
    expect([state.current.auth.user, getAuthToken()]).toEqual([null, 'anna'])
    cleanup()

    isOnline.mockRestore()
    // The first call puts the real answer in place for the next one and then fails, so only a
    // caller that asks again ever gets it.
    const loseFirstAnswer = (call: string, answer: unknown) => {
      server[call] = () => {
        server[call] = () => answer
        throw new TypeError('Failed to fetch')
      }
    }
    loseFirstAnswer('GET /me', { user: userOf('anna') })
    loseFirstAnswer('GET /organizations', [orgRow('one')])
    const next = start()
    // Both lost answers have to be asked for again, which may take longer than the one second that
    // waitFor allows by default.
    await waitFor(() => expect(next.current.org.currentOrg?.id).toBe('one'), { timeout: 4000 })
  })

  test('who signs in after another session has begun on the page gets it loaded anew; a slow check of the old one changes nothing', async () => {
    // The old check ends once with Anna's user and once with undefined, which the fetch above
    // turns into a refusal. Neither may touch Ben's session.
    for (const late of [{ user: userOf('anna') }, undefined]) {
      setAuthToken('anna')
      const check = later<unknown>()
      server['GET /me'] = (token) => (token === 'anna' ? check.promise : { user: userOf(token) })
      const state = start()
      const reload = vi.fn()
      vi.stubGlobal('location', { reload, pathname: '/login' })
      // Not awaited, because the sign-in is expected to end in a reload of the page; the test
      // waits for that instead.
      void state.current.auth.signIn('ben@test.example', 'secret')
      await waitFor(() => expect(reload).toHaveBeenCalledOnce())
      await act(async () => check.answer(late))
      await waitFor(() => expect(state.current.auth.loading).toBe(false))
      // The page shows nobody while Ben's token is kept, ready for the reloaded page. Had the late
      // refusal counted, his token would be gone.
      expect([state.current.auth.user, getAuthToken()]).toEqual([null, 'ben'])
      cleanup()
    }
  })

  test('another person signing in on another tab takes this one over, and can log out in it; the same person does not', async () => {
    setAuthToken('anna')
    const state = start()
    await waitFor(() => expect(state.current.auth.user?.id).toBe('anna'))
    const assign = vi.fn()
    vi.stubGlobal('location', { assign, origin: window.location.origin })
    // Does what the browser does when another tab signs in: the token is in the shared storage,
    // then the event arrives. Browsers send that event only to other windows, so it is sent by
    // hand.
    const signInElsewhere = async (token: string) => {
      // Marks where this sign-in begins, so that an earlier GET /me is not taken for the check it
      // causes.
      const before = asked.length
      setAuthToken(token)
      await act(async () =>
        window.dispatchEvent(new StorageEvent('storage', { key: 'laravel_jwt_token', newValue: token })),
      )
      await waitFor(() => expect(asked.slice(before)).toContain('GET /me'))
    }
    // Gives "anna again" the id "anna": a new token, but the same person, so the tab stays where
    // it is.
    server['GET /me'] = (token) => ({ user: userOf(token.replace(' again', '')) })
    await signInElsewhere('anna again')
    const whose = server['GET /me']
    // While the server is busy it is unknown whose token this is, and not knowing must not lead
    // the coach away.
    server['GET /me'] = () => Response.json({ message: 'Busy' }, { status: 503 })
    await signInElsewhere('anna later')
    server['GET /me'] = whose
    expect(assign).not.toHaveBeenCalled()
    await signInElsewhere('ben')
    // Comparing all calls also shows that the page was led away once and no more.
    await waitFor(() => expect(assign.mock.calls).toEqual([['/']]))

    // Whoever stays on the page for what was typed there has that session ended all the same.
    const ended: string[] = []
    // The push returns the new length, which is not undefined, so the logout counts as answered.
    server['POST /logout'] = (token) => ended.push(token)
    await act(() => state.current.auth.signOut())
    // The logout is sent with the token that the other tab brought, so it is Ben's session that
    // ends, not Anna's former one.
    expect([ended, getAuthToken()]).toEqual([['ben'], null])
  })

  test('with a full storage people sign in, and out again', async () => {
    // Taken before the spy is set, or the replacement would call itself without end.
    const { setItem } = Storage.prototype
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, value) {
      // Only localStorage is full; sessionStorage still takes values through the original
      // function.
      if (this === localStorage) throw new DOMException('Full', 'QuotaExceededError')
      setItem.call(this, key, value)
    })
    const state = start()
    expect(await act(() => state.current.auth.signIn('ben@test.example', 'secret'))).toEqual({ error: null })
    expect([state.current.auth.user?.id, getAuthToken()]).toEqual(['ben', 'ben'])
    await act(() => state.current.auth.signOut())
    expect(getAuthToken()).toBeNull()
    // The spy sits on the prototype that both storages share, so later tests could not write to
    // localStorage if it stayed. The cleanup after each test doesn't remove it.
    vi.restoreAllMocks()
  })

  test('signing out works without the server and leaves nothing for the next person', async () => {
    setAuthToken('anna')
    const state = start()
    await waitFor(() => expect(state.current.org.currentOrg?.id).toBe('org-anna'))
    // Something in the cache and a kept operator session, both of which the next person at this
    // browser must not find.
    queryClient.setQueryData(['dashboard-needs-you'], ['a client'])
    sessionStorage.setItem('kalvoro_admin_return', '{"token":"operator"}')
    await act(() => state.current.auth.signOut())
    expect(asked).toContain('POST /logout')
    expect([state.current.auth.user, state.current.org.currentOrg, getAuthToken()]).toEqual([null, null, null])
    expect(queryClient.getQueryCache().getAll()).toEqual([])
    expect(sessionStorage.getItem('kalvoro_admin_return')).toBeNull()
  })

  test('an operator whose time as a member has ended goes on in the console, unless they logged out', async () => {
    const assign = vi.fn()
    vi.stubGlobal('location', { assign, pathname: '/clients' })
    vi.stubGlobal('fetch', async () => Response.json({ message: 'Unauthenticated.' }, { status: 401 }))
    // Each row has the member's token, the token expected afterwards and the page led to. Without
    // a member's token the refusal leads to the login although an operator session is kept; with
    // one, the operator's token takes over and the console opens at account o1.
    for (const [token, kept, page] of [
      [null, null, '/login'],
      ['member', 'operator', '/admin/accounts/o1'],
    ] as const) {
      sessionStorage.setItem('kalvoro_admin_return', '{"token":"operator","org_id":"o1"}')
      if (token) setAuthToken(token)
      resumeSession()
      await expect(apiGet('/clients')).rejects.toMatchObject({ status: 401 })
      expect([getAuthToken(), assign.mock.lastCall]).toEqual([kept, [page]])
    }
    // The kept operator session is used up by the return, so it can't be resumed a second time.
    expect(sessionStorage.getItem('kalvoro_admin_return')).toBeNull()
  })

  test('a sign-in without a token is a failure', async () => {
    // The server reports success here, so the missing token alone has to make the sign-in fail.
    server['POST /login'] = () => ({})
    const state = start()
    const { error } = await act(() => state.current.auth.signIn('ben@test.example', 'secret'))
    expect(error?.message).toBe('Login failed')
    expect(state.current.auth.user).toBeNull()
  })
})

describe('the organisation', () => {
  test('is the one that was open in this tab, else the one chosen last, else the own one, else the first', async () => {
    const rows = [orgRow('first'), orgRow('own', 'owner'), orgRow('chosen')]
    // Each row has the last choice in localStorage, the list from the server, the expected
    // organisation and, where given, the one open in this tab. In the second row the tab's "first"
    // wins over "chosen". "foreign" is not in the list, so the own one follows, then the first,
    // and with an empty list none.
    for (const [stored, list, expected, inTab] of [
      ['chosen', rows, 'chosen'],
      ['chosen', rows, 'first', 'first'],
      ['foreign', rows, 'own'],
      ['foreign', [rows[0]], 'first'],
      ['foreign', [], undefined],
    ] as const) {
      setAuthToken('anna')
      // Each row starts as a new tab; an organisation kept by the row before would otherwise win
      // over the stored choice.
      sessionStorage.clear()
      if (inTab) sessionStorage.setItem('currentOrgId', inTab)
      localStorage.setItem('currentOrgId', stored)
      server['GET /organizations'] = () => list
      const state = start()
      // The user and a ready organisation must not show together before the answers are in, or a
      // page could start without knowing its practice.
      expect(state.current.org.ready && state.current.auth.user).toBeFalsy()
      await waitFor(() => expect(state.current.auth.user && state.current.org.ready).toBe(true))
      expect(state.current.org.currentOrg?.id).toBe(expected)
      if (expected) expect(localStorage.getItem('currentOrgId')).toBe(expected)
      // A link opened in a new tab stays in the practice of this one, whatever another tab has opened meanwhile.
      localStorage.setItem('currentOrgId', 'elsewhere')
      window.dispatchEvent(new Event('focus'))
      // On focus the tab writes its own organisation back over "elsewhere". With none open it has
      // nothing to write, and the value stays.
      expect(localStorage.getItem('currentOrgId')).toBe(expected ?? 'elsewhere')
      // Unmounts the providers, so that this row's focus listener doesn't act in the next one.
      cleanup()
    }
  })

  test('answers for a former user or organisation are ignored', async () => {
    setAuthToken('anna')
    const annas = later<unknown>()
    server['GET /organizations'] = (token) => (token === 'anna' ? annas.promise : [orgRow('one'), orgRow('two')])
    const rights = later<unknown>()
    server['GET /organizations/:id/permissions'] = () => rights.promise
    let state = start()
    await waitFor(() => expect(state.current.auth.user?.id).toBe('anna'))
    await act(() => state.current.auth.signOut())
    // Anna's list arrives after she has signed out and must not fill the memberships.
    await act(async () => annas.answer([orgRow('org-anna')]))
    expect(state.current.org.memberships).toEqual([])
    cleanup()

    setAuthToken('ben')
    state = start()
    await waitFor(() => expect(state.current.org.currentOrg?.id).toBe('one'))

    const ofSecond = { ...RIGHTS, can_edit_training: false }
    // The request for the first organisation is already waiting for the held promise, so this new
    // answer serves only the second one.
    server['GET /organizations/:id/permissions'] = () => ({ permissions: ofSecond })
    queryClient.setQueryData(['forms', 'check_in'], ['a form of the first'])
    await act(async () => state.current.org.setCurrentOrg(state.current.org.memberships[1]!.organization))
    // Cached data carries no organisation in its key, so it has to go when the organisation
    // changes.
    expect(queryClient.getQueryData(['forms', 'check_in'])).toBeUndefined()
    await waitFor(() => expect(state.current.org.permissions).toEqual(ofSecond))
    // The first organisation's rights arrive last. If they counted, can_edit_training would vanish
    // from the rights of the second.
    await act(async () => rights.answer({ permissions: RIGHTS }))
    expect(state.current.org.permissions).toEqual(ofSecond)
  })

  test('a member held to assigned clients knows them; without an answer the role’s rights hold', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    setAuthToken('anna')
    server['GET /organizations/:id/permissions'] = () => ({
      permissions: { ...RIGHTS, restrict_to_assigned_clients: true },
    })
    server['GET /organizations/:id/assigned-clients'] = () => ({ client_ids: ['c1'] })
    const state = start()
    await waitFor(() => expect(state.current.org.assignedClientIds).toEqual(['c1']))
    cleanup()

    // The rights are refused with 403, so those of the role "coach" must hold: no billing, but
    // editing of training.
    server['GET /organizations/:id/permissions'] = () => undefined
    const other = start()
    await waitFor(() => expect(other.current.org.permissions.can_view_billing).toBe(false))
    expect(other.current.org.permissions.can_edit_training).toBe(true)
  })

  test('a list that could not be loaded is a failure, not an empty one', async () => {
    setAuthToken('anna')
    server['GET /organizations'] = () => undefined
    const state = start()
    await waitFor(() => expect(state.current.org.error).toBe('Refused'))
    server['GET /organizations'] = () => [orgRow('one')]
    // A later success clears the error and opens an organisation without a new start.
    await act(() => state.current.org.refreshOrgs())
    expect([state.current.org.error, state.current.org.currentOrg?.id]).toEqual([null, 'one'])
  })
})
