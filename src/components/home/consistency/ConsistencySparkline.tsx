/*
 * Draws four weekly percentages as small bars coloured by zone. Weeks without a figure become grey
 * stubs, so the row keeps its width for clients with a short history.
 */
import { cn } from '@/lib/base/classes'
import { consistencyZone } from '@/lib/home/consistency'
import { ZONE_FILL } from './zones'

const WEEKS = 4
const HEIGHT_PX = 20
/**
 * Keeps very low and missing weeks visible: 10% would be 2 px high and is raised to 3, while 50%
 * gets its 10.
 */
const LEAST_PX = 3

/** The last four weeks as bars, the oldest at the left. */
export function ConsistencySparkline({ values }: { values: (number | null)[] }) {
  // Four empty weeks go in front before the last four are taken. Two values, 80 and 90, thus
  // become null, null, 80, 90, and a longer history loses its oldest weeks.
  const weeks = [...Array.from({ length: WEEKS }, () => null), ...values].slice(-WEEKS)
  // The bars have no text of their own, so a screen reader gets the weeks as one list, such as 'no
  // data, no data, 80%, 90%'.
  const label = weeks.map((percent) => (percent === null ? 'no data' : `${percent}%`)).join(', ')
  return (
    <span role="img" aria-label={label} className="inline-flex items-end gap-1" style={{ height: HEIGHT_PX }}>
      {weeks.map((percent, index) => (
        <span
          // Weeks have no other name than their place.
          key={index}
          title={percent === null ? 'No figure' : `${percent}%`}
          className={cn(
            'w-2 rounded-[2px]',
            percent === null ? 'bg-foreground/15' : ZONE_FILL[consistencyZone(percent)],
          )}
          style={{ height: Math.max(LEAST_PX, Math.round(((percent ?? 0) / 100) * HEIGHT_PX)) }}
        />
      ))}
    </span>
  )
}
