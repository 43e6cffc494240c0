// @vitest-environment jsdom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { MemoryRouter, useNavigate } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import type { DirtyGuard } from '../editing/dirtyGuards'
import { useClientTab } from './useClientTab'

afterEach(cleanup)

function open(url: string, guards: DirtyGuard[] = []) {
  // Plays the user's answer: without a dirty guard the tab may go, with one the user stays.
  const confirmLeave = vi.fn(async (guard?: DirtyGuard) => !guard)
  const { result } = renderHook(
    () => {
      const [tab, changeTab] = useClientTab(new Set(guards), confirmLeave)
      return { tab, changeTab, follow: useNavigate() }
    },
    { wrapper: ({ children }) => <MemoryRouter initialEntries={[url]}>{children}</MemoryRouter> },
  )
  const shows = (tab: string) => waitFor(() => expect(result.current.tab).toBe(tab))
  return { result, shows, confirmLeave }
}

test('a link to the tab that an earlier link named opens it again after clicks', async () => {
  const { result, shows } = open('/clients/a?tab=training&t=1')
  await shows('training')
  await act(() => result.current.changeTab('nutrition'))
  await shows('nutrition')
  // `tab` in the URL is still `training`, since the click left it alone. Just `t` differs, and
  // that must be enough to open the tab again.
  act(() => void result.current.follow('/clients/a?tab=training&t=2'))
  await shows('training')
  // A name that is no tab falls back to the overview.
  act(() => void result.current.follow('/clients/a?tab=unknown'))
  await shows('overview')
})

test('unsaved changes are asked about before a click or a link takes their tab away', async () => {
  const unsaved = { isDirty: () => true, save: async () => true }
  const { result, shows, confirmLeave } = open('/clients/a?tab=training', [unsaved])
  // The first render asked nothing, because the URL names the tab that is already open. So the two
  // calls expected below are this click and the link after it.
  await act(() => result.current.changeTab('nutrition'))
  act(() => void result.current.follow('/clients/a?tab=calendar'))
  await waitFor(() => expect(confirmLeave).toHaveBeenCalledTimes(2))
  expect(confirmLeave).toHaveBeenCalledWith(unsaved)
  // The URL says `calendar` by now, but the refused tab change leaves `training` open.
  await shows('training')
})
