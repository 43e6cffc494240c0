// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { ApiError, apiErrorMessage } from './apiError'
import { failureReason } from './failures'
import { beginSubmission, doStep, noteClick } from './idempotency'
import { apiDelete, apiGet, apiGetBlob, apiPatch, apiPost, apiPostForm, path, storagePath } from './request'
import { getAuthToken, setAuthToken } from './session'

/**
 * Takes the place of the global fetch in each test, so nothing goes over the network.
 */
const fetchMock = vi.fn<typeof fetch>()
/**
 * The location that the code under test sees. `assign` only records where it would lead.
 */
const place = { pathname: '/clients', assign: vi.fn() }

/**
 * Queues one answer for the next request. Text is sent as it stands, anything else as JSON, so a
 * page of HTML can be passed as a string.
 */
const answer = (status: number, body: unknown = {}) =>
  fetchMock.mockResolvedValueOnce(
    typeof body === 'string' ? new Response(body, { status }) : Response.json(body, { status }),
  )
/** The URL and options of the last request. */
const sent = () => {
  const [url, options] = fetchMock.mock.lastCall!
  // Headers compares names without regard to case, so the tests can ask for them in lower case.
  return { url, ...options, headers: new Headers(options?.headers) }
}

// Storage is emptied too, so a test starts without a session unless it sets a token itself.
beforeEach(() => {
  fetchMock.mockReset()
  place.assign.mockReset()
  place.pathname = '/clients'
  localStorage.clear()
  vi.stubGlobal('fetch', fetchMock)
  // A real EventTarget lets code listen and send events on the window, while its location stays
  // under the test's control.
  vi.stubGlobal('window', Object.assign(new EventTarget(), { location: place }))
})
afterEach(() => vi.unstubAllGlobals())

describe('a request', () => {
  test('writes every field of a query, also empty ones', async () => {
    // No query leaves the address alone, while an empty one still adds the "?". A missing leading
    // slash is put in.
    const cases: [string, object | undefined, string][] = [
      ['clients', undefined, '/api/clients'],
      ['/clients', {}, '/api/clients?'],
      ['/clients', { q: 'a b', page: 2, all: true, tag: '' }, '/api/clients?q=a+b&page=2&all=true&tag='],
    ]
    for (const [address, query, expected] of cases) {
      answer(200)
      await apiGet(address, query)
      expect(sent().url).toBe(expected)
    }
  })

  test('names its content except for forms, and a stored token wins over a caller’s', async () => {
    setAuthToken('mine')
    answer(200)
    await apiPost('/coach-tasks')
    expect(sent().body).toBeUndefined()
    expect(sent().headers.get('content-type')).toBe('application/json')

    answer(200)
    await apiPostForm('/media/upload', new FormData())
    // fetch writes this header for a form itself, with the boundary between the parts; one set by
    // hand would lack it.
    expect(sent().headers.has('content-type')).toBe(false)

    answer(200)
    await apiGet('/x', undefined, { headers: { authorization: 'Bearer other', 'X-Read-On-Fetch': 'no' } })
    expect(sent().headers.get('authorization')).toBe('Bearer mine')
    expect(sent().headers.get('x-read-on-fetch')).toBe('no')
  })

  test('without an answer is not told as failed for sure, unless it only asked for something', async () => {
    // A request that succeeds against expectation gives its answer as text, which then matches
    // none of the reasons.
    const reasonOf = (asked: Promise<unknown>) => asked.then(String, failureReason)
    // Holds for all the requests that follow; the 422 queued further down goes before it once.
    fetchMock.mockImplementation(async () => {
      throw new TypeError('Failed to fetch')
    })
    // A write may have reached the server before the connection broke, so its message must leave
    // that open. A read changes nothing and can simply be repeated.
    for (const write of [() => apiPost('/check-ins/1/done'), () => apiPatch('/clients/1'), () => apiDelete('/tags/1')])
      expect(await reasonOf(write())).toMatch(/^No answer came, so it may have worked/)
    expect(await reasonOf(apiGet('/clients'))).toBe('Check the connection and try again.')
    answer(422, { message: 'Write something first.' })
    expect(await reasonOf(apiPost('/check-ins/1/done'))).toBe('Write something first.')
  })

  test('deletes what an earlier try has deleted, when only its answer got lost', async () => {
    // The lost try is remembered for its own address: a 404 for "b" still fails, the one for "a"
    // counts as done. That uses the memory up, so the last 404 for "a" fails again.
    fetchMock.mockRejectedValueOnce(new TypeError('Failed to fetch'))
    await expect(apiDelete('/tags/a')).rejects.toThrow('Failed to fetch')
    answer(404)
    await expect(apiDelete('/tags/b')).rejects.toThrow()
    answer(404)
    await apiDelete('/tags/a')
    answer(404)
    await expect(apiDelete('/tags/a')).rejects.toThrow()
  })

  test('puts each value into its path as one segment', () => {
    // The slashes and the question mark are escaped, so the value can't reach another address or
    // add a query.
    expect(path`/clients/${'a/../../me?x'}/notes/${7}`).toBe('/clients/a%2F..%2F..%2Fme%3Fx/notes/7')
    expect(storagePath('org 1/photos/a.png')).toBe('org%201/photos/a.png')
    // Escaping leaves dots as they are, and a URL resolves "." and ".." away; an empty value would
    // address the whole list. So these throw.
    for (const bad of ['', '.', '..']) expect(() => path`/clients/${bad}`).toThrow()
    expect(() => storagePath('photos/../../me')).toThrow()
  })

  test('fails with what the server said, and when the answer is none of the server', async () => {
    answer(422, { message: 'Validation failed', errors: { name: ['Too long'] } })
    await expect(apiPost('/clients', {})).rejects.toMatchObject({ status: 422, message: 'Validation failed' })
    // Built by hand because a 204 must have no body, and `answer` would give it one.
    fetchMock.mockResolvedValueOnce(new Response(null, { status: 204 }))
    expect(await apiGet('/clients')).toMatchObject({ success: false, message: '' })
    // A status of 200 isn't enough: a page in place of JSON counts as a failure, and so does JSON
    // that breaks off, as below.
    answer(200, '<html>Sign in to this network</html>')
    await expect(apiPost('/clients', {})).rejects.toMatchObject({ status: 200, response: { success: false } })
    fetchMock.mockResolvedValueOnce(new Response('{"data": [', { headers: { 'content-type': 'application/json' } }))
    await expect(apiGet('/clients')).rejects.toMatchObject({ status: 200 })
    answer(404, { message: 'Never read' })
    const failure = await apiGetBlob('/export').catch((error) => error)
    // A failed download is told by its status alone; the message in its body isn't taken over.
    expect([failure.message, failure.status, failure.response]).toEqual(['HTTP 404 error', 404, undefined])
  })
})

