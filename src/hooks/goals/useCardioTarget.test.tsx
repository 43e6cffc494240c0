// @vitest-environment jsdom
import { waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { beginSubmission } from '@/lib/core/idempotency'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useCardioTarget } from './useCardioTarget'

// The first two cases break the creation of the new note, the third the deletion of the old one,
// which comes after it. In the second the next try brings another text, so 'Zone 2' from the
// failed try has to give way too, not just 'Easy'.
test.each([
  { fails: () => network.loseAnswer('POST /client-goals'), next: 'Zone 2' },
  { fails: () => network.loseAnswer('POST /client-goals'), next: 'Zone 2, outdoors' },
  { fails: () => network.fail('DELETE /client-goals/:id'), next: 'Zone 2' },
])('after a failure half way the next try leaves the note $next, and it alone', async ({ fails, next }) => {
  const { owner, orgId, anna } = practice()
  const { result } = await renderHookWithServer(owner, () => useCardioTarget(anna.id, orgId))
  await waitFor(() => expect(result.current.isLoaded).toBe(true))
  const { target, save } = result.current
  await save.mutateAsync({ target, note: 'Easy' })
  await waitFor(() => expect(result.current.note).toBe('Easy'))

  const form = { isConnected: true }
  // Saves as a form would, within a submission that is told at its end whether it failed. The
  // error is returned and not thrown, with null for success.
  const saveFromForm = async (note: string) => {
    const end = beginSubmission(form)
    const failure = await save.mutateAsync({ target, note }).then(
      () => null,
      (error) => error,
    )
    end(failure !== null)
    return failure
  }
  // Sets up the failure and gives back the function that lifts it, so that only the first try
  // meets it.
  const repair = fails()
  expect(await saveFromForm('Zone 2')).not.toBeNull()
  repair()
  expect(await saveFromForm(next)).toBeNull()
  const goals = (await owner.get(`/clients/${anna.id}/goals`)).data
  // The whole list is compared: a leftover 'Easy' or a second copy of the note would fail here.
  expect(goals.map((goal: { unit: string }) => goal.unit)).toEqual([next])
})

test('what a colleague changes while the target is edited stays, and is never replaced unseen', async () => {
  const { owner, orgId, anna } = practice()
  const { result } = await renderHookWithServer(owner, () => useCardioTarget(anna.id, orgId))
  await waitFor(() => expect(result.current.isLoaded).toBe(true))
  const { target, notes, save } = result.current
  // Kept from before both the colleague's change and the first save, like a form that stays open
  // meanwhile.
  const seen = { target, notes }
  await owner.patch(`/clients/${anna.id}`, { cardio_target_minutes_per_week: 180 })

  // The target equals the one seen, so no numbers are sent and the colleague's 180 stays. Only the
  // note is written.
  await save.mutateAsync({ target, note: 'Easy', seen })
  const stored = async () => (await owner.get(`/clients/${anna.id}`)).data.cardio_target_minutes_per_week
  expect(await stored()).toBe(180)
  // 90 differs from what was seen, so the numbers are sent along with the old ones, which the
  // stored 180 no longer matches.
  await expect(save.mutateAsync({ target: { ...target, minutes_per_week: 90 }, seen })).rejects.toThrow('changed')
  // Here it is the note that is refused: 'Easy' is stored by now, and `seen` was taken before it.
  await expect(save.mutateAsync({ target, note: 'Hard', seen })).rejects.toThrow('changed')
  expect(await stored()).toBe(180)
})
