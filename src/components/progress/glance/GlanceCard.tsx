/*
 * Lays out one week of a client from top to bottom: header, tiles, chart and the strip of days.
 * Without data it shows a spinner or a failure with a retry instead. A part appears only if
 * `parts` says it is shown and its data is there, and the tiles arrange themselves by how many are
 * left. Nothing is stored here: a change of week or settings goes out through the callbacks and
 * comes back as new props.
 */
import type { CSSProperties } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useIsPhoneWidth } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import type { GlanceSettings } from '@/lib/progress/glance/settings'
import type { WeekGlance } from '@/lib/progress/glance/week'
import { GlanceChart } from './GlanceChart'
import { GlanceDayStrip } from './GlanceDayStrip'
import {
  GlanceNutritionTile,
  GlanceSleepTile,
  GlanceStepsTile,
  GlanceWellnessTile,
  GlanceWorkoutsTile,
} from './GlanceTiles'
import { GlanceWeekHeader } from './GlanceWeekHeader'

export interface GlanceViewProps {
  /** Missing while it loads for the first time, and when it could not be read. */
  data: WeekGlance | undefined
  isLoading: boolean
  /**
   * This and `isRetrying` are used only where loading has failed.
   */
  onRetry?: () => unknown
  isRetrying?: boolean
  settings: GlanceSettings
  /** Gets the first day of the week to show. */
  onWeek: (week: IsoDay) => void
  /**
   * Gets the whole settings, not just what changed.
   */
  onSettings: (settings: GlanceSettings) => void
  clientId: string
  orgId: string
}

/** The week of a client as the body of its card. */
export function GlanceCard({ size = 'M', ...view }: GlanceViewProps & { size?: 'S' | 'M' | 'L' }) {
  // `size` is kept out of `view`, so what remains can be handed to `NoGlance` as it is.
  const { data, onWeek, settings, onSettings, clientId, orgId } = view
  // Has to stay above the early return: hooks must run in the same order on each render.
  const isPhone = useIsPhoneWidth()
  if (!data) {
    return (
      // As high as most weeks are on a phone: else the cards below would show first, and then be pushed out of sight.
      <div className={cn(view.isLoading && 'max-md:min-h-[800px]')}>
        <NoGlance {...view} />
      </div>
    )
  }
  const { parts, chart } = data
  return (
    <div className="@container grid grid-cols-1 gap-3">
      <GlanceWeekHeader data={data} onWeek={onWeek} />
      <Tiles data={data} size={size} />
      {parts.chart.shown && chart && (
        <GlanceChart chart={chart} settings={settings} onSettings={onSettings} clientId={clientId} orgId={orgId} />
      )}
      <GlanceDayStrip data={data} compact={size === 'S' || isPhone} />
      {data.nothing_to_show && <NothingToShow />}
    </div>
  )
}

export const NothingToShow = () => (
  <p className="py-6 text-center text-muted-foreground text-sm">Nothing to show for this client.</p>
)

/**
 * Meant for when there is no data. Loading comes first, so a failure is shown only once nothing is
 * loading any more.
 */
export function NoGlance({
  isLoading,
  onRetry,
  isRetrying,
}: Pick<GlanceViewProps, 'isLoading' | 'onRetry' | 'isRetrying'>) {
  if (isLoading) {
    return (
      <div className="flex justify-center py-10 text-muted-foreground">
        <Spinner label="Loading" className="size-5" />
      </div>
    )
  }
  return (
    <LoadFailed onRetry={onRetry} busy={isRetrying}>
      Could not load this week.
    </LoadFailed>
  )
}

function Tiles({ data, size }: { data: WeekGlance; size: 'S' | 'M' | 'L' }) {
  const { parts, today, workouts, nutrition, steps, sleep } = data
  const wellness = parts.wellness.shown && data.wellness ? <GlanceWellnessTile wellness={data.wellness} /> : null
  // Parts that are off or have no data leave null, undefined or false behind. These are filtered
  // out, because the columns and the odd tile are worked out from the number of real tiles.
  const figures = [
    parts.workouts.shown && workouts && <GlanceWorkoutsTile key="workouts" workouts={workouts} />,
    parts.nutrition.shown && nutrition && <GlanceNutritionTile key="nutrition" nutrition={nutrition} today={today} />,
    parts.steps.shown && steps && <GlanceStepsTile key="steps" steps={steps} />,
    parts.sleep.shown && sleep && <GlanceSleepTile key="sleep" sleep={sleep} />,
  ].filter((tile) => tile !== null && tile !== undefined && tile !== false)
  if (!wellness && figures.length === 0) return null

  // Only the large card puts wellness in line with the other tiles. Otherwise it takes a full row
  // above them.
  const isOneRow = size === 'L' && wellness !== null
  const isOdd = figures.length % 2 === 1
  // The columns from tablet width up. Size L with wellness and three figures gives one column of
  // 1.45fr and three of 1fr; size S gives two columns however many tiles there are. With wellness
  // alone in size M the text is empty, and the style below falls back to one column.
  const columns = [
    ...(isOneRow ? ['minmax(150px, 1.45fr)'] : []),
    ...(size === 'S' ? ['repeat(2, minmax(0, 1fr))'] : figures.map(() => 'minmax(0, 1fr)')),
  ].join(' ')
  // Passed as a custom property because an inline `grid-template-columns` would also override the
  // two columns of the phone layout. The cast is needed since `CSSProperties` doesn't know the
  // name.
  return (
    <div
      className="grid gap-2 max-md:grid-cols-2 md:grid-cols-(--columns)"
      style={{ '--columns': columns || 'minmax(0, 1fr)' } as CSSProperties}
    >
      {wellness && <div className={cn('min-w-0 max-md:col-span-full', !isOneRow && 'col-span-full')}>{wellness}</div>}
      {figures.map((tile, index) => {
        // In two columns the last of an odd number would leave a hole, so it spans both: of three
        // tiles the one at index 2. Size S has two columns at each width, the others only on a
        // phone.
        const isAlone = isOdd && index === figures.length - 1
        return (
          <div key={tile.key} className={cn('min-w-0', isAlone && (size === 'S' ? 'col-span-2' : 'max-md:col-span-2'))}>
            {tile}
          </div>
        )
      })}
    </div>
  )
}
