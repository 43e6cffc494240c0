/*
 * Draws three bars for every week from plain elements, with the figure above each bar and a legend
 * below. All bars share one scale, so weeks can be compared with each other.
 */
import type { CoachFigures } from '@/lib/home/performance'

/**
 * The keys are field names of a week, and `as const` keeps them literal so that `week[key]`
 * type-checks. The order sets both the bars and the legend.
 */
const BARS = [
  { key: 'due', word: 'due', label: 'Due', color: 'bg-foreground/25' },
  { key: 'sent', word: 'sent', label: 'Sent', color: 'bg-info' },
  { key: 'reviewed', word: 'reviewed', label: 'Reviewed', color: 'bg-success' },
] as const

/**
 * Pixels of the tallest bar. The column is 112 px high at the default font size, which leaves room
 * for the figure above it.
 */
const FULL_HEIGHT = 96

export function CheckInsPerWeekChart({ me: { weeks } }: { me: CoachFigures }) {
  // The largest single figure of all weeks, but at least 1, so that weeks full of zeros do not
  // divide by zero. With a largest figure of 12, a 5 becomes 5 / 12 * 96 = 40 px, and a 0 still
  // gets the minimum of 2 px.
  const scale = Math.max(1, ...weeks.flatMap((week) => BARS.map(({ key }) => week[key])))
  return (
    <>
      <div role="img" aria-label="Check-ins per week: due, sent and reviewed" className="flex justify-between gap-1.5">
        {weeks.map((week) => (
          <div key={week.start} className="flex min-w-0 flex-1 flex-col items-center gap-1">
            <div className="flex h-28 w-full items-end justify-center gap-0.5">
              {BARS.map(({ key, word, color }) => (
                <div
                  key={key}
                  title={`${week.label}: ${week[key]} ${word}`}
                  className="flex min-w-0 max-w-4 flex-1 flex-col items-center"
                >
                  <span className="text-micro text-muted-foreground tabular-nums leading-3.5">{week[key]}</span>
                  <span
                    className={`w-full rounded-t-[3px] ${color}`}
                    style={{ height: Math.max(2, Math.round((week[key] / scale) * FULL_HEIGHT)) }}
                  />
                </div>
              ))}
            </div>
            <span className="whitespace-nowrap text-caption text-muted-foreground">{week.label}</span>
          </div>
        ))}
      </div>
      <ul aria-hidden="true" className="flex gap-3 text-muted-foreground text-xs">
        {BARS.map(({ key, label, color }) => (
          <li key={key} className="flex items-center gap-1.5">
            <span className={`size-2 rounded-full ${color}`} />
            {label}
          </li>
        ))}
      </ul>
    </>
  )
}
