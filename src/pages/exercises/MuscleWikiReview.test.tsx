// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Toaster } from '@/components/core/Toaster'
import { queryClient } from '@/lib/core/cache'
import { type CatalogueReviewRow, VIDEO_PIECE_BYTES } from '@/lib/exercises/review/records'
import MuscleWikiReview from './MuscleWikiReview'

/**
 * Vitest moves vi.mock above the imports, so the object that the mock refers to is hoisted with
 * it. Tests change its field instead of replacing it, because the mocked useAuth hands out this
 * very object.
 */
const account = vi.hoisted(() => ({ is_super_admin: true }))
vi.mock('@/hooks/core/useAuth', () => ({ useAuth: () => ({ user: account }) }))

/**
 * Covers some edge cases of a card: no muscle and no equipment appear as "— · bodyweight", and a
 * start of 125 seconds as 2:05.
 */
const squat: CatalogueReviewRow = {
  id: 'squat',
  name: 'Squat',
  muscle: null,
  equipment: [],
  state: 'approved',
  decisions: [{ mw_id: '7', mw_name: 'Barbell Squat', status: 'approved' }],
  suggestions: [{ id: '8', name: 'Front Squat', score: 60, confidence: 'weak', pulled: false }],
  references: [{ id: '7', name: 'Barbell Squat', muscles: ['Quads', 'Glutes'], videos: [], steps: ['Sit down'] }],
  youtube: [{ id: 'vid', url: 'https://youtu.be/vid', title: 'How to squat', start: 125, file: false }],
}
/**
 * A total of 41 at 40 per page makes two pages, so there is a next page to go to.
 */
const reply = {
  exercises: [squat],
  total: 41,
  per_page: 40,
  counts: { all: 363, pending: 41, matched: 3, unmatched: 9, approved: 2, rejected: 1 },
  catalog_size: 30,
}

/**
 * The requests in the order they were made. It is emptied before each test, not replaced, so the
 * helpers can keep referring to it.
 */
const asked: { url: URL; method: string; body: unknown }[] = []
let answer: (url: URL) => Response | undefined

beforeEach(() => {
  account.is_super_admin = true
  asked.length = 0
  answer = () => undefined
  vi.stubGlobal('fetch', async (address: string, { method = 'GET', body }: RequestInit) => {
    // The base makes a bare path parseable; the tests look only at path and query.
    const url = new URL(address, 'http://x')
    // Logged before it is answered, so refused requests are found here too.
    asked.push({ url, method, body })
    // A test's own answer wins. Where that is undefined, a review request gets the reply above and
    // other addresses get an empty list.
    return answer(url) ?? Response.json(url.pathname.endsWith('/review') ? reply : [])
  })
})
afterEach(() => {
  cleanup()
  // The client is shared by the whole module, so a cached review would otherwise spare the next
  // test its request and upset the counts.
  queryClient.clear()
})

const open = () =>
  render(
    <QueryClientProvider client={queryClient}>
      <RouterProvider router={createMemoryRouter([{ path: '/', element: <MuscleWikiReview /> }])} />
      <Toaster />
    </QueryClientProvider>,
  )
const reviewsAsked = () => asked.filter(({ url }) => url.pathname.endsWith('/review')).map(({ url }) => url.search)

it('asks nothing for anybody but the operator', () => {
  account.is_super_admin = false
  open()
  expect(screen.getByText('This area is only available to the platform owner.')).toBeDefined()
  // The notice alone is not enough: the page must not send a request either.
  expect(asked).toEqual([])
})

it('shows where the review stands and what is decided', async () => {
  open()
  await screen.findByText('Σελίδα 1 από 2 · 41 ασκήσεις')
  expect(
    screen.getByText(
      '363 ασκήσεις πλατφόρμας · 2 εγκεκριμένες (0 με link YouTube) · 1 απορριφθείσες · 41 εκκρεμούν · κατάλογος MuscleWiki 30 ονόματα',
    ),
  ).toBeDefined()
  expect(screen.getByText('— · bodyweight')).toBeDefined()
  expect(screen.getByText('· από 2:05')).toBeDefined()
  expect(screen.getByText('Sit down')).toBeDefined()
  expect(screen.getByRole<HTMLButtonElement>('button', { name: /Έγκριση/ }).disabled).toBe(true)
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Απόρριψη' }).disabled).toBe(false)
})

it('starts another search or filter at its first page', async () => {
  open()
  await userEvent.click(await screen.findByRole('button', { name: 'Επόμενη σελίδα' }))
  await userEvent.type(screen.getByPlaceholderText('Αναζήτηση στις δικές μας…'), ' sq ')
  // Waiting for the third request matters, since the search has to arrive before the next page is
  // turned. Four typed characters cause one request, not four.
  await waitFor(() => expect(reviewsAsked()).toHaveLength(3))
  await userEvent.click(screen.getByRole('button', { name: 'Επόμενη σελίδα' }))
  await userEvent.click(screen.getByRole('button', { name: 'Όλες (363)' }))
  await waitFor(() => expect(reviewsAsked()).toHaveLength(5))
  // The search is sent without its outer spaces. Both the new search and the new filter go back
  // from page 2 to page 1, and the filter keeps the search.
  expect(reviewsAsked()).toEqual([
    '?filter=pending&q=&page=1&per_page=40',
    '?filter=pending&q=&page=2&per_page=40',
    '?filter=pending&q=sq&page=1&per_page=40',
    '?filter=pending&q=sq&page=2&per_page=40',
    '?filter=all&q=sq&page=1&per_page=40',
  ])
  // Going back to the earlier filter must not bring back the page 2 that was open there.
  await userEvent.click(screen.getByRole('button', { name: /^Εκκρεμούν/ }))
  await screen.findByText(/^Σελίδα 1 από 2/)
})

