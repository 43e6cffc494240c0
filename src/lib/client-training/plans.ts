import type { IsoDay } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'
import { durationInWeeks, programEndDate } from './planWeeks'
import type { ClientPlan, ClientPlanPhase, ClientPlanRunSettings } from './records'

/** A plan as the lists of a client's programs show it. */
export interface ClientPlanSummary
  extends Pick<
    ClientPlan,
    'id' | 'mode' | 'start_date' | 'end_date' | 'source_program_template_id' | 'is_main' | 'run_mode'
  > {
  name: string
  description: string | null
  phases_count: number
  total_weeks: number
  /** "completed" once its last day is over. */
  status: 'active' | 'completed'
  is_cardio: boolean
}

export const phaseLength = ({
  duration_type,
  duration_value,
}: Pick<ClientPlanPhase, 'duration_type' | 'duration_value'>) => durationInWeeks(duration_type, duration_value)

/** `today` is the client's. */
export const isPastPlan = ({ end_date }: Pick<ClientPlan, 'end_date'>, today: IsoDay) =>
  Boolean(end_date && end_date < today)

export function summaryOfPlan(plan: ClientPlan, today: IsoDay): ClientPlanSummary {
  const { id, mode, start_date, end_date, source_program_template_id, phases = [] } = plan
  return {
    id,
    mode,
    start_date,
    end_date,
    source_program_template_id,
    name: plan.template_name || 'Custom Program',
    description: plan.template_description ?? null,
    phases_count: phases.length,
    total_weeks: phases.reduce((sum, phase) => sum + phaseLength(phase), 0),
    status: isPastPlan(plan, today) ? 'completed' : 'active',
    is_main: plan.is_main,
    run_mode: plan.run_mode,
    is_cardio: plan.is_cardio ?? false,
  }
}

/** The main plan, else the first. */
export function mainOrFirst<P extends { is_main?: boolean }>(plans: P[]): P | undefined {
  return plans.find((plan) => plan.is_main) ?? plans[0]
}

/** The plans that can become the main one. One that is over gives way at once where another one runs. */
export function plansForMain(plans: ClientPlanSummary[], today: IsoDay, weekStartsOn: WeekStart): ClientPlanSummary[] {
  const isOver = ({ start_date, total_weeks, end_date }: ClientPlanSummary) =>
    (programEndDate(start_date, total_weeks, weekStartsOn, end_date) ?? today) < today
  const current = plans.filter((plan) => plan.status === 'active')
  const hasRunning = current.some((plan) => !plan.is_cardio && (plan.start_date ?? today) <= today && !isOver(plan))
  return current.filter((plan) => !plan.is_main && !(hasRunning && isOver(plan)))
}

/** The plan to show when none was chosen: a running one, else the first past one. */
export const planToShow = (plans: ClientPlanSummary[]): ClientPlanSummary | undefined =>
  mainOrFirst(plans.filter((plan) => plan.status === 'active')) ?? plans[0]

/**
 * Run settings as a request sends them. "calendar" without days asks to keep each workout's week and
 * weekday, counted from the new start.
 */
export function runSettingsBody(settings: ClientPlanRunSettings = {}): ClientPlanRunSettings {
  const { run_mode, days, sessions_per_week } = settings
  const isInOrder = run_mode === 'in_order'
  return {
    ...(run_mode && { run_mode }),
    ...(!isInOrder && days?.length && { days }),
    ...(isInOrder && sessions_per_week && { sessions_per_week }),
  }
}
