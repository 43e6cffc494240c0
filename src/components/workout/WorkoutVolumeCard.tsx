/*
 * Counts the sets per muscle for the given sections and shows the totals on a button that folds
 * the details in and out. The count is derived from the props and redone when one of them changes;
 * the only state is whether the card is open, which is also kept in `localStorage` if a key is
 * given. The same button and details serve both layouts, and just the wrapping differs.
 */
import { BarChart3, ChevronDown, TriangleAlert } from 'lucide-react'
import { memo, useMemo, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import type { WorkoutSection } from '@/lib/workout/records'
import { computeMuscleVolume, twoDecimals, type VolumeExerciseMap } from '@/lib/workout/volume'
import { VolumeDetails } from './volume/VolumeDetails'

export interface WorkoutVolumeCardProps {
  sections: WorkoutSection[]
  exerciseMap: VolumeExerciseMap
  /**
   * Passed on to the count as it is; here just "direct_and_fractional" matters, which makes the
   * details show fractional sets.
   */
  countingMode: string
  fractionalValue: number
  countingModalities?: string[]
  /** False for cardio workouts: only sections that were told to count do. */
  countOnVolume?: boolean
  title?: string
  defaultOpen?: boolean
  /** Where this browser remembers whether the card is open. */
  storageKey?: string
  /** Makes the content a low strip, so that the workout below stays in sight. */
  capContentHeight?: boolean
  /** "row" stands among other items of a bar; what it opens follows below them. */
  layout?: 'card' | 'row'
}

/** The sets that each muscle gets from a workout, and what was left out of the count. Nothing while there is neither. */
export const WorkoutVolumeCard = memo(function WorkoutVolumeCard({
  sections,
  exerciseMap,
  countingMode,
  fractionalValue,
  countingModalities,
  countOnVolume = true,
  title = 'Workout Volume',
  defaultOpen = false,
  storageKey,
  capContentHeight = false,
  layout = 'card',
}: WorkoutVolumeCardProps) {
  // Storage is read once, on the first render. A remembered "closed" is false, not null, so `??`
  // lets it win over a `defaultOpen` of true. A `storageKey` that changes later isn't read again.
  const [isOpen, setIsOpen] = useState(() => readOpen(storageKey) ?? defaultOpen)
  // Sections, map and modalities are compared by identity, so a caller that builds them anew on
  // each render causes a new count each time.
  const { volumes, excludedExercises } = useMemo(
    () =>
      computeMuscleVolume(sections, exerciseMap, {
        mode: countingMode,
        fractionalValue,
        countingModalities,
        countOnVolume,
      }),
    [sections, exerciseMap, countingMode, fractionalValue, countingModalities, countOnVolume],
  )
  // Has to stay below the hooks, which must run in the same order on each render. Excluded
  // exercises alone are enough to show the card, so that their warning is seen.
  if (volumes.length === 0 && excludedExercises.length === 0) return null

  function toggle() {
    storeOpen(storageKey, !isOpen)
    setIsOpen(!isOpen)
  }

  const isRow = layout === 'row'
  // Adding fractions in floating point can leave a tail, as 0.1 + 0.2 does, so the sum is rounded
  // for the badge.
  const directTotal = twoDecimals(volumes.reduce((sum, one) => sum + one.directSets, 0))
  const toggleButton = (
    <button
      type="button"
      aria-expanded={isOpen}
      title={isRow ? title : undefined}
      onClick={toggle}
      className={cn(
        'flex items-center gap-2 text-left',
        isRow
          ? 'h-9 rounded-control border border-border bg-card px-2.5 hover:bg-accent/60 touch:h-11'
          : 'min-h-10 w-full rounded-panel px-4 py-1.5 touch:min-h-11',
      )}
    >
      <BarChart3 className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      <span className={cn('font-semibold text-heading', isRow && 'hidden whitespace-nowrap @2xl:inline')}>{title}</span>
      <span className={cn('flex flex-wrap gap-1.5', !isRow && 'ml-auto justify-end')}>
        <Badge>{`${pluralize(volumes.length, 'body part')} • ${pluralize(directTotal, 'direct set')}`}</Badge>
        {excludedExercises.length > 0 && (
          <Badge variant="warning">
            <TriangleAlert />
            {excludedExercises.length} excluded
          </Badge>
        )}
      </span>
      <ChevronDown
        className={cn(
          'size-4 shrink-0 text-muted-foreground transition-transform duration-150',
          isOpen && 'rotate-180',
        )}
        aria-hidden
      />
    </button>
  )
  // False while closed, so the details are unmounted and lose any state of their own on folding.
  const content = isOpen && (
    <VolumeDetails
      volumes={volumes}
      excludedExercises={excludedExercises}
      showsFractional={countingMode === 'direct_and_fractional'}
      isLow={capContentHeight}
    />
  )

  // Returns a fragment so that button and details become direct children of the host's bar.
  // `order-last` and `basis-full` need that bar to be a wrapping flex container; the details then
  // take a full line below its other items.
  if (isRow) {
    return (
      <>
        {toggleButton}
        {content && (
          <div className="order-last w-full basis-full rounded-panel border border-border bg-card pt-4">{content}</div>
        )}
      </>
    )
  }
  return (
    <section aria-label={title} className="rounded-panel border border-border bg-card shadow-hairline">
      {toggleButton}
      {content}
    </section>
  )
})

/**
 * Null means that nothing is remembered, which is different from a stored "closed". It is also the
 * answer without a key or when access to storage throws.
 */
function readOpen(key: string | undefined): boolean | null {
  try {
    const stored = key ? localStorage.getItem(key) : null
    return stored === null ? null : stored === '1'
  } catch {
    return null
  }
}

/**
 * Writes "1" or "0", the form that `readOpen` expects. Without a key the state lasts as long as
 * the mounted card.
 */
function storeOpen(key: string | undefined, isOpen: boolean) {
  try {
    if (key) localStorage.setItem(key, isOpen ? '1' : '0')
  } catch {
    // Storage is full or switched off: the card still opens.
  }
}
