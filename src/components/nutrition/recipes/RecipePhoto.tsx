/*
 * Shows an image from a link, or a tile with a chef's hat in the same box when the link gives no
 * source or the image failed to load.
 */
import { ChefHat } from 'lucide-react'
import { useState } from 'react'
import { cn } from '@/lib/base/classes'
import { webLink } from '@/lib/base/links'

interface RecipePhotoProps {
  url: string | null | undefined
  alt: string
  /** Gives the size. */
  className?: string
}

/** A recipe's photo, or a stand-in where there is none or it can't be loaded. */
export function RecipePhoto({ url, alt, className }: RecipePhotoProps) {
  // Holds the address that failed instead of a flag, so a recipe that gets another url is tried at
  // once, with no reset.
  const [brokenUrl, setBrokenUrl] = useState<string | null>(null)
  const src = webLink(url)
  if (!src || src === brokenUrl) {
    return (
      <span
        aria-hidden
        className={cn('flex shrink-0 items-center justify-center bg-muted text-muted-foreground', className)}
      >
        <ChefHat className="size-2/5 max-h-12 max-w-12" strokeWidth={1.5} />
      </span>
    )
  }
  return (
    <img
      src={src}
      alt={alt}
      loading="lazy"
      decoding="async"
      draggable={false}
      onError={() => setBrokenUrl(src)}
      className={cn('shrink-0 bg-muted object-cover', className)}
    />
  )
}