describe('a POST that is sent again', () => {
  const note = { text: 'Sleeps badly', order_index: 3 }
  // Sends one note and returns the key it went out with. Failures are swallowed, since the key was
  // sent all the same; `send` allows a freshly loaded copy of the module.
  const keyOf = async (body: unknown, reply: () => unknown = () => answer(200), send = apiPost) => {
    reply()
    await send('/notes', body).catch(() => {})
    return sent().headers.get('idempotency-key')
  }
  const isLost = () => fetchMock.mockRejectedValueOnce(new TypeError('Failed to fetch'))

  test('has its first key until it is answered', async () => {
    setAuthToken('mine')
    const first = await keyOf(note, isLost)
    expect(first).toMatch(/^[\w-]{36}$/)
    const other = await keyOf({ text: 'Sleeps well' })
    // The entries run in order, and that matters. Neither the 502 page nor the HTML at 200 counts
    // as an answer, so the key lives on; the third try is answered and uses it up, and the fourth
    // gets a new one. A different order_index doesn't make it another note.
    const isSame = [
      await keyOf({ ...note, order_index: 4 }, () => answer(502, '<html>Bad gateway</html>')),
      await keyOf(note, () => answer(200, '<html>Sign in to this network</html>')),
      await keyOf(note),
      await keyOf(note),
      other,
    ].map((key) => key === first)
    expect(isSame).toEqual([true, true, true, false, false])
  })

  test('has its first key in the second half of a double click too', async () => {
    setAuthToken('mine')
    const began = Date.now()
    const first = await keyOf(note)
    // Tells of a second click whose double click began before the first request, so the key is
    // repeated although that request was answered.
    noteClick(true, began)
    expect(await keyOf(note)).toBe(first)
    noteClick(false, Date.now())
    // A single click afterwards means a new note, even with the same words.
    expect(await keyOf(note)).not.toBe(first)
  })

  test('has another key in a form that was opened after the first one was closed, unless that kept what was typed', async () => {
    setAuthToken('mine')
    for (const keepsInput of [false, true]) {
      // The code asks a form only whether it is still on the page, so a plain object will do.
      const form = { isConnected: true }
      const submit = async (from: typeof form, reply?: () => unknown) => {
        const end = beginSubmission(from, { keepsInput })
        const key = await keyOf(note, reply)
        // The only reply passed in here is a lost one, so having a reply means that the submission
        // failed.
        end(Boolean(reply))
        return key
      }
      const first = await submit(form, isLost)
      expect(await submit(form, isLost)).toBe(first)
      form.isConnected = false
      // The new form inherits the key only where the closed one kept its input; otherwise the same
      // words are a new note.
      expect((await submit({ isConnected: true })) === first).toBe(keepsInput)
    }
  })

  test('has its first key when a later one of its form has failed; equal ones of one try stay apart', async () => {
    setAuthToken('mine')
    const form = { isConnected: true }
    const submit = async (replyToLast: () => unknown, hasFailed: boolean) => {
      const end = beginSubmission(form)
      // Two equal notes and a different last one. The equal ones are told apart by their place in
      // the submission, and a repeated submission finds its keys in the same order.
      const keys = [await keyOf(note), await keyOf(note), await keyOf({ text: 'Last' }, replyToLast)]
      end(hasFailed)
      return keys
    }
    const first = await submit(isLost, true)
    expect(new Set(first).size).toBe(3)
    // Something else on the page says the same meanwhile.
    expect(first).not.toContain(await keyOf(note))
    // The first two notes were answered already, yet they keep their keys, because the submission
    // as a whole failed and is sent again from the start.
    expect(await submit(() => answer(422), true)).toEqual(first)
    expect(await submit(() => answer(200), false)).toEqual(first)
    // Saved and still open: from here on the same words are another record.
    const next = await submit(() => answer(200), false)
    expect(next.filter((key) => first.includes(key))).toEqual([])
  })

  test('names the unanswered tries before it until one of them is accepted: a refused correction has corrected nothing', async () => {
    setAuthToken('mine')
    const form = { isConnected: true }
    const submit = async (text: string, reply: () => unknown, hasFailed = true) => {
      const end = beginSubmission(form)
      const key = await keyOf({ text }, reply)
      end(hasFailed)
      return key!
    }
    // The key grows with the tries: the refused one names the lost one after a comma, and the
    // saved one names the refused one with all that it carries. After the accepted try the list
    // starts afresh, so the last key has no comma.
    const lost = await submit('Sleeps', isLost)
    const refused = await submit('', () => answer(422))
    expect(refused).toContain(`,${lost}`)
    const saved = await submit('Sleeps well', () => answer(200), false)
    expect(saved).toContain(`,${refused}`)
    expect(await submit('Sleeps badly', () => answer(200), false)).not.toContain(',')
  })

  test('names in a step that was answered what the same step has made with other words, and nothing of another step', async () => {
    setAuthToken('mine')
    const [step, other] = [{ isConnected: true }, { isConnected: true }]
    const submit = async (from: typeof step, text: string) => {
      // Each submission comes from a new form, so only the step connects the tries.
      const end = beginSubmission({ isConnected: true })
      let key: string | null = null
      await doStep(from, async () => {
        key = await keyOf({ text })
      })
      // The note was answered but the submission failed, so the step will be run again, perhaps
      // with other words.
      end(true)
      return key!
    }
    const first = await submit(step, 'Knee')
    expect(await submit(other, 'Hip')).not.toContain(',')
    expect(await submit(step, 'Left knee')).toContain(`,${first}`)
  })

  test('tells its key in the URL where a header would have to be allowed first, and none without a session', async () => {
    expect(await keyOf(note)).toBeNull()
    vi.stubEnv('VITE_API_BASE_URL', 'https://service.example/api')
    // The module is loaded anew so that it takes up the stubbed address; the stub can go as soon
    // as the import is done.
    vi.resetModules()
    const { apiPost: post } = await import('./request')
    vi.unstubAllEnvs()
    setAuthToken('mine')
    expect(await keyOf(note, isLost, post)).toBeNull()
    expect(sent().url).toMatch(/^https:\/\/service\.example\/api\/notes\?idempotency_key=[\w-]{36}$/)
  })
})

