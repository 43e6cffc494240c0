import { BarChart3, ChevronDown, PersonStanding, Radar, TriangleAlert } from 'lucide-react'
import { memo, type ReactNode, Suspense, useMemo, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { cn } from '@/lib/base/classes'
import { isSameValue } from '@/lib/base/sameValue'
import { titleCaseSlug } from '@/lib/exercises/taxonomy'
import type { WorkoutSection } from '@/lib/workout/records'
import { computeMuscleVolume, type MuscleVolume, twoDecimals, type VolumeExerciseMap } from '@/lib/workout/volume'

import { VOLUME_PICTURE_CLASS } from './volume/pictureStyle'

const VIEWS = {
  radar: {
    title: 'Radar Chart',
    Icon: Radar,
    Picture: preloadable(async () => (await import('./volume/VolumeRadarChart')).default),
  },
  body: {
    title: 'Body Map',
    Icon: PersonStanding,
    Picture: preloadable(async () => (await import('./volume/BodyMapVolume')).default),
  },
}

/** The pictures shrink with it, so that the whole body is in sight. */
const CAPPED_CLASS =
  'max-h-[38dvh] overflow-y-auto overscroll-contain [--picture-height:max(220px,calc(38dvh-2.5rem))] [--picture-text:17px]'

export interface WorkoutVolumeCardProps {
  sections: WorkoutSection[]
  exerciseMap: VolumeExerciseMap
  countingMode: string
  fractionalValue: number
  countingModalities?: string[]
  /** False for cardio workouts: only sections that were told to count do. */
  countOnVolume?: boolean
  title?: string
  defaultOpen?: boolean
  /** Where this browser remembers whether the card is open. */
  storageKey?: string
  /** Lets long content scroll inside the card, so that the workout below stays in sight. */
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
  const [isOpen, setIsOpen] = useState(() => readOpen(storageKey) ?? defaultOpen)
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
  if (volumes.length === 0 && excludedExercises.length === 0) return null

  function toggle() {
    storeOpen(storageKey, !isOpen)
    setIsOpen(!isOpen)
  }

  const isRow = layout === 'row'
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
          : 'min-h-11 w-full rounded-panel px-4 py-2',
      )}
    >
      <BarChart3 className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      <span className={cn('font-semibold text-heading', isRow && 'hidden whitespace-nowrap @2xl:inline')}>{title}</span>
      <span className={cn('flex flex-wrap gap-1.5', !isRow && 'ml-auto')}>
        <Badge>{`${volumes.length} body parts • ${directTotal} direct sets`}</Badge>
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
  const content = isOpen && (
    <div className={cn('@container px-4 pb-4', capContentHeight && CAPPED_CLASS)}>
      {volumes.length > 0 && (
        <VolumeViews volumes={volumes} showsFractional={countingMode === 'direct_and_fractional'} />
      )}
      {excludedExercises.length > 0 && <Excluded exercises={excludedExercises} />}
    </div>
  )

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

/** Most of what is typed into a workout changes no volume. */
const VolumeViews = memo(function VolumeViews({
  volumes,
  showsFractional,
}: {
  volumes: MuscleVolume[]
  showsFractional: boolean
}) {
  const [view, setView] = useState<keyof typeof VIEWS>('body')
  const { Picture } = VIEWS[view]
  return (
    <div className="grid gap-4 @xl:grid-cols-[minmax(250px,1fr)_minmax(0,1.4fr)]">
      <table className="h-fit w-full text-dense tabular-nums">
        <thead>
          <tr className="border-border border-b text-muted-foreground text-xs">
            <Cell heading>Body Part</Cell>
            <Cell heading>Direct</Cell>
            {showsFractional && <Cell heading>Frac.</Cell>}
            <Cell heading>Total</Cell>
          </tr>
        </thead>
        <tbody>
          {volumes.map(({ muscle, directSets, fractionalSets, totalSets }) => (
            <tr key={muscle} className="border-border/60 border-b last:border-0">
              <Cell>{titleCaseSlug(muscle)}</Cell>
              <Cell>{directSets}</Cell>
              {showsFractional && (
                <Cell className="text-muted-foreground">{fractionalSets > 0 ? `+${fractionalSets}` : '-'}</Cell>
              )}
              <Cell className="font-medium">{totalSets}</Cell>
            </tr>
          ))}
        </tbody>
      </table>
      <div className="relative min-w-0">
        <div className="absolute top-0 right-0 z-10 flex gap-0.5 rounded-control border border-border bg-card p-0.5">
          {Object.entries(VIEWS).map(([key, { title, Icon }]) => (
            <button
              key={key}
              type="button"
              title={title}
              aria-label={title}
              aria-pressed={view === key}
              onClick={() => setView(key as keyof typeof VIEWS)}
              className={cn(
                'flex size-7 items-center justify-center rounded-[6px] text-muted-foreground hover:text-foreground touch:size-11',
                view === key && 'bg-primary/10 text-primary hover:text-primary',
              )}
            >
              <Icon className="size-4" aria-hidden />
            </button>
          ))}
        </div>
        {/* With room for the captions of the figures, or the rows below jump under the hand that is dragging. */}
        <Suspense fallback={<Skeleton className={cn(VOLUME_PICTURE_CLASS, view === 'body' && 'mb-6')} />}>
          <Picture volumes={volumes} />
        </Suspense>
      </div>
    </div>
  )
}, isSameValue)

function Cell({ heading, className, children }: { heading?: boolean; className?: string; children: ReactNode }) {
  const Element = heading ? 'th' : 'td'
  return (
    <Element
      scope={heading ? 'col' : undefined}
      className={cn('py-1 pl-3 text-right font-normal first:pl-0 first:text-left', className)}
    >
      {children}
    </Element>
  )
}

const Excluded = ({ exercises }: { exercises: { name: string; reason: string }[] }) => (
  <div className="mt-4 rounded-control border border-warning/30 bg-warning/8 p-3 first:mt-0">
    <p className="mb-2 font-medium text-warning text-xs">Excluded from volume count:</p>
    <div className="flex flex-wrap gap-1.5">
      {exercises.map(({ name, reason }, index) => (
        <Badge key={index} variant="outline" className="h-auto min-h-5.5 whitespace-normal bg-card">
          {name} ({reason})
        </Badge>
      ))}
    </div>
  </div>
)

function readOpen(key: string | undefined): boolean | null {
  try {
    const stored = key ? localStorage.getItem(key) : null
    return stored === null ? null : stored === '1'
  } catch {
    return null
  }
}

function storeOpen(key: string | undefined, isOpen: boolean) {
  try {
    if (key) localStorage.setItem(key, isOpen ? '1' : '0')
  } catch {
    // Storage is full or switched off: the card still opens.
  }
}
