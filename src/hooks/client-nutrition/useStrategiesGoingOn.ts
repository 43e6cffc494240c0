import { useQuery } from '@tanstack/react-query'
import type { IsoDay } from '@/lib/base/dates'
import { formatDayMonth } from '@/lib/base/dayTexts'
import { formatInt } from '@/lib/base/formats'
import { strategySchedulesQuery } from '@/lib/client-nutrition/cache'
import { strategiesGoingOn } from '@/lib/client-nutrition/strategySchedule'
import { coachingPhasesQuery } from '@/lib/goals/cache'
import { phaseEndDate } from '@/lib/goals/phases'
import { parseNutritionGoal } from '@/lib/nutrition/macroStatus'
import { useNutritionGoal } from './useNutritionGoal'

/** The goals planned for later days, which take the place of one that begins before them. A phase that starts calls off those of other phases. */
export function useGoalsToCome(clientId: string, from: IsoDay, startsPhase: boolean): string[] {
  const scheduled = useNutritionGoal(clientId).data?.scheduled ?? []
  return scheduled
    .filter(({ effective_date }) => from && effective_date > from)
    .filter(({ source }) => !startsPhase || source !== 'phase_activation')
    .map(({ values, effective_date }) => {
      const calories = parseNutritionGoal(values)?.calories
      const planned = calories ? `${formatInt(calories)} kcal` : 'another goal'
      return `From ${formatDayMonth(effective_date)}: ${planned}, as planned before`
    })
}

/** What goes on adjusting the client's goal from a day on, in lines to show where the goal changes or a phase begins. */
export function useStrategiesGoingOn(clientId: string, orgId: string, from: IsoDay, startsPhase: boolean) {
  const rows = useQuery(strategySchedulesQuery(clientId, orgId)).data
  const running = useQuery(coachingPhasesQuery(clientId, false)).data?.find(({ status }) => status === 'active')
  const endsOn = startsPhase && running ? phaseEndDate(running) : null
  return rows && from ? strategiesGoingOn(rows, from, endsOn) : []
}
