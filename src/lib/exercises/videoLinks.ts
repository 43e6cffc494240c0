import { webLink } from '@/lib/base/links'

const VIDEO_ID =
  /(?:youtu\.be\/|youtube(?:-nocookie)?\.com\/(?:watch\?(?:[^#]*&)?v=|shorts\/|embed\/|live\/|v\/))([\w-]{11})/

const IMAGE_HOST = 'https://img.youtube.com'
const EMBED_HOST = 'https://www.youtube-nocookie.com'

const BROKEN_THUMBNAIL = /^https:\/\/img\.youtube\.com\/vi\/([\w-]{11})[?&][^/]*\/([a-z]+default\.jpg)$/

export const youtubeVideoId = (link: string | null | undefined): string | null => link?.match(VIDEO_ID)?.[1] ?? null

/** Seconds into the video at which a link starts it ("t=90", "t=1m30s", "start=90"); 0 when it names none. */
export function youtubeStart(link: string): number {
  const [, hours, minutes, seconds] = link.match(/[?&#](?:t|start)=(?:(\d+)h)?(?:(\d+)m)?(?:(\d+)s?)?/) ?? []
  return Number(hours ?? 0) * 3600 + Number(minutes ?? 0) * 60 + Number(seconds ?? 0)
}

export function youtubeThumbnailUrl(
  link: string | null | undefined,
  size: 'default' | 'mqdefault' | 'hqdefault' | 'sddefault' | 'maxresdefault' = 'mqdefault',
): string | null {
  const id = youtubeVideoId(link)
  return id && `${IMAGE_HOST}/vi/${id}/${size}.jpg`
}

/** The URL that plays the video in a frame without setting cookies. */
export function youtubeEmbedUrl(link: string | null | undefined): string | null {
  const id = youtubeVideoId(link)
  return id && embedUrlOf(id)
}

export const embedUrlOf = (videoId: string, start = 0): string =>
  `${EMBED_HOST}/embed/${encodeURIComponent(videoId)}?autoplay=1&rel=0${start > 0 ? `&start=${start}` : ''}`

export const stillUrlOf = (videoId: string): string => `${IMAGE_HOST}/vi/${encodeURIComponent(videoId)}/hqdefault.jpg`

/** Repairs pictures stored while links still leaked their query into the URL. */
export function normalizeYoutubeThumbnail<T extends string | null | undefined>(url: T): T | string {
  const parts = url?.match(BROKEN_THUMBNAIL)
  return parts ? `${IMAGE_HOST}/vi/${parts[1]}/${parts[2]}` : url
}

/** Where a click on the video leads: the typed URL if it is one, also when its "https://" is missing. */
export function videoPageUrl(link: string | null | undefined): string | null {
  const id = youtubeVideoId(link)
  return webLink(link) ?? (id && `https://www.youtube.com/watch?v=${id}`)
}

/** The URL of a clip that a player takes as it is, such as an uploaded one. */
export function videoFileUrl(link: string | null | undefined): string | null {
  const url = webLink(link)
  return url && /\.(mp4|m4v|mov|webm)([?#]|$)/i.test(url) ? url : null
}
