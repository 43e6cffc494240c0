import { Camera } from 'lucide-react'
import { useState } from 'react'
import { HoverCard, HoverCardContent, HoverCardTrigger } from '@/components/ui/HoverCard'
import { webLink } from '@/lib/base/links'
import type { FoodDiaryMeal } from '@/lib/nutrition-center/diary'

/** A camera that shows the photo of a meal and what the client wrote: on hover, by keyboard and on a tap. */
export function MealPhoto({ photo }: { photo: NonNullable<FoodDiaryMeal['photo']> }) {
  const [isOpen, setIsOpen] = useState(false)
  const address = webLink(photo.url)
  if (!address && !photo.note) return null
  return (
    <HoverCard openDelay={150} open={isOpen} onOpenChange={setIsOpen}>
      <HoverCardTrigger asChild>
        <button
          type="button"
          aria-label="The meal's photo"
          data-testid="nc-meal-photo"
          className="finger-margin relative flex size-6 shrink-0 items-center justify-center rounded-control text-muted-foreground transition-colors hover:bg-accent hover:text-foreground"
          onClick={() => setIsOpen(true)}
        >
          <Camera className="size-3.5" />
        </button>
      </HoverCardTrigger>
      <HoverCardContent side="right" className="flex w-64 flex-col gap-2 p-2 text-dense">
        {address && (
          <img
            decoding="async"
            src={address}
            // biome-ignore lint/a11y/noRedundantAlt: it tells the client's photo from one that the coach put here
            alt="The client's meal photo"
            className="aspect-4/3 w-full rounded-control object-cover"
          />
        )}
        {photo.note && <p className="wrap-anywhere px-1 italic">“{photo.note}”</p>}
        {photo.confidence != null && (
          <p className="px-1 text-muted-foreground text-xs">
            Estimate confidence: {Math.round(photo.confidence * 100)}%
          </p>
        )}
      </HoverCardContent>
    </HoverCard>
  )
}
