/*
 * Saves a YouTube link for an exercise and turns saved links into what is shown. What was typed is
 * first reduced to a video id, then a title is asked for over the network, and a synchronous
 * transaction inserts or updates the row. The row's id comes from exercise and video together, so
 * the same video can belong to several exercises but is kept once in each. A failed title request
 * doesn't stop the saving.
 */
import { z } from 'zod'
import { webLink } from '@/lib/base/links'
import type { YouTubeReference, YouTubeSaveResult } from '@/lib/exercises/review/records'
import { youtubeStart, youtubeVideoId } from '@/lib/exercises/videoLinks'
import type { Call } from '../../../app'
import { invalid } from '../../../errors'
import { pairId, platformExercise, type VideoLink, videoLinks } from './records'

const PATIENCE_MS = 4000
/** Where titles are asked for; VIDEO_TITLES_URL names another place for trials without the internet. */
const titlesUrl = () => process.env.VIDEO_TITLES_URL ?? 'https://www.youtube.com/oembed'

const linkBody = z.object({
  exercise_id: z.string(),
  url: z.string().trim().max(2000),
  note: z.string().trim().max(500).nullish(),
})

/** Keeps a link for an exercise. The same video again updates what was kept. */
export async function saveVideoLink({ store, body }: Call): Promise<YouTubeSaveResult> {
  const { exercise_id, url: typed, note } = linkBody.parse(body)
  platformExercise(store, exercise_id)
  const video_id = youtubeVideoId(typed)
  if (!video_id) throw invalid('url', 'Δεν μοιάζει με σύνδεσμο βίντεο YouTube')
  // Asked before the transaction opens, because its callback is synchronous and can't wait for a
  // reply.
  const found = await titleOf(video_id)

  return store.transaction(() => {
    const id = pairId(exercise_id, video_id)
    const before = store.get(videoLinks, id)
    // A title found now wins, then the one kept earlier, then the bare video id, so a failed
    // request doesn't wipe out a good title.
    const title = found ?? before?.title ?? video_id
    const start = youtubeStart(typed)
    const url = isYouTubeUrl(typed) ? typed : watchUrl(video_id, start)
    // An empty or absent note is stored as null, so saving again without a note clears the earlier
    // one.
    const link = { exercise_id, video_id, url, title, start, note: note || null }
    if (before) store.update(videoLinks, id, link)
    else store.insert(videoLinks, { id, ...link })
    return { title_found: found !== null, updated: before !== undefined, title }
  })
}

/** Asks with the video's id alone, never with the URL that somebody typed. */
async function titleOf(videoId: string): Promise<string | null> {
  const query = new URLSearchParams({ format: 'json', url: watchUrl(videoId, 0) })
  try {
    const reply = await fetch(`${titlesUrl()}?${query}`, { signal: AbortSignal.timeout(PATIENCE_MS) })
    const { title } = (await reply.json()) as { title?: unknown }
    // An error reply that is valid JSON gets this far, hence the check of ok. One that isn't JSON
    // throws above and ends as null too.
    return reply.ok && typeof title === 'string' && title.trim() ? title.trim().slice(0, 300) : null
  } catch {
    return null
  }
}

const watchUrl = (videoId: string, start: number) =>
  `https://www.youtube.com/watch?v=${videoId}${start > 0 ? `&t=${start}` : ''}`

/** A text may name a video somewhere and still lead elsewhere. */
const isYouTubeUrl = (text: string) =>
  webLink(text) === text && /(^|\.)(youtube\.com|youtube-nocookie\.com|youtu\.be)$/.test(hostOf(text))
/**
 * The constructor throws on text that is no URL; an empty host simply fails the pattern.
 */
const hostOf = (url: string) => (URL.canParse(url) ? new URL(url).hostname : '')

export const shownVideo = (link: VideoLink): YouTubeReference => ({
  id: link.video_id,
  url: link.url,
  title: link.title,
  start: link.start,
  note: link.note ?? undefined,
  file: Boolean(link.file_path),
  file_url: link.file_path ?? undefined,
})
