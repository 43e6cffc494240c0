import { clipName, type PlatformReferenceClip } from '@/lib/exercises/references'

/** A small player with what it shows below. Nothing is loaded before somebody plays it. */
export const ReferenceClip = ({ clip }: { clip: PlatformReferenceClip }) => (
  <figure className="min-w-0">
    <video
      src={clip.url}
      poster={clip.poster ?? undefined}
      preload="none"
      controls
      loop
      muted
      playsInline
      className="aspect-video w-full rounded-control bg-black"
    />
    <figcaption className="pt-1 text-muted-foreground text-xs">{clipName(clip)}</figcaption>
  </figure>
)
