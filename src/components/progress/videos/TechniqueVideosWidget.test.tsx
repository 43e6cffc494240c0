// @vitest-environment jsdom
import { fireEvent, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { mediaEntries } from '../../../../server/rooms/progress/mediaEntries'
import { TechniqueVideosWidget } from './TechniqueVideosWidget'

/**
 * Plays the part of the board: opening a video swaps the small widget for the large one. They sit
 * in different branches, so the widget is mounted anew and the choice has to outlive that.
 */
function Card({ clientId }: { clientId: string }) {
  const [isLarge, setIsLarge] = useState(false)
  return isLarge ? (
    <>
      <input aria-label="Elsewhere" />
      <TechniqueVideosWidget clientId={clientId} maximized />
    </>
  ) : (
    <TechniqueVideosWidget clientId={clientId} onOpenVideo={() => setIsLarge(true)} />
  )
}

test('a video opens beside the list and its note, and the arrow keys lead to the others', async () => {
  // The test environment does no layout and would report sizes of 0.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(320)
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(420)
  const { owner, store, orgId, anna } = practice()
  // Deliberately out of order. The list should run deadlift, row, squat, press: newest day first,
  // and within one day the later entry first.
  const videos = [
    ['2025-01-05', 'https://videos.example/squat.mp4', 'Felt heavy.\nIs it deep enough?'],
    ['2025-01-04', 'org/videos/press.mp4', '  '],
    ['2025-01-06', 'https://videos.example/row.mp4', null],
    ['2025-01-06', 'https://videos.example/deadlift.mp4', null],
  ]
  for (const [recorded_date, storage_path, client_note] of videos) {
    // The file's name, by which the rows are told apart below.
    const metadata_json = { original_name: `${storage_path!.split('/').pop()}` }
    const own = { org_id: orgId, client_id: anna.id, media_type: 'video', source_type: 'manual' }
    store.insert(mediaEntries, { ...own, recorded_date, storage_path, client_note, metadata_json } as never)
  }
  await renderWithServer(owner, <Card clientId={anna.id} />)
  const user = userEvent.setup()
  await user.click(await screen.findByRole('button', { name: 'Open video of Jan 5, 2025' }))

  const current = () => screen.getByRole('button', { current: true }).textContent
  expect(current()).toContain('Felt heavy.')
  // The row shows only the first line of the note; the whole of it stands beside the player.
  expect(current()).not.toContain('deep enough')
  expect(screen.getByText("Client's note").parentElement!.textContent).toContain('Is it deep enough?')

  await user.keyboard('{ArrowDown}')
  expect(current()).toContain('press.mp4')
  // `getByText` throws when nothing is found, so this line is a check too.
  screen.getByText('Video unavailable')
  // The note of this video is two spaces, which counts as none.
  expect(screen.queryByText("Client's note")).toBeNull()
  await user.keyboard('{ArrowRight}')
  expect(current(), 'there is no older one').toContain('press.mp4')

  // Typing leaves the focus in the field, and the arrow must not change the video. The blur then
  // lets the next keys come from the body.
  await user.type(screen.getByLabelText('Elsewhere'), '{ArrowLeft}')
  expect(current()).toContain('press.mp4')
  screen.getByLabelText('Elsewhere').blur()
  // Two steps back, one by each key: from press to squat, then to row.
  fireEvent.keyDown(document.body, { key: 'ArrowLeft' })
  fireEvent.keyDown(document.body, { key: 'ArrowUp' })
  expect(current()).toContain('row.mp4')
  fireEvent.keyDown(document.body, { key: 'ArrowUp' })
  expect(current(), 'of one day the last comes first').toContain('deadlift.mp4')
})
