import type { IsoDay } from '@/lib/base/dates'

export type DietStrategyType = 'refeed' | 'off_plan' | 'diet_break'

/** Other numbers than the nutrition goal's, on chosen days. A missing number leaves the goal's in force. */
export interface DietStrategy {
  id: string
  org_id: string
  client_id: string
  /** The client's main nutrition plan when it was made. */
  client_nutrition_plan_id: string | null
  strategy_type: DietStrategyType
  name: string
  calories: number | null
  protein: number | null
  carbs: number | null
  fats: number | null
  fiber: number | null
  meals_json: unknown[]
  /** Diet breaks: the plan that the client follows meanwhile. */
  override_plan_id: string | null
  /** Refeeds: the day of the main plan that the client eats. */
  plan_day_id: string | null
  /** Whether that plan or day was copied for this strategy. */
  owns_plan_copy: boolean
  notes: string | null
  /** The client's day on which it was entered: until it is over, a change reaches all days. */
  entered_on?: IsoDay
}

type StrategyNumbers = Pick<DietStrategy, 'calories' | 'protein' | 'carbs' | 'fats'>

/** The goal as a strategy changes it; fibre and tolerance stay the goal's. */
export const adjustedGoal = <Goal extends StrategyNumbers>(goal: Goal, strategy: StrategyNumbers): Goal => ({
  ...goal,
  calories: strategy.calories ?? goal.calories,
  protein: strategy.protein ?? goal.protein,
  carbs: strategy.carbs ?? goal.carbs,
  fats: strategy.fats ?? goal.fats,
})

/** One date of a strategy, or one weekday of every week. Weekdays run from Monday 0 to Sunday 6. */
export interface StrategyScheduleRow {
  id: string
  strategy_id: string
  scheduled_date: IsoDay | null
  is_recurring: boolean
  recurring_day_of_week?: number | null
  starts_on?: IsoDay | null
  ends_on?: IsoDay | null
  /** The strategy was changed on this day: before, it holds no day by this row. */
  holds_from?: IsoDay | null
  /** Days that were over when the strategy was changed or deleted, with the strategy as it was. */
  is_past?: boolean
  created_at?: string
  /** None when the strategy is gone. */
  nutrition_diet_strategies?: DietStrategy | null
}

/** The first day on which a weekly row counts. */
export const scheduleRowStart = ({
  starts_on,
  created_at,
}: Pick<StrategyScheduleRow, 'starts_on' | 'created_at'>): IsoDay | undefined => starts_on || created_at?.slice(0, 10)

/** `weekday` is that of the date, Monday 0. */
export function scheduleRowAppliesOn(row: StrategyScheduleRow, date: IsoDay, weekday: number): boolean {
  if (row.holds_from && date < row.holds_from) return false
  if (row.scheduled_date) return row.scheduled_date === date
  if (!row.is_recurring || row.recurring_day_of_week !== weekday) return false
  const start = scheduleRowStart(row)
  return (!start || date >= start) && (!row.ends_on || date <= row.ends_on)
}

/** The row that holds a date: of several, the one scheduled last. */
export function strategyForDay(
  rows: StrategyScheduleRow[],
  date: IsoDay,
  weekday: number,
): StrategyScheduleRow | undefined {
  return rows
    .filter((row) => scheduleRowAppliesOn(row, date, weekday))
    .reduce<StrategyScheduleRow | undefined>(
      (last, row) => (last && (last.created_at ?? '') > (row.created_at ?? '') ? last : row),
      undefined,
    )
}

export interface DietStrategyKind {
  label: string
  description: string
  /** Classes: the colour as text, a pale ground, an outline, and the three together as a badge. */
  text: string
  background: string
  border: string
  badge: string
}

/** The kinds of diet strategies, in the order in which they are offered. */
export const DIET_STRATEGY_TYPES: Record<DietStrategyType, DietStrategyKind> = {
  refeed: {
    label: 'Refeed',
    description: 'Temporary calorie/macro increase to support recovery and performance.',
    text: 'text-green-700 dark:text-green-300',
    background: 'bg-green-500/10',
    border: 'border-green-500/30',
    badge: 'border-green-500/30 bg-green-500/10 text-green-800 dark:text-green-300',
  },
  off_plan: {
    label: 'Off-Plan',
    description: 'Custom macro targets for social events, travel, or flexible days.',
    text: 'text-orange-700 dark:text-orange-300',
    background: 'bg-orange-500/10',
    border: 'border-orange-500/30',
    badge: 'border-orange-500/30 bg-orange-500/10 text-orange-800 dark:text-orange-300',
  },
  diet_break: {
    label: 'Diet Break',
    description: 'Extended period with adjusted nutrition plan for metabolic recovery.',
    text: 'text-blue-700 dark:text-blue-300',
    background: 'bg-blue-500/10',
    border: 'border-blue-500/30',
    badge: 'border-blue-500/30 bg-blue-500/10 text-blue-800 dark:text-blue-300',
  },
}
