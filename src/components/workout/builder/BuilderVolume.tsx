import { memo } from 'react'
import { useDebounced } from '@/hooks/useDebounced'
import { useVolumeRules } from '@/hooks/workout/useVolumeRules'
import type { WorkoutSection } from '@/lib/workout/records'
import { WorkoutVolumeCard } from '../WorkoutVolumeCard'
import { scrollingParent } from './canvasScroll'

interface BuilderVolumeProps {
  sections: WorkoutSection[]
  isCardio: boolean
  /** Where this browser remembers whether it is open. */
  storageKey?: string
  /** Whether it is open at first. */
  defaultOpen?: boolean
}

/** Rows that get the focus, or are dropped, should not hide below what is pinned above them. */
export function keepClear(card: HTMLElement | null) {
  if (!card) return
  const { style } = scrollingParent(card)
  const observer = new ResizeObserver(() => {
    style.scrollPaddingTop = `${card.offsetHeight}px`
  })
  observer.observe(card)
  return () => {
    observer.disconnect()
    style.scrollPaddingTop = ''
  }
}

/** The volume of the workout as it is built. It follows the typing and never holds it up. */
export function BuilderVolume({ sections, ...props }: BuilderVolumeProps) {
  const counted = useDebounced(sections)
  return <PinnedVolume sections={counted} {...props} />
}

const PinnedVolume = memo(function PinnedVolume({
  sections,
  isCardio,
  storageKey = 'workoutBuilderVolumeOpen',
  defaultOpen = true,
}: BuilderVolumeProps) {
  const rules = useVolumeRules(isCardio)
  // Until the library has loaded, every exercise would be one that wasn't found.
  if (rules.exerciseMap.size === 0) return null
  return (
    // Stays in sight, with ground around it, so that no rows show through above and beside the card.
    <div
      ref={keepClear}
      className="-mx-1 -mt-3 -mb-2.5 bg-background px-1 pt-3 pb-2.5 empty:hidden md:[@media(min-height:501px)]:sticky md:[@media(min-height:501px)]:-top-3 md:[@media(min-height:501px)]:z-20"
    >
      <WorkoutVolumeCard
        sections={sections}
        {...rules}
        defaultOpen={defaultOpen}
        capContentHeight
        storageKey={storageKey}
      />
    </div>
  )
})
