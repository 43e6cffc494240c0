// @vitest-environment jsdom
import { act, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { noBody } from '@/lib/progress/photos/bodyAnalysis'
import { photoSetsOf } from '@/lib/progress/photos/photoSets'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { analyzePhotoUrl } from './analyzeBody'
import { forgetFailedAnalysis, useBodyAnalysisRunner } from './useBodyAnalysisRunner'

// It needs a browser that draws.
vi.mock('./analyzeBody', () => ({ analyzePhotoUrl: vi.fn() }))

test('a photo whose analysis failed is left alone until it is asked for anew; the result is kept on the server', async () => {
  const { owner, anna } = practice()
  const entry = { client_id: anna.id, media_type: 'photo', storage_path: 'https://photos.example/a.jpg' }
  const { data } = await owner.post('/client-media-entries', { ...entry, recorded_date: '2026-03-02' })
  const [photo] = photoSetsOf(anna.id, [data], []).photoSets[0]!.photos
  vi.mocked(analyzePhotoUrl).mockRejectedValueOnce(new Error('image failed'))
  const { result } = await renderHookWithServer(owner, () => {
    const [, setRenders] = useState(0)
    // The same photo twice and a null between them: the single call expected below shows that gaps
    // are skipped and duplicates are analysed once.
    const { pending } = useBodyAnalysisRunner(anna.id, [photo!, null, photo!])
    return { pending, renderAgain: () => act(() => setRenders((last) => last + 1)) }
  })
  await waitFor(() => expect(analyzePhotoUrl).toHaveBeenCalledTimes(1))
  await waitFor(() => expect(result.current.pending).toBe(0))
  // Rendering again passes a new list with the same photo, still without a body. Only the
  // remembered failure keeps it from being analysed a second time.
  result.current.renderAgain()
  expect(analyzePhotoUrl).toHaveBeenCalledTimes(1)

  const found = { ...noBody('test', 300, 400), ok: true }
  vi.mocked(analyzePhotoUrl).mockResolvedValueOnce(found)
  // Forgetting changes no React state, so the hook notices it only with the next render. The fresh
  // result has to be mocked before that.
  forgetFailedAnalysis(photo!)
  result.current.renderAgain()
  // The hook doesn't wait for the saving, so the server is asked repeatedly until the result is
  // there.
  await waitFor(async () =>
    expect((await owner.get(`/clients/${anna.id}/media-entries`)).data[0].ai_meta_json).toEqual({ body: found }),
  )
})
