/*
 * Brings together what the roadmap draws: phases, training plans, milestones, phase statistics and
 * the weeks of the chosen range. The range is resolved from today, the span of the phases and the
 * horizon, and the result decides which week statistics are queried. While the range can't be
 * resolved, the last one that could stays in view.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { isPhoneLayout } from '@/hooks/layout'
import type { DayRange, IsoDay } from '@/lib/base/dates'
import { trainingTimelineQuery } from '@/lib/client-training/cache'
import type { TimelinePlan, TrainingTimeline } from '@/lib/client-training/records'
import { failureReason } from '@/lib/core/failures'
import type { Milestone } from '@/lib/goals/milestones'
import { byStart, type CoachingPhase, phaseEndDate } from '@/lib/goals/phases'
import {
  type CustomMonths,
  type RoadmapRange,
  resolveRoadmapRange,
  validateCustomRange,
} from '@/lib/goals/roadmap/ranges'
import { planEnd } from '@/lib/goals/roadmap/timeline'
import { clientPhaseStatsQuery, clientWeekStatsQuery } from '@/lib/training-log/cache'
import type { WeekStats } from '@/lib/training-log/statistics'
import { useClientToday } from './useClientToday'
import { useCoachingPhases } from './useCoachingPhases'
import { useMilestones } from './useMilestones'

export type PhaseOrder = 'current' | 'oldest'

/**
 * Shared empty lists, so that callers get the same array on each render while data is missing, and
 * memos or effects that depend on it don't run again.
 */
const NO_PLANS: TimelinePlan[] = []
const NO_MILESTONES: Milestone[] = []
const NO_WEEKS: WeekStats[] = []

/**
 * Skips missing days and gives null if there are none: null, 2024-03-01, 2024-02-01 gives
 * 2024-03-01. ISO days compare as text.
 */
const latestOf = (days: (IsoDay | null | undefined)[]) =>
  days.reduce<IsoDay | null>((latest, day) => (day && (!latest || day > latest) ? day : latest), null)

/** The phases, in the order in which they started or with the running one first. */
export function orderPhases(phases: CoachingPhase[], order: PhaseOrder): CoachingPhase[] {
  const sorted = phases.toSorted(byStart)
  if (order === 'oldest') return sorted
  const ofStatus = (status: CoachingPhase['status']) => sorted.filter((phase) => phase.status === status)
  // With completed A and B, active C and projected D, in order of start, this gives C, D, B, A:
  // what is past runs backwards from the latest.
  return [...ofStatus('active'), ...ofStatus('projected'), ...ofStatus('completed').reverse()]
}

function spanOfAll(phases: CoachingPhase[], today: IsoDay): DayRange {
  const from = phases.toSorted(byStart)[0]?.start_date ?? today
  // A phase without an end counts as reaching today, and today itself is in the list, so the span
  // never ends before today.
  return { from, to: latestOf([today, ...phases.map((phase) => phaseEndDate(phase) ?? today)]) ?? today }
}

/** The latest day ahead that a program, a phase or a milestone reaches. */
function horizonOf(phases: CoachingPhase[], timeline: TrainingTimeline | undefined, milestones: Milestone[]) {
  // Only the main plan counts for the horizon; other plans of the timeline don't extend it.
  const mainPlan = timeline?.plans.find(({ id }) => id === timeline.main_plan_id)
  // Completed phases are left out, but milestones count whatever their date. Null if nothing gives
  // a day.
  return latestOf([
    mainPlan && planEnd(mainPlan),
    ...phases.filter(({ status }) => status !== 'completed').map(phaseEndDate),
    ...milestones.map(({ date }) => date),
  ])
}

/** All that the roadmap shows of a client, and the time that it shows. */
export function useRoadmap(clientId: string, orgId: string) {
  const coaching = useCoachingPhases(clientId, orgId, { includeProjected: true })
  const timeline = useQuery(trainingTimelineQuery(clientId)).data
  const milestones = useMilestones(clientId).data ?? NO_MILESTONES
  const stats = useQuery(clientPhaseStatsQuery(clientId)).data

  const today = useClientToday(clientId)
  const [range, setRange] = useState<RoadmapRange>(() => (isPhoneLayout() ? '6M' : '12M'))
  // The first seven characters of an ISO day are its month: 2024-05-10 gives 2024-05, so a custom
  // range begins as the current month.
  const [custom, setCustom] = useState<CustomMonths>(() => ({ from: today.slice(0, 7), to: today.slice(0, 7) }))
  const { phases } = coaching
  const horizon = horizonOf(phases, timeline, milestones)
  const resolved = resolveRoadmapRange(range, today, spanOfAll(phases, today), custom, horizon)
  const [lastValid, setLastValid] = useState<DayRange | null>(resolved)
  // State is set during render, which React allows if a condition ends it. The days are compared,
  // not the objects, so an equal range in a new object doesn't cause an endless loop.
  if (resolved && (resolved.from !== lastValid?.from || resolved.to !== lastValid.to)) setLastValid(resolved)
  // While custom months are invalid, resolved can be null; the last valid range then keeps the
  // query and the drawing steady. Today alone is the last resort.
  const shown = resolved ?? lastValid ?? { from: today, to: today }

  // A new range is drawn over the weeks that it shares with the last one until its own are there.
  const weeks = useQuery({ ...clientWeekStatsQuery(clientId, shown), placeholderData: (last) => last })
  // The spread of shown at the end adds from and to, the range that the weeks were queried for.
  return {
    today,
    coaching,
    phases,
    stats,
    milestones,
    plans: timeline?.plans ?? NO_PLANS,
    mainPlanId: timeline?.main_plan_id ?? null,
    weeks: weeks.data ?? NO_WEEKS,
    weeksError: weeks.isError ? (failureReason(weeks.error) ?? 'no answer') : null,
    range,
    setRange,
    custom,
    setCustom,
    customError: range === 'Custom' ? validateCustomRange(custom) : null,
    ...shown,
  }
}