test('a change that is tried again and again without a connection doesn’t grow', async () => {
  const change = { value: 'Slept well', was: { value: 'Slept' } }
  for (let tries = 0; tries < 5; tries++) {
    fetchMock.mockRejectedValueOnce(new TypeError('Failed to fetch'))
    await expect(apiPatch('/notes/1', change)).rejects.toThrow()
  }
  answer(200)
  await apiPatch('/notes/1', change)
  // Any of the lost tries may have been stored, so the value they sent is named as a possible
  // earlier one beside the original, once rather than five times.
  expect(JSON.parse(sent().body as string).was).toEqual([{ value: 'Slept' }, { value: 'Slept well' }])
})

describe('a refused session', () => {
  const refuse = async (address: string) => {
    answer(401, { message: 'Unauthenticated.' })
    await expect(apiGet(address)).rejects.toBeInstanceOf(ApiError)
  }

  // The token goes in every case. The person stays when signing out, and on the sign-in, sign-up
  // and onboarding pages when "/me" is refused; accepting an invitation does lead away, even from
  // "/register".
  test.each([
    ['/clients', '/me', true],
    ['/clients', '/logout', false],
    ['/login', '/me', false],
    ['/register', '/me', false],
    ['/onboard/a1', '/me', false],
    ['/register', '/invitations/a1/accept', true],
    ['/clients', '/login?next=1', true],
  ])('on %s, asking for %s: leads to the sign-in page: %s', async (page, address, leaves) => {
    place.pathname = page
    setAuthToken('old')
    await refuse(address)
    expect(getAuthToken()).toBeNull()
    expect(place.assign.mock.calls).toEqual(leaves ? [['/login']] : [])
  })

  test('asks only once to leave a page with unsaved work', async () => {
    setAuthToken('old')
    // The first refusal removes the token. The second finds none and doesn't ask again, as
    // `assign` may have left the person on the page; a later session that ends does ask.
    await refuse('/clients')
    await refuse('/messaging/sync')
    expect(place.assign).toHaveBeenCalledOnce()
    setAuthToken('ended too')
    await refuse('/clients')
    expect(place.assign).toHaveBeenCalledTimes(2)
  })

  test('does not end a newer one that began while the request was on its way', async () => {
    setAuthToken('old')
    let reply = (_: Response) => {}
    // Keeps the answer back until `reply` is called, so the token can change in between. The 401
    // then speaks of "old" and must leave "new" alone.
    fetchMock.mockReturnValueOnce(new Promise((resolve) => (reply = resolve)))
    const request = apiGet('/clients')
    setAuthToken('new')
    reply(Response.json({}, { status: 401 }))
    await expect(request).rejects.toMatchObject({ status: 401 })
    expect(getAuthToken()).toBe('new')
    expect(place.assign).not.toHaveBeenCalled()
  })
})

