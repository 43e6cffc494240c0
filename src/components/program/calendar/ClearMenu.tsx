/*
 * Offers to clear workouts in four scopes: the weeks in view together, one of those weeks, a
 * phase, or everything. It holds no state and asks for no confirmation itself; each entry just
 * calls its action.
 */
import { Eraser } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { type EditorPhase, phaseName } from '@/lib/program/editor'

interface ClearMenuProps {
  /** Those in view. */
  weeks: number[]
  /**
   * All phases of the program, not only those in view. With a single phase its entry is left out,
   * and "All workouts" remains.
   */
  phases: EditorPhase[]
  /** There is no workout to clear. */
  isEmpty: boolean
  /**
   * Filled with the props of ProgramCalendar as a whole, so the names have to match there.
   */
  actions: {
    onClearWeek: (week: number) => void
    onClearWeeks: (first: number, last: number) => void
    onClearPhase: (phaseId: string) => void
    onClearAll: () => void
  }
}

export function ClearMenu({ weeks, phases, isEmpty, actions }: ClearMenuProps) {
  // Needs at least one week, in rising order. The calendar meets this by returning early when the
  // program has no weeks. Weeks 5, 6, 7 and 8 give "Weeks 5–8"; a program of one week gives "Week
  // 1".
  const [first, last] = [weeks[0]!, weeks.at(-1)!]
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Button data-testid="calendar-clear-menu" variant="outline" size="sm" disabled={isEmpty}>
          <Eraser />
          Clear
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuItem onSelect={() => actions.onClearWeeks(first, last)}>
          {first === last ? `Week ${first}` : `Weeks ${first}–${last}`} (this view)
        </DropdownMenuItem>
        {weeks.map((week) => (
          <DropdownMenuItem key={week} onSelect={() => actions.onClearWeek(week)}>
            Week {week}
          </DropdownMenuItem>
        ))}
        {phases.length > 1 && <DropdownMenuSeparator />}
        {phases.length > 1 &&
          phases.map((phase, at) => (
            <DropdownMenuItem key={phase.id} onSelect={() => actions.onClearPhase(phase.id)}>
              All of "{phaseName(phase, at)}"
            </DropdownMenuItem>
          ))}
        <DropdownMenuSeparator />
        <DropdownMenuItem variant="destructive" onSelect={actions.onClearAll}>
          All workouts
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
