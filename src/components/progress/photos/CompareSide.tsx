/*
 * Draws the head of one side of the comparison, with the day's select and its two mark buttons,
 * and the table of facts that goes below the photo. Neither part keeps state: the day, the marks
 * and the ways to change them come from the shared comparison, and the photo comes in as children.
 * A choice or a press goes back to the comparison, whose next values then show here.
 */
import { Pin, Star } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '@/components/ui/Button'
import { ChoiceSelect } from '@/components/ui/Select'
import type { Comparison, Side } from '@/hooks/progress/photos/useCompare'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import type { PhotoDateContext } from '@/lib/progress/photos/marks'
import { formatPhotoDate, formatPhotoDay, formatWeightKg, phaseText } from '@/lib/progress/photos/texts'

interface CompareSideProps {
  side: Side
  comparison: Comparison
  /** That of the frame. */
  width: number
  children: ReactNode
}

/** For a date beside the buttons of its marks. */
const ROOM_FOR_ALL_PX = 270

/** One side: which day it shows, the coach's marks on that day, and below them its photo. */
export function CompareSide({ side, comparison, width, children }: CompareSideProps) {
  const { days, pair, favourites, pinned, pickDay, setMark, marking, isError, isLoading } = comparison
  const day = pair[side]
  const name = side === 'L' ? 'Before' : 'After'
  // With no day on this side nothing counts as marked, and the click handlers below do nothing
  // either.
  const isFavourite = day !== undefined && favourites.includes(day)
  // The check for undefined matters: without it, a side with no day would look pinned whenever the
  // pinned day is undefined as well.
  const isPinned = day !== undefined && day === pinned
  // Without the marks at hand a press would say the wrong thing.
  const markButton = {
    variant: 'ghost',
    size: 'icon-sm',
    disabled: !day || isError || isLoading,
    'aria-disabled': marking || undefined,
  } as const
  // Both sides offer the same full list, and the marks are written into the label as text, since
  // an option here is only a value and a label. A favourite that is also pinned ends in " ★
  // (pinned)".
  const options = days.map((one) => ({
    value: one,
    label: `${formatPhotoDate(one)}${favourites.includes(one) ? ' ★' : ''}${one === pinned ? ' (pinned)' : ''}`,
  }))

  // A side is as wide as its frame. At 240 pixels the select takes a whole line and the buttons
  // wrap onto another; from 270 on it shares the line with them.
  return (
    <section aria-label={name} className="flex shrink-0 flex-col gap-1.5" style={{ width }}>
      <div className="flex flex-wrap items-center justify-end gap-x-0.5 gap-y-1">
        <span className="mr-1.5 font-semibold text-caption text-muted-foreground phone:hidden">
          {name.toUpperCase()}
        </span>
        <div className={cn('min-w-0', width < ROOM_FOR_ALL_PX ? 'w-full' : 'flex-1')}>
          <ChoiceSelect
            size="sm"
            aria-label={`${name} photo set`}
            placeholder="Set"
            value={day ?? ''}
            options={options}
            onChange={(next) => pickDay(side, next)}
          />
        </div>
        <Button
          {...markButton}
          title="Favourite for comparison (as many as you like)"
          aria-label="Favourite"
          aria-pressed={isFavourite}
          onClick={() => day && setMark({ date: day, kind: 'favourite', on: !isFavourite })}
        >
          <Star className={cn(isFavourite && 'fill-amber-400 text-amber-500')} />
        </Button>
        <Button
          {...markButton}
          title="Pin for comparison (one per client)"
          aria-label="Pin"
          aria-pressed={isPinned}
          onClick={() => day && setMark({ date: day, kind: 'pin', on: !isPinned })}
        >
          <Pin className={cn(isPinned && 'fill-red-500 text-red-600')} />
        </Button>
      </div>
      {children}
    </section>
  )
}

interface CompareSideStatsProps {
  date: IsoDay | undefined
  facts: PhotoDateContext
  isNarrow: boolean
}

export function CompareSideStats({ date, facts: { phase, week_avg }, isNarrow }: CompareSideStatsProps) {
  // A fact that is absent shows a dash, so the rows keep their number and order and the two sides
  // stay comparable line by line. The test is on the week_avg object, not on its value.
  const rows = [
    ['Date', date ? formatPhotoDate(date) : '–'],
    ['Phase', phase ? phaseText(phase) : '–'],
    ['Week avg', week_avg ? formatWeightKg(week_avg.value) : '–'],
  ]
  // In a wide frame each row's div has display "contents" and drops out of the layout, so labels
  // and values become cells of one two-column grid and line up. In a narrow one each row is a flex
  // line whose value may wrap below its label.
  return (
    <div className="text-xs">
      <dl className={cn('grid gap-y-0.5', !isNarrow && 'grid-cols-[auto_1fr] gap-x-3')}>
        {rows.map(([label, value]) => (
          <div key={label} className={cn(isNarrow ? 'flex flex-wrap justify-between gap-x-2' : 'contents')}>
            <dt className="text-muted-foreground">{label}</dt>
            <dd className="wrap-anywhere font-medium">{value}</dd>
          </div>
        ))}
      </dl>
      {week_avg?.nearest && (
        <p className="mt-0.5 text-caption text-muted-foreground">
          No weigh-ins that week; nearest week ({formatPhotoDay(week_avg.week_start)})
        </p>
      )}
    </div>
  )
}
