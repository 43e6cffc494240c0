// @vitest-environment jsdom
import { act, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { propose } from '../../../server/rooms/assistant/suggestions'
import { useAiApprovals } from './useAiApprovals'
import { useMuteAiFeature } from './useAiPreferences'

test('a kind of suggestion that is switched off no longer waits for a decision, without a reload', async () => {
  const { owner, store, orgId, anna } = practice()
  const feature = 'onboarding_digest'
  // Put straight into the store, so that one proposal waits before anything is muted.
  propose(store, { org_id: orgId, client_id: anna.id, feature, payload: { welcome_message: 'Hi Anna!' } })
  const { result } = await renderHookWithServer(owner, () => ({ waiting: useAiApprovals(), mute: useMuteAiFeature() }))
  // The proposal must have been loaded first, or the empty list at the end would prove nothing.
  await waitFor(() => expect(result.current.waiting.data).toHaveLength(1))
  await act(() => result.current.mute.mutateAsync({ feature, muted: true }))
  // Nothing here refetches by hand: the list empties because muting invalidates the approvals
  // query.
  await waitFor(() => expect(result.current.waiting.data).toEqual([]))
})
