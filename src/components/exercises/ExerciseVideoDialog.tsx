/*
 * Shows one video link in a dialog and picks the player from the link itself. An address that can
 * be embedded from YouTube goes into an iframe, another web address goes to the browser's own
 * video element, and anything else gives a sentence in place of a player.
 */
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { webLink } from '@/lib/base/links'
import { youtubeEmbedUrl } from '@/lib/exercises/videoLinks'

/** Plays the video of one exercise. Links come from records that others wrote: only web addresses are opened. */
export function ExerciseVideoDialog({
  open,
  onOpenChange,
  exerciseName,
  videoUrl,
}: {
  open: boolean
  onOpenChange: (open: boolean) => void
  exerciseName?: string | null
  videoUrl: string | null | undefined
}) {
  // An empty name gets the fallback too, which `??` would let through. The title also names the
  // iframe.
  const title = exerciseName || 'Exercise video'
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-3xl" aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
        </DialogHeader>
        <div className="flex aspect-video items-center justify-center overflow-hidden rounded-card bg-black text-white">
          <Player title={title} videoUrl={videoUrl} />
        </div>
      </DialogContent>
    </Dialog>
  )
}

function Player({ title, videoUrl }: { title: string; videoUrl: string | null | undefined }) {
  // YouTube must be tried first: its pages are web addresses as well, and a video element can't
  // play a page.
  const embedUrl = youtubeEmbedUrl(videoUrl)
  if (embedUrl) {
    return (
      <iframe
        src={embedUrl}
        title={title}
        allow="autoplay; encrypted-media; fullscreen"
        allowFullScreen
        className="size-full border-0"
      />
    )
  }
  // Reached only by links that can't be embedded. A missing link ends here as well and shows the
  // sentence below.
  const fileUrl = webLink(videoUrl)
  if (!fileUrl) return <p className="px-6 text-center text-sm">This link does not lead to a video.</p>
  return (
    // biome-ignore lint/a11y/useMediaCaption: coaches link their own clips, which have none
    <video src={fileUrl} controls autoPlay playsInline className="size-full">
      Your browser does not support the video tag.
    </video>
  )
}
