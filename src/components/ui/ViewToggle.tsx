/*
 * Shows one button per view mode and marks the current one as pressed. It keeps no state: a click
 * only reports the mode, and the mark moves once the parent passes the new `viewMode` back.
 */
import { LayoutGrid, List } from 'lucide-react'
import { cn } from '@/lib/base/classes'

export type ViewMode = 'list' | 'cards'

/**
 * The order here is the order of the buttons. `as const` keeps each mode a literal, so it fits
 * `ViewMode` in the callback.
 */
const MODES = [
  { mode: 'list', label: 'List view', Icon: List },
  { mode: 'cards', label: 'Card view', Icon: LayoutGrid },
] as const

export function ViewToggle({
  viewMode,
  onViewModeChange,
  listLabel,
}: {
  viewMode: ViewMode
  onViewModeChange: (mode: ViewMode) => void
  /** Where the list has a name of its own: "Table view". */
  listLabel?: string
}) {
  // A click on the pressed button reports its mode too, so the callback may get the value already
  // set.
  return (
    <fieldset className="flex h-9 items-center gap-0.5 rounded-control border border-border bg-card p-0.5 touch:h-11">
      <legend className="sr-only">View</legend>
      {MODES.map(({ mode, label, Icon }) => (
        <button
          key={mode}
          type="button"
          aria-label={(mode === 'list' && listLabel) || label}
          title={(mode === 'list' && listLabel) || label}
          aria-pressed={viewMode === mode}
          onClick={() => onViewModeChange(mode)}
          className={cn(
            'finger-margin relative flex h-full w-8 items-center justify-center rounded-[6px] text-muted-foreground transition-colors hover:text-foreground phone:w-10',
            viewMode === mode && 'bg-primary/10 text-primary hover:text-primary',
          )}
        >
          <Icon className="size-4" />
        </button>
      ))}
    </fieldset>
  )
}
