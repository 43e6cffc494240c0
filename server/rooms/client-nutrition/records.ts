import type { ClientNutritionPlan, NutritionPlanSnapshot } from '@/lib/client-nutrition/plans'
import type { DietStrategy, StrategyScheduleRow } from '@/lib/client-nutrition/strategies'
import { collection, type Row, type Stored } from '../../store'

export type ClientNutritionPlanRow = ClientNutritionPlan &
  Row & {
    /** It was the main plan when it was put aside, and no other has become it since. */
    was_main?: boolean
  }

export const clientNutritionPlans = collection<ClientNutritionPlanRow>('client_nutrition_plans', {
  org: 'org_id',
  client: 'client_id',
  label: 'Nutrition plan',
})

export type SnapshotRow = Stored<NutritionPlanSnapshot>

export const snapshots = collection<SnapshotRow>('nutrition_plan_snapshots', {
  org: 'org_id',
  client: 'client_id',
  parent: 'plan_id',
  label: 'Version',
})

export type DietStrategyRow = Stored<DietStrategy>

export const dietStrategies = collection<DietStrategyRow>('diet_strategies', {
  org: 'org_id',
  client: 'client_id',
  label: 'Diet strategy',
})

export type StrategyScheduleRecord = Stored<Omit<StrategyScheduleRow, 'nutrition_diet_strategies' | 'is_past'>> & {
  org_id: string
  client_id: string
  /** Of days that were over when the strategy was changed: the strategy as it was. */
  was?: DietStrategy
}

export const strategySchedule = collection<StrategyScheduleRecord>('strategy_schedule', {
  org: 'org_id',
  client: 'client_id',
  parent: 'strategy_id',
  label: 'Strategy day',
})