test('people read the first message with words in it, never a page or a status', () => {
  const failed = (response: object) => new ApiError('HTTP 422 error', 422, response as never)
  // Blank texts are skipped and a field may hold a list or a single text. "Validation failed" says
  // nothing useful by itself, so the fallback is shown.
  const cases: [unknown, string][] = [
    [failed({ errors: { name: [' ', 'Too long'], email: ['Taken'] } }), 'Too long'],
    [failed({ errors: { name: [''], email: 'Taken' } }), 'Taken'],
    [failed({ message: ' Already archived ' }), 'Already archived'],
    [failed({ message: 'Validation failed', errors: {} }), 'Failed to save'],
    [failed({ message: '<html>Bad gateway</html>' }), 'Failed to save'],
    [new TypeError('Failed to fetch'), 'Failed to save'],
    [undefined, 'Failed to save'],
  ]
  for (const [error, text] of cases) expect(apiErrorMessage(error, 'Failed to save')).toBe(text)
})

test.each([
  ['', 'https://site.example/api'],
  ['https://service.example/v2/api', 'https://service.example/v2/api'],
])('with the API at "%s", the paths of stored files become URLs below %s', async (configured, base) => {
  vi.stubEnv('VITE_API_BASE_URL', configured)
  // Without a configured address, the base comes from the page's own URL and "/api".
  vi.stubGlobal('window', { location: { href: 'https://site.example/clients/7' } })
  vi.resetModules()
  const request = await import('./request')
  vi.unstubAllEnvs()
  const file = `/files/${'k'.repeat(32)}/photo.png`
  // The same builder makes what is sent and what is expected: a bare path, one inside markup and a
  // signed one.
  const texts = (api: string) => [api + file, `<img src="${api}${file}">`, `${api}/signed-file?path=a`]
  // These must come back unchanged: a file on another host, and a mention of the folder without a
  // file.
  const others = [`https://other.example/api${file}`, '/api/files/ is a folder']
  answer(200, { data: [...texts('/api'), ...others] })
  expect((await request.apiGet('/clients')).data).toEqual([...texts(base), ...others])
})
