import type { GroupPointsRule } from './records'

export type AutoPointRule = Omit<GroupPointsRule, 'points' | 'streak_bonus'> & { source: string; icon: string }

const auto = (key: string, label: string, source: string, icon: string, target?: [number, string]): AutoPointRule => ({
  key,
  label,
  type: 'auto',
  source,
  ...(target && { target_value: target[0], target_unit: target[1] }),
  icon,
})

/** What the server scores from clients' logs. */
export const AUTO_POINT_RULES: AutoPointRule[] = [
  auto('workout_done', 'Workout Completed', 'client_sessions', '💪'),
  auto('nutrition_logged', 'Nutrition Fully Logged', 'client_metric_entries', '🥗'),
  auto('nutrition_targets_hit', 'Hit Nutrition Targets', 'client_metric_entries', '🎯'),
  auto('steps_hit', 'Hit Step Count', 'client_habit_entries', '🚶', [10_000, 'steps']),
  auto('water_hit', 'Hit Water Intake', 'client_habit_entries', '💧', [3, 'L']),
  auto('sleep_hit', 'Hit Sleep Target', 'client_metric_entries', '😴', [7, 'hrs']),
  auto('checkin_done', 'Check-In Done On Time', 'form_submissions', '✅'),
]

/** What a day must have for these rules, where their names don't say it. */
export const WHAT_COUNTS: Record<string, string> = {
  nutrition_logged: "A day counts once its food has protein, carbs or fat, however little. Calories alone don't count.",
  nutrition_targets_hit: "A day counts when its calories are within the client's tolerance.",
}

/** An automatic rule as it is when it has just been switched on. */
export const switchedOn = (entry: AutoPointRule): GroupPointsRule => ({ ...entry, points: 10, streak_bonus: [] })

/** A coach can save a rule before giving it a name. */
export const ruleName = ({ label }: Pick<GroupPointsRule, 'label'>) => label?.trim() || 'Unnamed rule'
