/*
 * Wraps the admin endpoints with which platform exercises are matched to catalogue entries and
 * YouTube videos. Most functions are one request each; the video upload sends a series of them.
 * Reply types are casts without a check at run time, so they must be kept in step with the server
 * by hand. The query cache is not touched here: reviewChanged and entryPulled refresh it.
 */
import { apiDelete, apiGet, apiPost, apiPostForm, path } from '@/lib/core/request'
import {
  type CatalogueDecision,
  type CatalogueName,
  type CatalogueReference,
  type CatalogueReview,
  type PullResult,
  pieceCount,
  type ReviewFilter,
  VIDEO_PIECE_BYTES,
  type YouTubeSaveResult,
} from './records'

/** These endpoints return the bare object or list, without the usual envelope. */
const bare = <T>(reply: Promise<unknown>) => reply as Promise<T>

const REVIEW = '/admin/musclewiki'

export const fetchReview = (filter: ReviewFilter, search: string, page: number, signal?: AbortSignal) =>
  bare<CatalogueReview>(
    apiGet(`${REVIEW}/review`, { filter, q: search, page: String(page), per_page: '40' }, { signal }),
  )

export const searchCatalogueNames = (search: string, signal?: AbortSignal) =>
  bare<CatalogueName[]>(apiGet(`${REVIEW}/names`, { q: search }, { signal }))

/** Each pull costs calls to the outside catalogue: one, and one for each clip. */
export const pullCatalogueEntry = (entryId: string) => bare<PullResult>(apiPost(REVIEW + path`/pull/${entryId}`))

export const fetchCatalogueReference = (entryId: string) =>
  bare<CatalogueReference>(apiGet(REVIEW + path`/reference/${entryId}`))

/**
 * Both ids are needed, because a status belongs to an entry as seen from one exercise.
 */
export const decideOnEntry = (entryId: string, exerciseId: string, status: CatalogueDecision['status']) =>
  apiPost(REVIEW + path`/${entryId}/decision`, { exercise_id: exerciseId, status })

export const undoDecision = (entryId: string, exerciseId: string) =>
  apiDelete(REVIEW + path`/${entryId}/decision/${exerciseId}`)

export const saveYouTubeReference = (exerciseId: string, url: string, note: string | null) =>
  bare<YouTubeSaveResult>(apiPost(`${REVIEW}/youtube`, { exercise_id: exerciseId, url, note }))

export const removeYouTubeReference = (exerciseId: string, videoId: string) =>
  apiDelete(REVIEW + path`/youtube/${exerciseId}/${videoId}`)

/** Sends a video piece by piece, each after the server has taken the one before. A failure ends it. */
export async function uploadReferenceVideo(
  exerciseId: string,
  videoId: string,
  file: File,
  onProgress: (percent: number) => void,
): Promise<void> {
  // A file of 45 MiB makes 3 pieces of 20, 20 and 5 MiB, and the progress reads 33, 67 and 100.
  const pieces = pieceCount(file.size)
  for (let piece = 0; piece < pieces; piece++) {
    const start = piece * VIDEO_PIECE_BYTES
    const form = new FormData()
    // slice stops at the end of the file, so the last piece may be shorter. It would lose the
    // file's type if that were not passed on.
    form.append('video', file.slice(start, start + VIDEO_PIECE_BYTES, file.type), file.name)
    // Counts from 0, while 'chunks' is the total: the last of 3 pieces is 2.
    form.append('chunk', String(piece))
    form.append('chunks', String(pieces))
    form.append('name', file.name)
    // If this throws, the progress stays at the last piece taken, and a new call starts again from
    // piece 0.
    await apiPostForm(REVIEW + path`/youtube/${exerciseId}/${videoId}/file`, form)
    onProgress(Math.round(((piece + 1) / pieces) * 100))
  }
}

export const removeReferenceVideo = (exerciseId: string, videoId: string) =>
  apiDelete(REVIEW + path`/youtube/${exerciseId}/${videoId}/file`)
