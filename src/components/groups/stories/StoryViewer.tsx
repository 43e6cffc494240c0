import { ChevronLeft, ChevronRight, Video, X } from 'lucide-react'
import { type MouseEvent, useEffect, useEffectEvent, useState } from 'react'
import { TimeAgo } from '@/components/chat/messages/TimeAgo'
import { Avatar } from '@/components/ui/Avatar'
import { Dialog, DialogClose, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { webLink } from '@/lib/base/links'
import { initialsOf } from '@/lib/base/names'
import { memberName } from '@/lib/groups/members'
import type { GroupStory } from '@/lib/groups/records'

interface StoryViewerProps extends DialogProps {
  stories: GroupStory[]
  /** Where it opens. */
  startAt: string | undefined
  onSeen: (storyId: string) => void
}

/** Steps through all stories of a group; none moves on by itself. */
export const StoryViewer = resetOnClose(Viewer)

function Viewer({ stories, startAt, onSeen, ...dialog }: StoryViewerProps) {
  const [at, setAt] = useState(() =>
    Math.max(
      0,
      stories.findIndex((story) => story.id === startAt),
    ),
  )
  const story = stories[at]
  const markSeen = useEffectEvent(onSeen)
  useEffect(() => {
    if (story && dialog.open) markSeen(story.id)
  }, [story, dialog.open])

  const move = (by: number) => setAt((last) => Math.min(stories.length - 1, Math.max(0, last + by)))

  function handlePress({ clientX, currentTarget }: MouseEvent) {
    const { left, width } = currentTarget.getBoundingClientRect()
    const place = (clientX - left) / width
    if (place < 1 / 3) move(-1)
    else if (place > 2 / 3) move(1)
  }

  if (!story) return null
  const name = memberName(story.author?.client)
  return (
    <Dialog {...dialog}>
      <DialogContent
        hideClose
        aria-describedby={undefined}
        onOpenAutoFocus={(event) => {
          // A player that has the focus keeps the arrow keys for itself.
          event.preventDefault()
          ;(event.currentTarget as HTMLElement).focus()
        }}
        onKeyDown={(event) => {
          // The arrows of a player move through its video.
          if ((event.target as HTMLElement).tagName === 'VIDEO') return
          if (event.key === 'ArrowLeft') move(-1)
          if (event.key === 'ArrowRight') move(1)
        }}
        className="aspect-9/16 h-[min(88dvh,46rem)] w-auto max-w-[94vw] overflow-hidden border-0 bg-black p-0 text-white"
      >
        {/* biome-ignore lint/a11y/noStaticElementInteractions: the buttons and the arrow keys do the same */}
        {/* biome-ignore lint/a11y/useKeyWithClickEvents: the buttons and the arrow keys do the same */}
        <div className="absolute inset-0" onClick={handlePress}>
          <StoryMedia key={story.id} story={story} />
        </div>
        <div className="pointer-events-none absolute inset-x-0 top-0 bg-linear-to-b from-black/60 to-transparent p-3 pb-8">
          <div className="flex gap-1">
            {stories.map(({ id }, index) => (
              <span key={id} className={cn('h-0.5 flex-1 rounded-full', index <= at ? 'bg-white' : 'bg-white/35')} />
            ))}
          </div>
          <div className="mt-3 flex items-center gap-2.5">
            <Avatar initials={initialsOf(name)} name={name} />
            <div className="min-w-0 flex-1">
              <DialogTitle className="truncate font-semibold text-sm">{name}</DialogTitle>
              <TimeAgo moment={story.created_at} className="text-white/75 text-xs" />
            </div>
            <DialogClose
              aria-label="Close"
              className="pointer-events-auto flex size-11 items-center justify-center rounded-full hover:bg-white/15"
            >
              <X className="size-5" />
            </DialogClose>
          </div>
        </div>
        {at > 0 && <MoveButton label="Previous story" className="left-2" onClick={() => move(-1)} Icon={ChevronLeft} />}
        {at < stories.length - 1 && (
          <MoveButton label="Next story" className="right-2" onClick={() => move(1)} Icon={ChevronRight} />
        )}
        {story.caption && (
          <p className="wrap-anywhere pointer-events-none absolute inset-x-4 bottom-16 text-balance text-center font-semibold text-lg drop-shadow-md">
            {story.caption}
          </p>
        )}
      </DialogContent>
    </Dialog>
  )
}

function StoryMedia({ story }: { story: GroupStory }) {
  const src = webLink(story.media_url)
  if (!src) {
    return (
      <div className="flex size-full flex-col items-center justify-center gap-2 text-white/70">
        {story.media_type === 'video' && <Video className="size-8" />}
        {story.media_type === 'video' ? 'Video' : 'Photo'} Placeholder
      </div>
    )
  }
  if (story.media_type === 'photo') return <img src={src} alt="" className="size-full object-contain" />
  return (
    // biome-ignore lint/a11y/useMediaCaption: people film these with their phones
    <video
      src={src}
      controls
      playsInline
      // Its controls must not turn the page.
      onClick={(event) => event.stopPropagation()}
      className="absolute inset-x-0 top-20 bottom-0 m-auto max-h-[calc(100%-5rem)] w-full"
    />
  )
}

interface MoveButtonProps {
  label: string
  className: string
  onClick: () => void
  Icon: typeof ChevronLeft
}

const MoveButton = ({ label, className, onClick, Icon }: MoveButtonProps) => (
  <button
    type="button"
    aria-label={label}
    onClick={onClick}
    className={cn(
      'absolute top-1/2 flex size-11 -translate-y-1/2 items-center justify-center rounded-full bg-black/35 hover:bg-black/55',
      className,
    )}
  >
    <Icon className="size-6" />
  </button>
)
