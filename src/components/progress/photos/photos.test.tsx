// @vitest-environment jsdom
import { act, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, test, vi } from 'vitest'
import { coachingPhasesChanged } from '@/lib/goals/cache'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { ProgressPhotosList } from './ProgressPhotosList'

// The second test replaces size getters on a prototype that the tests in here share, so they must
// be put back after it.
afterEach(() => vi.restoreAllMocks())

/** A client with a front and a side photo in January, and a front and a back photo in March. */
async function withPhotos() {
  const people = practice()
  const { owner, anna, orgId } = people
  // Maps a pose's name to the id the server gave it, which the media entries need.
  const poses: Record<string, string> = {}
  // The place in this array becomes the pose's order, and the tabs of the comparison are expected
  // in that order.
  for (const [order_index, name] of ['Front', 'Side', 'Back'].entries()) {
    poses[name] = (await owner.post('/pose-library', { org_id: orgId, name, order_index })).data.id
  }
  // January lacks Back and March lacks Side. These gaps matter: one makes the thumb numbers differ
  // from the lightbox, the other leaves one side of a comparison without a photo.
  for (const [recorded_date, pose] of [
    ['2026-01-05', 'Front'],
    ['2026-01-05', 'Side'],
    ['2026-03-02', 'Front'],
    ['2026-03-02', 'Back'],
  ] as const) {
    const storage_path = `https://photos.example/${pose}-${recorded_date}.jpg`
    const photo = { client_id: anna.id, media_type: 'photo', storage_path, recorded_date, pose_id: poses[pose] }
    await owner.post('/client-media-entries', photo)
  }
  return people
}

/**
 * The days in the order they stand on screen, read from the heading of each card.
 */
const days = () => screen.getAllByRole('heading', { level: 3 }).map((day) => day.textContent)

test('photos are listed day by day and open over the screen; a failed read is no empty list', async () => {
  const { owner, anna } = await withPhotos()
  // The read fails until `mend` is called, so the list has to show the failure first and recover
  // through its own button.
  const mend = network.fail('GET /clients/:id/media-entries')
  await renderWithServer(owner, <ProgressPhotosList clientId={anna.id} />)
  expect(await screen.findByText('The photos could not be loaded', {}, { timeout: 20_000 })).toBeTruthy()
  mend()
  await userEvent.click(screen.getByRole('button', { name: 'Try again' }))

  expect(await screen.findByText('2 sets')).toBeTruthy()
  expect(days()).toEqual(['March 2, 2026', 'January 5, 2026'])
  await userEvent.click(screen.getByRole('button', { name: 'Newest First' }))
  expect(days()).toEqual(['January 5, 2026', 'March 2, 2026'])

  // March has no Side photo, but its placeholder keeps the second place, so Back is the third
  // thumb and yet photo 2 of 2 when opened.
  await userEvent.click(screen.getByRole('button', { name: 'Photo 3: Back' }))
  const lightbox = within(screen.getByRole('dialog', { name: 'Back' }))
  expect(lightbox.getByText('March 2, 2026 · Photo 2 of 2')).toBeTruthy()
  // Right on the last photo stays there and left then leads to the first. If the steps wrapped
  // round, this would end on photo 2 again.
  await userEvent.keyboard('{ArrowRight}{ArrowLeft}')
  expect(screen.getByText('March 2, 2026 · Photo 1 of 2')).toBeTruthy()
})

test('two days are compared pose by pose, and a mark that was not saved is not shown; a new phase is', async () => {
  // There is no layout here, but the photos need a frame.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(1280)
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(700)
  const { owner, anna } = await withPhotos()
  // Weighed one day after the March photos; nothing is entered near the January ones.
  const entries = [{ metric_key: 'sys-weight', recorded_date: '2026-03-03', value: 68 }]
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  await renderWithServer(owner, <ProgressPhotosList clientId={anna.id} />)
  await userEvent.click(await screen.findByRole('button', { name: 'Open Compare' }))

  const before = within(await screen.findByRole('region', { name: 'Before' }, { timeout: 20_000 }))
  const after = within(screen.getByRole('region', { name: 'After' }))
  expect(screen.getAllByRole('tab').map((tab) => tab.textContent)).toEqual(['Front', 'Side', 'Back'])
  expect(before.getByRole('img', { name: 'Front Jan 5, 2026' })).toBeTruthy()
  // Nobody knows what she weighed in January.
  expect(await before.findByText(/No weigh-ins that week/)).toBeTruthy()
  // An unknown weight must not pass for a change of zero.
  expect(screen.queryByText(/^[+-]?0\.0 kg/)).toBeNull()
  // Moves from Front to Side, the pose that March lacks.
  await userEvent.keyboard('{ArrowDown}')
  expect(after.getByText('No Side photo on Mar 2, 2026')).toBeTruthy()

  const favourite = before.getByRole('button', { name: 'Favourite' })
  // While the save fails, the button must end up unpressed again, and the same click must work
  // once the server is mended.
  const mend = network.fail('PUT /clients/:id/progress-photos/marks')
  await userEvent.click(favourite)
  expect(await screen.findByText('Failed to save the mark')).toBeTruthy()
  expect(favourite.getAttribute('aria-pressed')).toBe('false')
  mend()
  await userEvent.click(favourite)
  expect(await screen.findByRole('button', { name: '★ Jan 5 vs latest' })).toBeTruthy()

  await userEvent.click(screen.getByRole('button', { name: 'Swap sides' }))
  // The star belongs to the day, so it moves to the other side with it.
  expect(after.getByText('Jan 5, 2026 ★')).toBeTruthy()
  await userEvent.keyboard('{Escape}')
  expect(screen.queryByRole('dialog', { name: 'Compare progress photos' })).toBeNull()

  // February 23 to March 2, 2026 is 7 days, so the March photos fall on the first day of week 2.
  const phase = { phase_type: 'fat_loss', status: 'active', start_date: '2026-02-23', planned_weeks: 12 }
  await owner.post(`/clients/${anna.id}/coaching-phases`, phase)
  // The phase was posted straight to the server, past the page, so the cache has to be told before
  // the dialog opens again.
  await act(() => coachingPhasesChanged(anna.id))
  await userEvent.click(screen.getByRole('button', { name: 'Open Compare' }))
  expect(await screen.findByText('Fat Loss · week 2')).toBeTruthy()
})
