/*
 * Shows a client's nutrition goal as a small chip that opens a popover with the full texts and a
 * link to the dashboard. The same hook supplies the texts for the normal goal and for the values
 * of special days.
 */
import { Target } from 'lucide-react'
import { useState } from 'react'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { Hint } from '@/components/ui/Tooltip'
import { useGoalTexts } from '@/hooks/client-nutrition/useGoalTexts'
import type { GoalValues } from '@/lib/nutrition/macroStatus'
import { GoalOnDashboardLink } from './goal/GoalOnDashboardLink'

interface NutritionGoalChipProps {
  clientId: string
  /** In its place, what holds on the days of a refeed or diet break. */
  onSomeDays?: GoalValues | null
}

/** The client's nutrition goal where there is room for one word; the rest opens from it. */
export function NutritionGoalChip({ clientId, onSomeDays }: NutritionGoalChipProps) {
  const { isKnown, summary, targetLine } = useGoalTexts(clientId, onSomeDays)
  // Only the heading changes here; the values for these days reach the texts through the hook
  // above.
  const title = onSomeDays ? 'Goal on these days' : 'Nutrition goal'
  // The popover is controlled so that a click on the dashboard link can close it too.
  const [isOpen, setIsOpen] = useState(false)
  // Nothing is shown until the goal is known, as "No goal" would be a false statement before that.
  if (!isKnown) return null
  // The chip takes the summary up to its first ' · ', so "A · B · C" shows as "A". A null summary
  // means there is no goal, and the popover then calls it optional.
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <Hint text={title}>
        <PopoverTrigger className="finger-margin relative inline-flex h-6 shrink-0 items-center gap-1 whitespace-nowrap rounded-full border border-border px-2 font-medium text-caption text-muted-foreground transition-colors hover:text-foreground">
          <Target aria-hidden className="size-3" />
          {summary?.split(' · ')[0] ?? 'No goal'}
        </PopoverTrigger>
      </Hint>
      <PopoverContent align="start" aria-label={title} className="space-y-1 text-dense">
        {summary ? (
          <p className="font-semibold text-sm">{title}</p>
        ) : (
          <p>
            <span className="font-semibold text-sm">No nutrition goal</span> · optional
          </p>
        )}
        {summary && <p className="text-muted-foreground">{summary}</p>}
        {targetLine && <p className="text-muted-foreground">{targetLine}</p>}
        <GoalOnDashboardLink clientId={clientId} hasGoal={summary !== null} onClick={() => setIsOpen(false)} />
      </PopoverContent>
    </Popover>
  )
}
