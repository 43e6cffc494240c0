import type { ClientPlanRunSettings } from './records'

/** The main plan, else the first. */
export function mainOrFirst<P extends { is_main?: boolean }>(plans: P[]): P | undefined {
  return plans.find((plan) => plan.is_main) ?? plans[0]
}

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
