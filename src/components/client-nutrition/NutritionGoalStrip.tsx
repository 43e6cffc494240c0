/*
 * Shows a client's nutrition goal as one line of text with a link to the dashboard, or an inline
 * message with a retry if it could not be loaded.
 */
import { Target } from 'lucide-react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useGoalTexts } from '@/hooks/client-nutrition/useGoalTexts'
import { GoalOnDashboardLink } from './goal/GoalOnDashboardLink'

/** Lines break between the figures, never inside "F 65 g". */
const keepFiguresWhole = (text: string) => text.replace(/ (?=\d|g\b|kcal\b)/g, '\u00a0')

/** The client's nutrition goal in one line, above the plans. */
export function NutritionGoalStrip({ clientId }: { clientId: string }) {
  const { isKnown, hasFailed, retry, summary, targetLine } = useGoalTexts(clientId)
  // Checked before isKnown, since a failed load would otherwise look the same as one still running
  // and show nothing.
  if (hasFailed) return <LoadFailed inline what="The nutrition goal" onRetry={retry} />
  if (!isKnown) return null
  // In "P 150 g · F 65 g" the spaces before the digits and before each "g" become non-breaking,
  // while those around the dot stay ordinary. A narrow line can therefore wrap only between two
  // figures.
  return (
    <section
      aria-label="Nutrition goal"
      data-testid="nutrition-goal-strip"
      className="flex flex-wrap items-center gap-x-3 gap-y-1 rounded-control border border-border bg-card px-3 py-2 text-dense"
    >
      <Target aria-hidden className="size-4 shrink-0 text-muted-foreground" />
      <p className="min-w-0 flex-1 basis-60 text-muted-foreground">
        <span className="font-medium text-foreground">{summary ? 'Nutrition goal' : 'No nutrition goal'}</span>
        {summary ? ` ${keepFiguresWhole(summary)}` : ' · optional'}
        {targetLine && ` · ${keepFiguresWhole(targetLine)}`}
      </p>
      <GoalOnDashboardLink clientId={clientId} hasGoal={summary !== null} />
    </section>
  )
}
