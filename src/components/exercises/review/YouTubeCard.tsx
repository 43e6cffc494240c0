/*
 * Presents one linked video with its title, start time, note, stored copy and player. The card
 * keeps no state of its own: the parent says whether the embedded player is open, and `Player`
 * asks for it through `onOpen`. Removing the link and removing the stored copy are separate
 * actions, the first handled by the parent and the second inside `StoredCopy`.
 */
import { ExternalLink, Play, X } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { formatClock } from '@/lib/base/formats'
import { webLink } from '@/lib/base/links'
import type { YouTubeReference } from '@/lib/exercises/review/records'
import { embedUrlOf, stillUrlOf } from '@/lib/exercises/videoLinks'
import { ExercisePicture } from '../ExercisePicture'
import { StoredCopy } from './StoredCopy'

interface YouTubeCardProps {
  /**
   * Needed by `StoredCopy` alone, which addresses a copy by exercise and video together.
   */
  exerciseId: string
  video: YouTubeReference
  /** Its embedded player is the open one of this exercise. */
  isOpen: boolean
  /**
   * The parent should answer by setting `isOpen` on this card and clearing it on the others; the
   * click itself changes nothing here.
   */
  onOpen: (videoId: string) => void
  onRemove: (videoId: string) => void
  /**
   * Disables the remove button. The parent passes one flag to all its cards, so removing one link
   * blocks the others until it is done.
   */
  isRemoving: boolean
}

/** A linked video: where it begins, the copy on the server, and the player. */
export function YouTubeCard({ exerciseId, video, isOpen, onOpen, onRemove, isRemoving }: YouTubeCardProps) {
  // A missing start counts as 0, and 0 shows no time in the heading.
  const { id, title, start = 0, note } = video
  // The way out to the site is drawn only when this yields a link; the rest of the card doesn't
  // depend on it.
  const link = webLink(video.url)
  return (
    <article className="flex min-w-0 flex-col gap-2 rounded-card border border-border p-3">
      <div className="flex items-start gap-1">
        <h4 className="line-clamp-2 min-w-0 flex-1 py-1 font-medium text-dense" title={title}>
          YouTube · {title}
          {start > 0 && <span className="text-muted-foreground tabular-nums"> · από {formatClock(start)}</span>}
        </h4>
        {link && (
          <Button asChild variant="ghost" size="icon-sm">
            <a
              href={link}
              target="_blank"
              rel="noopener noreferrer"
              title="Άνοιγμα στο YouTube"
              aria-label="Άνοιγμα στο YouTube"
            >
              <ExternalLink />
            </a>
          </Button>
        )}
        <Button
          variant="ghost"
          size="icon-sm"
          title="Αφαίρεση"
          aria-label="Αφαίρεση"
          disabled={isRemoving}
          onClick={() => onRemove(id)}
        >
          <X />
        </Button>
      </div>
      <div className="relative aspect-video overflow-hidden rounded-control bg-black text-white">
        <Player video={video} isOpen={isOpen} onOpen={onOpen} />
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <StoredCopy exerciseId={exerciseId} video={video} />
      </div>
      {note && <p className="text-muted-foreground text-dense [overflow-wrap:anywhere]">{note}</p>}
    </article>
  )
}

function Player({ video, isOpen, onOpen }: Pick<YouTubeCardProps, 'video' | 'isOpen' | 'onOpen'>) {
  // The stored file comes first, even if the embedded player was opened before, then the open
  // player, then the still picture.
  const { id, title, start = 0, file, file_url } = video
  // Both are required: a stored file without an address can't be played here, so it falls through
  // to the embedded player.
  if (file && file_url) {
    return (
      // biome-ignore lint/a11y/useMediaCaption: what is shown here is the movement
      <video
        src={start > 0 ? `${file_url}#t=${start}` : file_url}
        controls
        preload="metadata"
        playsInline
        className="size-full"
      />
    )
  }
  // Mounted on request only, so a page with many videos doesn't load a player for each. When
  // `isOpen` turns false the iframe is unmounted, which also ends its playback.
  if (isOpen) {
    return (
      <iframe
        src={embedUrlOf(id, start)}
        title={title}
        allow="autoplay; encrypted-media; picture-in-picture; fullscreen"
        allowFullScreen
        className="size-full border-0"
      />
    )
  }
  // A failed or missing still leaves the black box behind it, with the play sign on top. The start
  // time needs no mention here, as it is added once the player opens.
  return (
    <button type="button" title="Προβολή" aria-label="Προβολή" onClick={() => onOpen(id)} className="size-full">
      <ExercisePicture url={stillUrlOf(id)} fallback={null} />
      <span className="absolute inset-0 m-auto flex size-12 items-center justify-center rounded-full bg-black/60">
        <Play className="size-5 translate-x-px fill-current" />
      </span>
    </button>
  )
}
