// @vitest-environment jsdom
import { act, fireEvent, screen, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { createWidget, DEFAULT_PROGRESS_LAYOUT, hiddenParts, hiding, type ProgressLayout } from '@/lib/progress/layout'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useProgressLayout } from './useProgressLayout'

const chart = createWidget('metric', [])
/**
 * Compares which widgets there are and in what order, not their settings.
 */
const ids = (layout: ProgressLayout) => layout.map(({ id }) => id).join(' ')
const defaultIds = ids(DEFAULT_PROGRESS_LAYOUT)

/**
 * A board passed in is stored before the hook renders, so its first read finds it. Without one the
 * client has no board and the hook falls back to a default. `stored` asks the server, not the
 * cache.
 */
async function openBoard(widgets?: ProgressLayout) {
  const { owner, anna } = practice()
  const url = `/clients/${anna.id}/progress-layout`
  if (widgets) await owner.put(url, { widgets })
  const { result } = await renderHookWithServer(owner, () => useProgressLayout(anna.id))
  return { board: result, stored: async () => (await owner.get(url)).data.widgets, owner, url }
}

test('edits show at once, reach the server in order, and one that fails takes no later one along', async () => {
  const { board, stored } = await openBoard()
  await waitFor(() => expect(board.current.ready).toBe(true))
  expect([ids(board.current.layout), board.current.isCustomized]).toEqual([defaultIds, false])

  const works = network.fail('PUT /clients/:id/progress-layout')
  // An empty list is still a board of the client's own, so `isCustomized` turns true until the
  // failed save is undone.
  act(() => board.current.change(() => []))
  await screen.findByText('Could not save the Progress layout')
  works()
  await waitFor(() => expect(board.current.isCustomized).toBe(false))

  // While the answers are held back, what shows can only come from the cache. Both edits run
  // before the next render, so the second gets `[chart]` only because `change` reads the cache.
  const letThrough = network.hold('PUT /clients/:id/progress-layout')
  act(() => {
    board.current.change(() => [chart])
    board.current.change((layout) => [...layout, createWidget('daily', layout, 1)])
  })
  await waitFor(() => expect(ids(board.current.layout)).toBe(`${chart.id} daily-1`))
  letThrough()
  await waitFor(async () => expect(ids((await stored()) ?? [])).toBe(`${chart.id} daily-1`))

  act(() => board.current.setAsDefault())
  await waitFor(async () => expect(await stored()).toBeNull())
  // The same widgets now come from the default: the client's own entry became null.
  expect([ids(board.current.layout), board.current.isCustomized]).toEqual([`${chart.id} daily-1`, false])
})

test('a board that was reset to the default can be brought back', async () => {
  const { board, stored } = await openBoard([chart])
  await waitFor(() => expect(board.current.isCustomized).toBe(true))
  act(() => board.current.resetToDefault())
  // The toast comes after the deletion has been answered, so the server needs no waiting for here.
  const undo = await screen.findByRole('button', { name: 'Undo' })
  expect([await stored(), ids(board.current.layout)]).toEqual([null, defaultIds])
  fireEvent.click(undo)
  await waitFor(async () => expect(await stored()).toEqual([chart]))
  expect(ids(board.current.layout)).toBe(chart.id)
})

test('a board that could not be read is not taken for the default', async () => {
  const works = network.fail('GET /clients/:id/progress-layout')
  const { board, owner, url } = await openBoard()
  // This goes past the hook, whose cache knows nothing of it: only a retry can bring the chart.
  await owner.put(url, { widgets: [chart] })
  // A failed read ends the loading too, so `ready` alone doesn't tell that the layout is the
  // stored one.
  await waitFor(() => expect(board.current.ready && board.current.failure).toBeTruthy())
  works()
  const { failure } = board.current
  if (failure) act(() => void failure.retry())
  await waitFor(() => expect(board.current.failure).toBe(false))
  expect(ids(board.current.layout)).toBe(chart.id)
})

test("a client's own board needs no default", async () => {
  // Stays broken for the whole test. `ready` waits for this query as well, but `failure` leaves it
  // out once the client has a board.
  network.fail('GET /progress-layout')
  const { board } = await openBoard([chart])
  await waitFor(() => expect(board.current.ready).toBe(true))
  expect([ids(board.current.layout), board.current.failure]).toEqual([chart.id, false])
})

test('a board that hides something from its client goes on doing so on both buttons', async () => {
  const [glance, ...others] = DEFAULT_PROGRESS_LAYOUT as [ProgressLayout[0], ...ProgressLayout]
  const { board, stored, owner } = await openBoard(hiding([chart, glance], ['nutrition']))
  await waitFor(() => expect(board.current.isCustomized).toBe(true))
  // A function, so that each call reads the latest render.
  const shown = () => [ids(board.current.layout), hiddenParts(board.current.layout), board.current.isCustomized]
  act(() => board.current.resetToDefault())
  await screen.findByText('What the client isn’t shown stays hidden.')
  // The widgets are the default's, yet the board counts as customized: the hiding needs an entry
  // of the client's own.
  expect(shown()).toEqual([defaultIds, ['nutrition'], true])
  expect(hiddenParts(await stored())).toEqual(['nutrition'])

  act(() => board.current.change(() => others))
  // Puts back the default's glance, not the one with the hiding, so the next check has to wait for
  // the saved board to come back.
  act(() => board.current.change((layout) => [...layout, glance]))
  await waitFor(() => expect(hiddenParts(board.current.layout)).toEqual(['nutrition']))
  act(() => board.current.setAsDefault())
  await waitFor(async () => expect((await owner.get('/progress-layout')).data.widgets).not.toBeNull())
  // The client keeps a board of their own, because it differs from the default made of it by what
  // is hidden.
  expect(shown()).toEqual([ids([...others, glance]), ['nutrition'], true])
})
