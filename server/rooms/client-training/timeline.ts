/*
 * Answers with a client's programs as spans of dates, for drawing them on a timeline. Phases and
 * fatigue weeks are stored as week numbers, and one helper turns both into days. A program without
 * dates is still listed, but with no blocks and no fatigue.
 */
import type { TimelinePlan, TrainingTimeline } from '@/lib/client-training/records'
import { clientOf } from '../../access'
import { type Call, cachedRoute } from '../../app'
import { daysOfWeeks, latest, programEnd } from '../../engines/calendar'
import { fatigueWeeks } from '../program/fatigue'
import { planAsOwner } from '../program/owner'
import { type ClientPlanRow, clientPlans, planName } from './records'

/** The client's programs laid on dates, the newest first. */
cachedRoute('/clients/:id/training-timeline', (call): TrainingTimeline => {
  const client = clientOf(call, call.params.id!)
  const plans = call.store.list(clientPlans, { client_id: client.id }, { order: ['-start_date', '-created_at'] })
  return {
    main_plan_id: plans.find((plan) => plan.is_main)?.id ?? null,
    plans: plans.map((plan) => timelinePlan(call, plan)),
  }
})

function timelinePlan(call: Call, plan: ClientPlanRow): TimelinePlan {
  const owner = planAsOwner(call.store, plan)
  const { dates, phases } = owner
  // The first week may begin before the program does: with weeks from Monday and a start on
  // Wednesday 2025-03-05, the week gives 2025-03-03 and the span begins on 2025-03-05. Call it
  // only where `dates` is set.
  const span = (firstWeek: number, lastWeek: number) => {
    const { from, to } = daysOfWeeks(dates!, firstWeek, lastWeek)
    return { start_date: latest(from, dates!.start), end_date: to }
  }
  return {
    id: plan.id,
    name: planName(plan),
    is_cardio: plan.is_cardio ?? false,
    start_date: plan.start_date,
    end_date: plan.end_date,
    program_end_date: programEnd(owner),
    blocks: dates
      ? phases.map(({ id, name, firstWeek, lastWeek }) => ({ id, name, ...span(firstWeek, lastWeek) }))
      : [],
    fatigue: dates
      ? fatigueWeeks(call.store, owner).flatMap(({ id, type, notes, weeks }) =>
          weeks.length > 0 ? { id, modifier_type: type, notes, ...span(weeks[0]!, weeks.at(-1)!) } : [],
        )
      : [],
  }
}
