// @vitest-environment jsdom
import { act, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { ImportJob, ImportMapping } from '@/lib/import/jobs/records'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useImportReview } from './useImportReview'

/**
 * Hoisted because `vi.mock` is moved above the imports, and its factory needs this function.
 */
const preview = vi.hoisted(() => vi.fn())
// Replaces the preview request alone; the rest of the module stays real.
vi.mock('@/lib/import/jobs/api', async (original) => ({ ...(await original()), previewImportMapping: preview }))

test('what is shown before an import counts as old from the first change on, until the server has told anew', async () => {
  const job = {
    id: 'import',
    mapping: { sheets: [{ sheet_index: 0, action: 'import', disposition: 'template' }] } as unknown as ImportMapping,
    preview: { intent: ['“Base” goes to your program library'] },
  } as ImportJob & { mapping: ImportMapping }
  // Nothing is left from an earlier review, so the hook starts with the proposed mapping.
  const left = { current: null }
  const { result } = await renderHookWithServer(practice().owner, () => useImportReview(job, left))
  expect(result.current.isRefreshing).toBe(false)

  preview.mockResolvedValue({ intent: ['“Base” becomes the current one of Nora'] })
  const [sheet] = job.mapping.sheets
  act(() => result.current.changeSheet(0, { ...sheet!, disposition: 'assign' }))
  // The request is still held back by the debounce, so the old preview stays on screen, marked as
  // being refreshed.
  expect(result.current).toMatchObject({ isRefreshing: true, preview: job.preview })
  // By default `waitFor` keeps looking for one second, which covers the hook's 700 ms of waiting.
  await waitFor(() => expect(result.current.isRefreshing).toBe(false))
  expect(result.current.preview.intent).toEqual(['“Base” becomes the current one of Nora'])
})
