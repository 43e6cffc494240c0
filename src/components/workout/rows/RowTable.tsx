import type { CSSProperties, ReactNode } from 'react'
import { useDebounced } from '@/hooks/useDebounced'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow, TimedProtocol } from '@/lib/workout/records'
import { rowColumns, timedRowColumns } from '@/lib/workout/rows/rowColumns'

const PAUSE_MS = 400

interface RowTableProps {
  rows: ExerciseRow[]
  /** Of a timed section. */
  protocol?: TimedProtocol | null
  rowContext: RowContext
  children: ReactNode
}

/** Around the exercise rows of one section: gives their fields common columns, wide enough for what they hold. */
export function RowTable({ rows, protocol, rowContext, children }: RowTableProps) {
  const needed = protocol ? timedRowColumns(rows, protocol, rowContext) : rowColumns(rows, rowContext)
  // A new width restyles the whole section, which would hold up the next key. A new column comes at once.
  const widths: Record<string, number> = JSON.parse(useDebounced(JSON.stringify(Object.fromEntries(needed)), PAUSE_MS))
  const columns = needed.map(([name, width]) => [name, widths[name] ?? width] as const)
  const tracks = [
    ...columns.map(([name, width]) => ({
      name,
      size: `calc(${width}px + var(--finger-room))`,
      grows: name !== 'sets',
    })),
    ...(protocol ? [] : [{ name: 'add', size: 'var(--button-size)', grows: false }]),
  ]

  const style = {
    '--columns': tracks.map(({ name, size, grows }) => `[${name}] ${grows ? `minmax(${size}, 1fr)` : size}`).join(' '),
    '--fields-width': `calc(${tracks.map(({ size }) => size).join(' + var(--gap) + ')})`,
    '--sets-width': tracks[0]?.size,
    '--widest-field': `${Math.max(...columns.map(([, width]) => width))}px`,
    '--most-growth': `${columns.length * 40}px`,
  } as CSSProperties
  return (
    <div className="row-table">
      <div className="row-table-room" style={style}>
        <div className="row-table-rows">{children}</div>
      </div>
    </div>
  )
}