it('searches names from the second letter on, and says why a pull failed', async () => {
  // Returns nothing for other addresses, so the review itself still gets the default reply.
  answer = (url) => {
    if (url.pathname.endsWith('/names')) return Response.json([{ id: '9', name: 'Hack Squat', pulled: false }])
    if (url.pathname.includes('/pull/')) return Response.json({ message: 'λείπει το κλειδί' }, { status: 503 })
  }
  open()
  const search = await screen.findByPlaceholderText('Αναζήτηση ονομασίας MuscleWiki…')
  await userEvent.type(search, 'h')
  // One letter must not ask for names; the second one, typed next, does.
  expect(asked.some(({ url }) => url.pathname.endsWith('/names'))).toBe(false)
  await userEvent.type(search, 'a ')
  await userEvent.click(await screen.findByRole('button', { name: 'κατέβασμα Hack Squat' }))
  expect(await screen.findByText('λείπει το κλειδί')).toBeDefined()
  expect(asked.at(-1)!.url.pathname).toBe('/api/admin/musclewiki/pull/9')
  // Unlike the review search, this one keeps the trailing space, which the query string writes as
  // a plus sign.
  expect(asked.find(({ url }) => url.search === '?q=ha+')).toBeDefined()
})

it('keeps a link that was refused in its field', async () => {
  answer = (url) =>
    url.pathname.endsWith('/youtube') ? Response.json({ message: 'Not found' }, { status: 422 }) : undefined
  open()
  const link = await screen.findByLabelText<HTMLInputElement>('Link YouTube')
  await userEvent.type(link, ' example {Enter}')
  // The page shows its own explanation here, not the "Not found" from the reply.
  expect(await screen.findByText('Δεν μοιάζει με σύνδεσμο βίντεο YouTube')).toBeDefined()
  // The field keeps what was typed, spaces included, so it can be corrected; the request below
  // carries the trimmed text.
  expect(link.value).toBe(' example ')
  expect(JSON.parse(String(asked.at(-1)!.body))).toEqual({ exercise_id: 'squat', url: 'example', note: null })
})

it('sends a video piece by piece and stops at the first that fails', async () => {
  // Holds the resolve function of each piece, so the test decides when a piece is finished and can
  // look at the progress in between.
  const answers: ((reply: Response) => void)[] = []
  // Keeps the stub from beforeEach, which goes on serving whatever is not a piece of the file.
  const send = globalThis.fetch
  vi.stubGlobal('fetch', (address: string, options: RequestInit) => {
    if (!address.endsWith('/file')) return send(address, options)
    // Pieces do not pass through the other stub, so they have to be logged here.
    asked.push({ url: new URL(address, 'http://x'), method: 'POST', body: options.body })
    return new Promise<Response>((resolve) => answers.push(resolve))
  })
  open()
  const picker = (await screen.findByText('ανέβασμα βίντεο')).querySelector('input')!
  // Two full pieces and 5 bytes make three pieces, the number expected in the chunks field.
  const file = new File([new Uint8Array(2 * VIDEO_PIECE_BYTES + 5)], 'squat.mp4', { type: 'video/mp4' })
  await userEvent.upload(picker, file)
  const card = screen.getByRole('article')
  expect(await within(card).findByText('0%')).toBeDefined()
  // The second piece must wait for the answer to the first; sending them together would make this
  // 3.
  expect(answers).toHaveLength(1)
  answers[0]!(Response.json({}))
  // One of three pieces is done: 1 / 3 is shown as 33%.
  expect(await within(card).findByText('33%')).toBeDefined()
  answers[1]!(Response.json({ message: 'Ο δίσκος είναι γεμάτος' }, { status: 507 }))
  expect(await screen.findByText('Ο δίσκος είναι γεμάτος')).toBeDefined()
  // Only the pieces have a FormData body, which separates them from the other requests.
  const pieces = asked.filter(({ body }) => body instanceof FormData).map(({ body }) => [...(body as FormData)])
  // Pieces 0 and 1 were sent. Piece 2 is absent, because the refusal of piece 1 ended the upload.
  expect(
    pieces.map((piece) => piece.map(([name, value]) => [name, value instanceof File ? value.size : value])),
  ).toEqual(
    [0, 1].map((chunk) => [
      ['video', VIDEO_PIECE_BYTES],
      ['chunk', String(chunk)],
      ['chunks', '3'],
      ['name', 'squat.mp4'],
    ]),
  )
  // The label is back in place of the progress, so a failed upload does not leave the card stuck
  // at 33%.
  expect(await screen.findByText('ανέβασμα βίντεο')).toBeDefined()
})
