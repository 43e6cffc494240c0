/*
 * Plays one video beside the list of all and shows the client's note on it. The parent owns the
 * choice: a click on a row or an arrow key anywhere in the document sends an id up through
 * `onSelect`, and the id that comes back as a prop picks the video. The id serves as the player's
 * key, so each video gets a fresh player. A click scrolls the player into sight, while a key
 * scrolls the list to the new row.
 */
import { RotateCcw, Video } from 'lucide-react'
import { useEffect, useEffectEvent, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'
import type { TechniqueVideo } from '@/lib/progress/videos'
import { PlayableVideo, videoDate } from './VideoThumbnail'

interface TechniqueVideoPlayerProps {
  /**
   * Newest first, since the first one is shown when nothing is chosen. Must not be empty.
   */
  videos: TechniqueVideo[]
  /** The newest one is shown while there is none. */
  selectedId: string | undefined
  onSelect: (id: string) => void
}

/**
 * Right and down go on to the next row, left and up go back. Any other key gives undefined.
 */
const STEPS: Record<string, number> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 }

/**
 * In a field the arrows move the caret or change the option, so the player must leave them alone
 * there.
 */
const isTyping = (target: EventTarget | null) =>
  target instanceof HTMLElement && (target.isContentEditable || target.matches('input, textarea, select'))

/** One video to play, next to the list of all. */
export function TechniqueVideoPlayer({ videos, selectedId, onSelect }: TechniqueVideoPlayerProps) {
  // Both no id and an id that is not in the list give -1 here, which becomes 0, the first row.
  const index = Math.max(
    0,
    videos.findIndex(({ id }) => id === selectedId),
  )
  // The index is at least 0 and within the list, so this holds as long as there is one video.
  const current = videos[index]!
  const list = useRef<HTMLUListElement>(null)
  const player = useRef<HTMLDivElement>(null)

  function handleChoice(id: string) {
    onSelect(id)
    // On a phone the list is below the player, which may be out of sight by then.
    player.current?.scrollIntoView({ block: 'nearest' })
  }

  // The listener is added once, on mount. As an effect event this still sees the `index`, `videos`
  // and `onSelect` of the latest render; a plain closure would keep stepping from the video that
  // was first shown.
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    const step = STEPS[event.key]
    // With Alt, Ctrl or Meta held, the key is left to the browser, where Alt and left may mean
    // going back.
    if (!step || event.altKey || event.ctrlKey || event.metaKey || isTyping(event.target)) return
    // Comes before the check for a next video, so that at the ends of the list the key does not
    // scroll the page either.
    event.preventDefault()
    const next = videos[index + step]
    // Index -1 and an index equal to the length both give undefined, so the steps stop at the
    // ends.
    if (!next) return
    onSelect(next.id)
    // The list has one child per video in the same order, so the index of the video is also that
    // of its row.
    list.current?.children[index + step]?.scrollIntoView({ block: 'nearest' })
  })
  useEffect(() => {
    // Before the player itself, which would wind the video.
    const listener = (event: KeyboardEvent) => handleKey(event)
    document.addEventListener('keydown', listener, { capture: true })
    // Removal has to name `capture` too, or the listener would stay on the document.
    return () => document.removeEventListener('keydown', listener, { capture: true })
  }, [])

  return (
    <div className="grid gap-4 md:h-full md:grid-cols-[minmax(0,1fr)_minmax(15rem,20rem)]">
      <div ref={player} className="flex min-h-0 min-w-0 items-center justify-center rounded-card bg-black/90 md:h-full">
        <PlayableVideo
          key={current.id}
          url={current.url}
          controls
          playsInline
          aria-label={`Video of ${videoDate(current)}`}
          className="max-h-[60dvh] max-w-full md:h-full md:max-h-full"
        >
          {(retry) => (
            <div className="m-4 flex aspect-9/16 h-[50dvh] max-h-full flex-col items-center justify-center gap-3 rounded-control bg-white/10 p-4 text-center text-sm text-white/80">
              Video unavailable
              {retry && (
                <Button variant="secondary" size="sm" onClick={retry}>
                  <RotateCcw />
                  Retry
                </Button>
              )}
            </div>
          )}
        </PlayableVideo>
      </div>
      <div className="flex min-h-0 min-w-0 flex-col gap-3">
        <p className="text-muted-foreground text-xs touch:hidden">← → to change video</p>
        <ul ref={list} aria-label="Videos" className="grid min-h-0 content-start gap-1 md:overflow-y-auto">
          {videos.map((video) => (
            <VideoRow key={video.id} video={video} isCurrent={video === current} onSelect={handleChoice} />
          ))}
        </ul>
        {current.note && (
          <section className="shrink-0 rounded-control border border-border bg-muted/50 p-3 max-md:order-first md:max-h-[40%] md:overflow-y-auto">
            <h3 className="mb-1 font-semibold text-heading">Client's note</h3>
            <p className="wrap-anywhere whitespace-pre-line text-sm">{current.note}</p>
          </section>
        )}
      </div>
    </div>
  )
}

interface VideoRowProps {
  video: TechniqueVideo
  isCurrent: boolean
  onSelect: (id: string) => void
}

function VideoRow({ video, isCurrent, onSelect }: VideoRowProps) {
  const { id, name, note } = video
  // A row has space for the first line only: "Felt heavy.\nIs it deep enough?" gives "Felt
  // heavy.". An empty first line is not drawn, though the "Note" mark still is.
  const firstLine = note?.split('\n', 1)[0]
  return (
    <li>
      <button
        type="button"
        aria-current={isCurrent || undefined}
        onClick={() => onSelect(id)}
        className={cn(
          'flex w-full items-start gap-2.5 rounded-control px-2.5 py-2 text-left text-dense hover:bg-accent touch:min-h-11',
          isCurrent && 'bg-primary/6 hover:bg-primary/10',
        )}
      >
        <Video className={cn('mt-0.5 size-4 shrink-0 text-muted-foreground', isCurrent && 'text-primary')} />
        <span className="min-w-0 flex-1">
          <span className="block font-medium">{videoDate(video)}</span>
          {firstLine && <span className="wrap-anywhere block text-xs">{firstLine}</span>}
          {name && <span className="wrap-anywhere block text-muted-foreground text-xs">{name}</span>}
        </span>
        {note && (
          <span className="shrink-0 rounded-[4px] bg-muted px-1.5 py-0.5 text-caption text-muted-foreground">Note</span>
        )}
      </button>
    </li>
  )
}
