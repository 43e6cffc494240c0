/*
 * Shows the clips and written steps of an exercise's references in a dialog, one section per
 * reference. The chosen clip is kept once, above the sections, and each section works out from it
 * which of its own clips to play. A click on a small picture sends the clip up, and the new choice
 * comes back down as the current clip.
 */
import { useState } from 'react'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { cn } from '@/lib/base/classes'
import { clipName, firstClip, type PlatformReference, type PlatformReferenceClip } from '@/lib/exercises/references'

/** The approved clips of an exercise, to watch. */
export function ReferenceVideosDialog({
  open,
  onOpenChange,
  exerciseName,
  references,
}: {
  open: boolean
  onOpenChange: (open: boolean) => void
  exerciseName: string
  references: PlatformReference[]
}) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-h-[90dvh] max-w-3xl overflow-y-auto" aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{exerciseName}</DialogTitle>
        </DialogHeader>
        <ReferenceGroups references={references} />
      </DialogContent>
    </Dialog>
  )
}

/** One chosen clip for all groups: choosing in one returns the others to their first. */
function ReferenceGroups({ references }: { references: PlatformReference[] }) {
  // Holds the clip object itself, and groups look for it by identity. Undefined at first, so each
  // group starts with its first clip. With groups A (a1, a2) and B (b1, b2), choosing a2 plays a2
  // and b1; choosing b2 next plays a1 and b2. If new objects replace the references, the old
  // choice matches nothing and the first clips return.
  const [chosen, setChosen] = useState<PlatformReferenceClip>()
  return references.map((reference) => (
    <PlatformReferenceGroup
      key={reference.source_id}
      reference={reference}
      clip={reference.videos.find((clip) => clip === chosen) ?? firstClip(reference)}
      onChoose={setChosen}
    />
  ))
}

/**
 * The player is keyed by the clip's address, so another choice mounts a new video element that
 * starts by itself; it is muted because browsers commonly block autoplay with sound. Addresses
 * also key the buttons, and step texts key the list, so both need to be distinct within a
 * reference.
 */
function PlatformReferenceGroup({
  reference,
  clip: current,
  onChoose,
}: {
  reference: PlatformReference
  /**
   * Must be one of the objects in `reference.videos`, since the pressed button is found by
   * identity. Without it no player is shown.
   */
  clip?: PlatformReferenceClip
  onChoose: (clip: PlatformReferenceClip) => void
}) {
  return (
    <section className="flex flex-col gap-3">
      <p className="text-dense text-muted-foreground">
        Platform video · reference #{reference.source_id} · {reference.source_name}
      </p>
      {current && (
        <video
          key={current.url}
          src={current.url}
          poster={current.poster ?? undefined}
          controls
          autoPlay
          loop
          muted
          playsInline
          className="max-h-[50dvh] w-full rounded-card bg-black"
        />
      )}
      <div className="grid grid-cols-4 gap-2">
        {reference.videos.map((clip) => (
          <button
            key={clip.url}
            type="button"
            aria-pressed={clip === current}
            onClick={() => onChoose(clip)}
            className={cn(
              'overflow-hidden rounded-control border border-border text-left text-xs',
              clip === current && 'border-primary ring-1 ring-primary',
            )}
          >
            <span className="block aspect-video bg-black">
              {clip.poster && (
                <img src={clip.poster} alt="" loading="lazy" decoding="async" className="size-full object-cover" />
              )}
            </span>
            <span className="block truncate px-2 py-1 capitalize phone:whitespace-normal">{clipName(clip)}</span>
          </button>
        ))}
      </div>
      {reference.steps.length > 0 && (
        <ol className="list-decimal space-y-1 pl-5 text-sm">
          {reference.steps.map((step) => (
            <li key={step}>{step}</li>
          ))}
        </ol>
      )}
    </section>
  )
}
