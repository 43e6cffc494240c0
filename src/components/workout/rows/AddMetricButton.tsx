/*
 * Shows the small plus button of a row, in one of two forms picked by `addTarget`. For a single
 * target the click sends a ready patch through `onUpdate`; for 'menu' a MenuButton opens and the
 * chosen item sends the patch. Both forms share one set of label, title and classes. Nothing is
 * kept here: the row changes only through `onUpdate`.
 */
import { Plus } from 'lucide-react'
import type { ComponentProps } from 'react'
import { DropdownMenuItem, DropdownMenuLabel } from '@/components/ui/DropdownMenu'
import { cn } from '@/lib/base/classes'
import { SHOWN_METRIC_TYPES, setMetricOptions, withAddedMetric } from '@/lib/workout/metrics'
import type { ExerciseRow } from '@/lib/workout/records'
import type { RowFieldVisibility } from '@/lib/workout/rows/rowFields'
import { MenuButton } from './FloatingButton'
import { COLUMN_CLASS } from './fieldStyle'
import { RowIcon } from './RowIcon'

const LABELS = {
  menu: 'Add rest or a metric',
  metric2: 'Restore metric',
  rest: 'Restore rest',
  metric3: 'Add metric',
}

/**
 * `aria-expanded:relative` is needed by MenuButton: while open it lays an absolute span over its
 * button as the menu's anchor, and that span takes its size from the nearest positioned ancestor.
 */
const BUTTON_CLASS =
  'flex h-8 w-7 aria-expanded:relative shrink-0 items-center justify-center rounded-[6px] text-muted-foreground hover:bg-accent hover:text-foreground touch:size-11'

/** Brings back what the row hides, or adds a third metric. */
export function AddMetricButton({
  row,
  addable,
  addTarget,
  sampleMode,
  onUpdate,
  className,
}: Pick<RowFieldVisibility, 'addable' | 'addTarget'> & {
  row: ExerciseRow
  sampleMode: boolean
  onUpdate: (patch: Partial<ExerciseRow>) => void
  className?: string
}) {
  if (!addTarget) return null
  const label = LABELS[addTarget]
  const button: ComponentProps<'button'> & { 'aria-label': string } = {
    'aria-label': label,
    title: label,
    className: cn(BUTTON_CLASS, COLUMN_CLASS.add, className),
  }
  const icon = <RowIcon icon={Plus} className="size-4" />

  if (addTarget !== 'menu') {
    // A third metric that still has its type is only unhidden, so the patch leaves its type and
    // value alone. Without a type there is nothing to bring back, and slot 3 starts with its
    // default from SHOWN_METRIC_TYPES.
    const patches = {
      metric2: { hiddenMetric2: false },
      rest: { hiddenRest: false },
      metric3: row.metric3Type ? { hiddenMetric3: false } : withAddedMetric(row, 3, SHOWN_METRIC_TYPES[3]),
    }
    return (
      <button
        type="button"
        data-testid={addTarget === 'rest' ? 'add-rest' : 'add-metric'}
        onClick={() => onUpdate(patches[addTarget])}
        {...button}
      >
        {icon}
      </button>
    )
  }

  // The menu fills one slot at a time, the second before the third: with `addable` holding 'rest'
  // and 'metric2' it offers Rest and the options for slot 2; without 'metric2' the options are for
  // slot 3.
  const slot = addable.includes('metric2') ? 2 : 3
  return (
    <MenuButton
      {...button}
      data-testid="add-menu"
      align="end"
      menu={() => (
        <>
          {addable.includes('rest') && (
            <DropdownMenuItem data-testid="add-rest" onSelect={() => onUpdate({ hiddenRest: false })}>
              Rest
            </DropdownMenuItem>
          )}
          <DropdownMenuLabel>{slot === 2 ? '2nd metric' : '3rd metric'}</DropdownMenuLabel>
          {setMetricOptions(row, slot, sampleMode).map(({ value, label }) => (
            <DropdownMenuItem
              key={value}
              data-testid={`add-metric-${value}`}
              onSelect={() => onUpdate(withAddedMetric(row, slot, value))}
            >
              {label}
            </DropdownMenuItem>
          ))}
        </>
      )}
    >
      {icon}
    </MenuButton>
  )
}
