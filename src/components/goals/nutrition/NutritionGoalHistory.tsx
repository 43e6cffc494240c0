/*
 * Shows the past versions of a client's nutrition goal in a HistorySheet. The sheet gets the
 * versions and the source labels, and calls back once per version it draws, which GoalVersion
 * turns into a summary line and a line on how the goal was set.
 */
import { HistorySheet } from '@/components/goals/targets/HistorySheet'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import type { DialogProps } from '@/hooks/useDialog'
import type { NutritionGoal } from '@/lib/client-nutrition/nutritionGoal'
import {
  formatGoalSummary,
  formatPct,
  goalBasisLabel,
  parseNutritionGoal,
  resolveTolerancePct,
} from '@/lib/nutrition/macroStatus'

const FROM_THE_PLAN = 'From the main plan'

/**
 * Keyed by the source stored with a change. Five sources share one label, because to the reader
 * they all mean the main plan.
 */
const GOAL_HISTORY_SOURCE_LABELS = {
  goal_set: 'Set on the Dashboard',
  goal_removed: 'Removed',
  phase_activation: 'Phase start',
  import: 'From an import',
  initial: FROM_THE_PLAN,
  main_change: FROM_THE_PLAN,
  plan_save: FROM_THE_PLAN,
  manual: FROM_THE_PLAN,
  nightly_repair: FROM_THE_PLAN,
}

interface NutritionGoalHistoryProps extends DialogProps {
  history: NutritionGoal[] | undefined
  defaultTolerance: number | undefined
  error?: unknown
  onRetry?: () => unknown
}

/**
 * The rest props carry error and onRetry to the sheet along with the dialog props. An undefined
 * history is passed on as it is, so it stays distinct from an empty list.
 */
export function NutritionGoalHistory({ history, defaultTolerance, ...sheet }: NutritionGoalHistoryProps) {
  return (
    <HistorySheet
      {...sheet}
      title="Nutrition goal history"
      description="Each change with the date it applies from. Past weeks keep the goal they had."
      changes={history}
      empty="No nutrition goal has been set yet."
      sources={GOAL_HISTORY_SOURCE_LABELS}
    >
      {(version) => <GoalVersion version={version} defaultTolerance={defaultTolerance} />}
    </HistorySheet>
  )
}

/**
 * A component rather than inline markup, because it calls a hook for each version.
 */
function GoalVersion({ version, defaultTolerance }: { version: NutritionGoal; defaultTolerance: number | undefined }) {
  const basis = useCarbDisplayBasis()
  // A removed version is not parsed at all, and values that cannot be parsed end in the same "No
  // nutrition goal" text.
  const values = version.removed ? null : parseNutritionGoal(version.values)
  if (!values) return <span className="text-muted-foreground">No nutrition goal</span>
  // A version without its own tolerance_pct falls back to the present default, which may differ
  // from the one of its time; hence the suffix in the line below.
  const tolerance = formatPct(resolveTolerancePct(version, defaultTolerance))
  return (
    <>
      <p>
        {formatGoalSummary(values, basis)} · ±{tolerance}%{!version.tolerance_pct && " (today's account setting)"}
      </p>
      {version.level && (
        <p className="text-muted-foreground text-xs">
          {goalBasisLabel(version.level, values.fiber)}
          {version.mode === 'percent' && ', macros in % of calories'}
        </p>
      )}
    </>
  )
}
