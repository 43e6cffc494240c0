// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import { queryClient } from '@/lib/core/cache'
import { useOrgMetrics } from './useOrgMetrics'

/**
 * The built-in metrics as a server would return them once seeded.
 */
const builtIn = SYSTEM_METRICS.map((metric) => ({ ...metric, is_system: true }))
const request = vi.fn<(url: string, options: RequestInit) => Promise<Response>>()
const calls = (method: string) => request.mock.calls.filter(([, options]) => options.method === method)

// The query client is shared by the cases, so a list cached by one would spare the next its first
// request.
beforeEach(() => {
  queryClient.clear()
  request.mockReset()
  vi.stubGlobal('fetch', request)
})

// The last value is the number of seeds expected. The retired category case has the full number of
// metrics, so counting them would not be enough to notice it.
it.each([
  ['none', [], 1],
  ['some', builtIn.slice(0, 30), 1],
  ['one in a retired category', [{ ...builtIn[0], category: 'steps' }, ...builtIn.slice(1)], 1],
  ['all', builtIn, 0],
])('with %s of the built-in metrics it seeds as often as needed, and never twice', async (_which, metrics, seeds) => {
  // Makes a new response for each request, as a body can be read only once. The list stays
  // incomplete even after a seed, which would tempt the hook to seed again.
  request.mockImplementation(async () => Response.json({ success: true, data: metrics }))
  const wrapper = ({ children }: { children: React.ReactNode }) => (
    <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
  )
  const { result } = renderHook(() => useOrgMetrics('org-1'), { wrapper })
  // After a seed the list is read again; the server of this test never mends it.
  await waitFor(() => expect(calls('GET')).toHaveLength(1 + seeds))
  // Seeds are counted only after the second read has settled, so that one triggered by it would
  // show.
  await waitFor(() => expect(result.current.isFetching).toBe(false))
  expect(calls('POST')).toHaveLength(seeds)
  for (const [, options] of calls('POST')) {
    // A seed sends the whole built-in set, also when 30 of them are there already.
    const { metrics: rows } = JSON.parse(`${options.body}`)
    expect(rows).toHaveLength(SYSTEM_METRICS.length)
    expect(rows[0]).toMatchObject({ org_id: 'org-1', key: 'sys-height', is_system: true })
  }
})
