/*
 * Lays out the volume of a workout as a notice of excluded exercises, a table by muscle and a
 * picture that switches between body map and radar chart. The same volumes feed the table and the
 * picture, and both disappear when there are none. In the low form the outer element sets data-low
 * and --part-height, and the parts below adapt through CSS alone, without a prop of their own. The
 * chosen picture is the one piece of state here; everything else follows from the props.
 */
import { PersonStanding, Radar } from 'lucide-react'
import { memo, type ReactNode, Suspense, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { cn } from '@/lib/base/classes'
import { isSameValue } from '@/lib/base/sameValue'
import { titleCaseSlug } from '@/lib/exercises/taxonomy'
import type { MuscleVolume, MuscleVolumeResult } from '@/lib/workout/volume'
import { VolumeRadarChart } from './VolumeRadarChart'

/**
 * The keys are the values of the view state, and their order is that of the buttons. The radar
 * chart is imported with this file, while the body map is fetched by a dynamic import, which is
 * why VolumePicture wraps its picture in Suspense.
 */
const VIEWS = {
  radar: { title: 'Radar Chart', Icon: Radar, Picture: VolumeRadarChart },
  body: {
    title: 'Body Map',
    Icon: PersonStanding,
    Picture: preloadable(async () => (await import('./BodyMapVolume')).default),
  },
}

/** A strip above the workout. Its parts stand side by side, and each scrolls by itself. */
const LOW_CLASS = 'max-h-[38dvh] overflow-y-auto pb-2 [--part-height:clamp(9.5rem,21dvh,14rem)]'

/** Over several workouts: in how many of them the muscle is trained. */
type Volume = MuscleVolume & { workoutCount?: number }

/**
 * Redeclares volumes to narrow its elements to Volume, so that the table can read workoutCount.
 */
interface VolumeDetailsProps extends MuscleVolumeResult {
  volumes: Volume[]
  showsFractional: boolean
  isLow: boolean
  /** Heads the exercises that were left out. */
  excludedLabel?: string
}

/** What the open volume card holds. Most of what is typed into a workout changes none of it. */
export const VolumeDetails = memo(function VolumeDetails({
  volumes,
  excludedExercises,
  showsFractional,
  isLow,
  excludedLabel = 'Excluded from volume count:',
}: VolumeDetailsProps) {
  // A false isLow has to become undefined: React would write data-low="false", and the in-data-low
  // styles match on the mere presence of the attribute. LOW_CLASS also defines --part-height.
  // Without it the table has no height limit and the picture falls back to 464px.
  return (
    <div data-low={isLow || undefined} className={cn('@container px-4 pb-4', isLow && LOW_CLASS)}>
      <div className={cn('flex flex-wrap gap-4', isLow && 'gap-x-3 gap-y-2 @2xl:flex-nowrap')}>
        {excludedExercises.length > 0 && (
          <Excluded label={excludedLabel} exercises={excludedExercises} isAlone={volumes.length === 0} />
        )}
        {volumes.length > 0 && (
          <>
            <VolumeTable volumes={volumes} showsFractional={showsFractional} />
            <VolumePicture volumes={volumes} />
          </>
        )}
      </div>
    </div>
  )
}, isSameValue)

interface ExcludedProps {
  label: string
  exercises: MuscleVolumeResult['excludedExercises']
  isAlone: boolean
}

/**
 * Alone, the notice may fill the height of the strip. Beside the table it is held to a low line on
 * top, and in a wide low strip it moves to the end as a column of a quarter of the width. Index
 * keys keep two exercises of the same name apart.
 */
const Excluded = ({ label, exercises, isAlone }: ExcludedProps) => (
  <div
    className={cn(
      'flex max-h-16 basis-full flex-wrap content-start items-center self-start gap-1.5 overflow-y-auto rounded-control border border-warning/30 bg-warning/8 px-2.5 py-1.5 not-in-data-low:max-h-none',
      isAlone
        ? 'max-h-(--part-height)'
        : 'in-data-low:@2xl:order-last in-data-low:@2xl:max-h-(--part-height) in-data-low:@2xl:shrink-0 in-data-low:@2xl:basis-1/4 in-data-low:@2xl:min-w-46',
    )}
  >
    <p className="font-medium text-warning text-xs">{label}</p>
    {exercises.map(({ name, reason }, index) => (
      <Badge key={index} variant="outline" className="h-auto min-h-5.5 max-w-full whitespace-normal bg-card">
        {name} ({reason})
      </Badge>
    ))}
  </div>
)

/**
 * The heading of the workout count looks at the first volume, whereas each row checks its own, so
 * either all volumes carry a workoutCount or none does; otherwise the columns shift. A count of 0
 * still gets its cell, because the test is for undefined. Fractional sets of 2.5 appear as "+2.5",
 * and 0 as "-".
 */
const VolumeTable = ({ volumes, showsFractional }: Pick<VolumeDetailsProps, 'volumes' | 'showsFractional'>) => (
  <section
    aria-label="Sets by muscle"
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
    tabIndex={0}
    className="max-h-(--part-height) flex-[1_1_250px] overflow-y-auto overscroll-contain in-data-low:basis-52"
  >
    <table className="w-full text-dense in-data-low:text-xs">
      <thead className="sticky top-0 bg-card">
        <tr className="text-muted-foreground text-xs">
          <Cell heading>Body Part</Cell>
          <Cell heading>Direct</Cell>
          {showsFractional && <Cell heading>Frac.</Cell>}
          <Cell heading>Total</Cell>
          {volumes[0]?.workoutCount !== undefined && <Cell heading># WO</Cell>}
        </tr>
      </thead>
      <tbody>
        {volumes.map(({ muscle, directSets, fractionalSets, totalSets, workoutCount }) => (
          <tr key={muscle} className="border-border/60 border-t">
            <Cell>{titleCaseSlug(muscle)}</Cell>
            <Cell>{directSets}</Cell>
            {showsFractional && (
              <Cell className="text-muted-foreground">{fractionalSets > 0 ? `+${fractionalSets}` : '-'}</Cell>
            )}
            <Cell className="font-medium">{totalSets}</Cell>
            {workoutCount !== undefined && <Cell className="text-muted-foreground">{workoutCount}</Cell>}
          </tr>
        ))}
      </tbody>
    </table>
    {/* Fades the last row in sight while more follow: tablets and Macs show no scroll bar. */}
    <div className="pointer-events-none sticky bottom-0 hidden h-6 bg-linear-to-t from-card in-data-low:block" />
  </section>
)

function Cell({ heading, className, children }: { heading?: boolean; className?: string; children: ReactNode }) {
  // Headings become th with a column scope, which lets a screen reader announce them with the
  // numbers below.
  const Element = heading ? 'th' : 'td'
  return (
    <Element
      scope={heading ? 'col' : undefined}
      className={cn(
        'whitespace-nowrap py-1 pl-2 text-right font-normal not-first:tabular-nums first:pl-0 first:text-left in-data-low:py-0.5',
        className,
      )}
    >
      {children}
    </Element>
  )
}

function VolumePicture({ volumes }: { volumes: MuscleVolume[] }) {
  // The choice lives in this component, so it survives new volumes but starts again at the body
  // map once the picture is unmounted, for example when the volumes run empty.
  const [view, setView] = useState<keyof typeof VIEWS>('body')
  // The component is taken from the constant at module level and keeps its identity between
  // renders. One created here would be mounted anew each time. The capital letter makes JSX treat
  // it as a component.
  const { Picture } = VIEWS[view]
  return (
    <div className="relative h-[var(--part-height,464px)] min-w-0 flex-[1.4_1_300px] not-in-data-low:touch:pt-13 in-data-low:flex-[1_1_11rem] in-data-low:pr-8 in-data-low:touch:pr-12">
      <div className="absolute top-0 right-0 z-10 flex gap-0.5 rounded-control border border-border bg-card p-0.5 in-data-low:flex-col">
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
      <Suspense fallback={<Skeleton className="size-full" />}>
        <Picture volumes={volumes} />
      </Suspense>
    </div>
  )
}
