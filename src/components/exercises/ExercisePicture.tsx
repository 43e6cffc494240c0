import { type ReactNode, useState } from 'react'

/** Fills its box with a picture, or shows the fallback when there is none or it cannot be loaded. */
export function ExercisePicture({ url, fallback }: { url: string | null; fallback: ReactNode }) {
  const [brokenUrl, setBrokenUrl] = useState<string | null>(null)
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
