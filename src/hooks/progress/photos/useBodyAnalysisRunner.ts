import { useEffect, useState } from 'react'
import { queryClient } from '@/lib/core/cache'
import { saveBodyAnalysis } from '@/lib/progress/api'
import { progressPhotosKey } from '@/lib/progress/cache'
import type { BodyAnalysis } from '@/lib/progress/photos/bodyAnalysis'
import type { ProgressPhoto, ProgressPhotos } from '@/lib/progress/photos/photoSets'

type Analysable = ProgressPhoto & { mediaId: string }

/** By media entry, also those that failed: they are tried again when the photo or the page is loaded anew. */
const bodyAnalysisCache = new Map<string, Promise<BodyAnalysis | null>>()
const failedBodyAnalyses = new Set<string>()

/** What a photo shows; null when that is nobody. It is stored with the photo, so that nobody has to look again. */
function analyzeAndStoreBody({ mediaId, url }: Analysable): Promise<BodyAnalysis | null> {
  const known = bodyAnalysisCache.get(mediaId)
  if (known) return known
  const analysis = (async () => {
    const { analyzePhotoUrl } = await import('./analyzeBody')
    const body = await analyzePhotoUrl(url)
    // Unsaved it serves this page all the same, and the next visit looks again.
    saveBodyAnalysis(mediaId, body).catch(() => {})
    return body.ok ? body : null
  })()
  bodyAnalysisCache.set(mediaId, analysis)
  return analysis
}

const isAnalysable = (photo: ProgressPhoto | null): photo is Analysable =>
  Boolean(photo?.mediaId && photo.url && !photo.unavailable)

/** For a photo that could not be loaded, and is asked for anew. */
export function forgetFailedAnalysis({ mediaId }: ProgressPhoto) {
  if (mediaId && failedBodyAnalyses.delete(mediaId)) bodyAnalysisCache.delete(mediaId)
}

const toDo = (photos: (ProgressPhoto | null)[]) => {
  const waiting = photos
    .filter(isAnalysable)
    .filter(({ mediaId, body }) => body === undefined && !failedBodyAnalyses.has(mediaId))
  return [...new Map(waiting.map((photo) => [photo.mediaId, photo])).values()]
}

/** Analyses these photos in the background, one after another, and shows every result at once wherever they are. */
export function useBodyAnalysisRunner(clientId: string, photos: (ProgressPhoto | null)[], enabled = true) {
  const candidates = toDo(photos)
  const key = candidates.map(({ mediaId }) => mediaId).join('|')
  const [pending, setPending] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for the photos, which come as a new list each time
  useEffect(() => {
    if (!enabled || !clientId || !key) return
    let isSuperseded = false
    const run = async () => {
      setPending(candidates.length)
      for (const photo of candidates) {
        const body = await analyzeAndStoreBody(photo).catch(() => undefined)
        if (body === undefined) failedBodyAnalyses.add(photo.mediaId)
        if (isSuperseded) return
        if (body !== undefined) showBody(clientId, photo.mediaId, body)
        setPending((last) => Math.max(0, last - 1))
      }
      setPending(0)
    }
    run()
    return () => {
      isSuperseded = true
      setPending(0)
    }
  }, [clientId, key, enabled])

  return { pending: enabled ? pending : 0 }
}

function showBody(clientId: string, mediaId: string, body: BodyAnalysis | null) {
  queryClient.setQueryData<ProgressPhotos>(progressPhotosKey(clientId), (known) => {
    if (!known) return known
    const photoSets = known.photoSets.map((set) =>
      set.photos.some((photo) => photo.mediaId === mediaId)
        ? { ...set, photos: set.photos.map((photo) => (photo.mediaId === mediaId ? { ...photo, body } : photo)) }
        : set,
    )
    return { ...known, photoSets }
  })
}
