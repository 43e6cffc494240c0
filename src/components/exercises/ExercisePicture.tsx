import { type ReactNode, useState } from 'react'
import { videoFileUrl } from '@/lib/exercises/videoLinks'

/**
 * Fills its box with a picture, else with a still of the coach's own clip. Shows the fallback when there is neither or
 * it cannot be loaded.
 */
export function ExercisePicture({
  url,
  videoUrl,
  fallback,
}: {
  url: string | null
  videoUrl?: string | null
  fallback: ReactNode
}) {
  const [brokenUrl, setBrokenUrl] = useState<string | null>(null)
  const clip = url ? null : videoFileUrl(videoUrl)
  if (clip && clip !== brokenUrl) {
    return (
      <video
        src={`${clip}#t=1`}
        preload="metadata"
        muted
        playsInline
        aria-hidden
        className="size-full object-cover"
        onError={() => setBrokenUrl(clip)}
      />
    )
  }
  if (!url || url === brokenUrl) {
    return <span className="flex size-full items-center justify-center text-muted-foreground">{fallback}</span>
  }
  return (
    <img
      src={url}
      alt=""
      loading="lazy"
      decoding="async"
      className="size-full object-cover"
      onError={() => setBrokenUrl(url)}
    />
  )
}
