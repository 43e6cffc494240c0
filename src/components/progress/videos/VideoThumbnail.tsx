/*
 * Draws a video as a tile that is one button, and supplies the video element that copes with an
 * address that is empty or fails. VideoThumbnail lays the date, a play mark and a note mark over a
 * muted PlayableVideo, which serves as a still picture. PlayableVideo remembers the address that
 * failed last and leaves it to its caller to draw what stands in its place.
 */
import { Play } from 'lucide-react'
import { type ComponentProps, type ReactNode, useState } from 'react'
import { formatMonthDayYear } from '@/lib/base/dayTexts'
import type { TechniqueVideo } from '@/lib/progress/videos'

/**
 * A video without a date still gets words that fit after "Open video of".
 */
export const videoDate = ({ date }: TechniqueVideo) => (date ? formatMonthDayYear(date) : 'an unknown day')

interface VideoThumbnailProps {
  video: TechniqueVideo
  onOpen: (id: string) => void
}

/**
 * The video takes neither the pointer nor the focus, so the button around it is the one thing to
 * press. The `retry` is left unused here, since HTML allows no button inside a button.
 */
export const VideoThumbnail = ({ video, onOpen }: VideoThumbnailProps) => (
  <button
    type="button"
    aria-label={`Open video of ${videoDate(video)}`}
    onClick={() => onOpen(video.id)}
    className="group relative h-full w-full overflow-hidden rounded-control bg-muted text-left"
  >
    <PlayableVideo
      // A moment into it, since some browsers show nothing before they play.
      url={video.url && `${video.url}#t=0.1`}
      muted
      playsInline
      tabIndex={-1}
      className="pointer-events-none size-full object-cover"
    >
      {() => (
        <span className="grid size-full place-items-center px-0.5 pt-1 pb-10 text-center text-micro text-muted-foreground">
          Video unavailable
        </span>
      )}
    </PlayableVideo>
    {video.url && (
      <span className="absolute inset-x-0 top-0 bottom-10 grid place-items-center">
        <span className="grid size-8 place-items-center rounded-full bg-black/50 text-white transition-colors group-hover:bg-black/70">
          <Play className="size-4 fill-current" />
        </span>
      </span>
    )}
    <span className="absolute inset-x-0 bottom-0 flex flex-wrap items-end justify-between gap-x-1 bg-linear-to-t from-black/75 to-transparent px-1.5 pt-5 pb-1 text-caption text-white">
      {videoDate(video)}
      {video.note && <span className="rounded-[4px] bg-white/25 px-1 text-micro">Note</span>}
    </span>
  </button>
)

/**
 * `onError` is left out because the component needs it to notice a failure.
 */
interface PlayableVideoProps extends Omit<ComponentProps<'video'>, 'src' | 'onError' | 'children'> {
  /** Empty when there is nothing to play. */
  url: string
  /** Stands there when it can't be played. One that broke off, as without a connection, has a `retry`. */
  children: (retry?: () => void) => ReactNode
}

export function PlayableVideo({ url, children, ...props }: PlayableVideoProps) {
  // Holds the address that failed, not a plain flag, so another `url` is tried at once without a
  // reset.
  const [brokenUrl, setBrokenUrl] = useState('')
  // Comes before the check for a failure, so that a video without an address gets no retry.
  if (!url) return children()
  // The retry forgets the failure, and the next render mounts a new video element that tries
  // again.
  if (url === brokenUrl) return children(() => setBrokenUrl(''))
  return <video src={url} preload="metadata" onError={() => setBrokenUrl(url)} {...props} />
}
