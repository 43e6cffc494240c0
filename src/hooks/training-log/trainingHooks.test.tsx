// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { useClientUnitSystem } from './useClientUnitSystem'
import { useTrainingView } from './useTrainingView'

/**
 * Hands the hooks the app's shared client, the same one that is cleared after each test, so
 * nothing they cache outlives it.
 */
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
)

afterEach(() => {
  vi.unstubAllGlobals()
  queryClient.clear()
})

it('shows a client without units of their own in those of the organisation', async () => {
  // Requests for the organisation's settings say imperial, while the client comes back without
  // `unit_system`, which forces the fallback.
  vi.stubGlobal('fetch', async (url: string) =>
    Response.json({
      success: true,
      data: url.includes('/org-settings') ? { settings_json: { unitSystem: 'imperial' } } : { id: 'c' },
    }),
  )
  const { result } = renderHook(() => useClientUnitSystem('c', 'o'), { wrapper })
  // Neither answer has arrived on the first render, so the last fallback shows.
  expect(result.current).toBe('metric')
  await waitFor(() => expect(result.current).toBe('imperial'))
})

it('every view of the same client follows, others stay', () => {
  // The id 'a' is mounted twice as separate hooks: a change made through the first must reach the
  // second by way of the shared store.
  const [card, dialog, other] = ['a', 'a', 'b'].map((id) => renderHook(() => useTrainingView(id)).result)
  act(() => card!.current[1]('cardio'))
  expect([card, dialog, other].map((view) => view!.current[0])).toEqual(['cardio', 'cardio', 'strength'])
})
