/*
 * Loads a client's coaching phases, picks out the active one and offers the mutations that start,
 * plan, activate, end or delete a phase. Input from a form is turned into a record by one helper,
 * which both starting and planning use. After a success a toast says what happened and the
 * client's phases are marked as changed in the cache. Days are counted where the client lives, not
 * where the coach sits.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { toast } from '@/hooks/toast'
import type { IsoDay } from '@/lib/base/dates'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { queryClient } from '@/lib/core/cache'
import { Refusal } from '@/lib/core/failures'
import {
  activateCoachingPhase,
  createCoachingPhase,
  deleteCoachingPhase,
  type NewCoachingPhase,
  updateCoachingPhase,
} from '@/lib/goals/api'
import { coachingPhasesChanged, coachingPhasesQuery } from '@/lib/goals/cache'
import { hasChanges, type PhaseChanges } from '@/lib/goals/phaseChanges'
import { staysText } from '@/lib/goals/phaseStays'
import { BEGINS_BY_HAND, type CoachingPhase, hasBegun, type PhaseInput } from '@/lib/goals/phases'
import { clientTodayFromCache } from '@/lib/metrics/cache'

export interface PhaseActivation {
  phaseId: string
  startDate: IsoDay
  changes: PhaseChanges
  /** The nutrition goal and the phase that it ends, or null for none. */
  replaces: (string | null)[]
}

/**
 * The same array on each render while nothing is loaded, so that memos and effects which depend on
 * `phases` don't run again for nothing.
 */
const NO_PHASES: CoachingPhase[] = []

/** A client's coaching phases, and all that can be done with them. */
export function useCoachingPhases(clientId: string, orgId: string, { includeProjected = false } = {}) {
  const basis = useCarbDisplayBasis()
  const query = useQuery(coachingPhasesQuery(clientId, includeProjected))
  const phases = query.data ?? NO_PHASES
  // The first active phase in the list's order, or null, also while the list is loading.
  const currentPhase = phases.find((phase) => phase.status === 'active') ?? null
  // A function and not a value: the day is asked for at the moment of a change, so a page left
  // open past midnight doesn't use yesterday.
  const clientToday = () => clientTodayFromCache(queryClient, clientId)

  const changed = (said: string, description?: string) => {
    toast.success(said, { description })
    return coachingPhasesChanged(clientId)
  }
  /** Until its first day a phase changes nothing. */
  const started = (said: string) => (phase: CoachingPhase) =>
    changed(hasBegun(phase, clientToday()) ? said : `Phase starts on ${formatMonthDay(phase.start_date)}`)

  const startPhase = useMutation({
    // An empty start date means the client's today. A later one is allowed: the status is 'active'
    // all the same, and the toast then names the first day instead of saying that the phase has
    // started.
    mutationFn: (input: PhaseInput) =>
      createCoachingPhase(clientId, newPhase(orgId, input, 'active', input.startDate || clientToday())),
    meta: { title: 'Error', failed: 'Failed to start the phase' },
    onSuccess: started('Phase started'),
  })

  const planPhase = useMutation({
    // Unlike a start, a plan has no fallback for the date: it is passed on as the form gave it.
    mutationFn: (input: PhaseInput) =>
      createCoachingPhase(clientId, newPhase(orgId, input, 'projected', input.startDate)),
    meta: { title: 'Error', failed: 'Failed to plan the phase' },
    onSuccess: () => changed('Phase planned', BEGINS_BY_HAND),
  })

  const activatePhase = useMutation({
    mutationFn: ({ phaseId, startDate, changes, replaces }: PhaseActivation) =>
      activateCoachingPhase(phaseId, startDate, changes, replaces),
    meta: { title: 'Error', failed: 'Failed to activate the phase' },
    onSuccess: started('Phase is now active'),
  })

  const endPhase = useMutation({
    mutationFn: async () => {
      // Refused before any request when the loaded list has no active phase.
      if (!currentPhase) throw new Refusal('No active phase')
      // Only the end date is sent, the client's today. The status is not touched from here.
      return updateCoachingPhase(currentPhase.id, { end_date: clientToday() })
    },
    meta: { title: 'Error', failed: 'Failed to end the phase' },
    onSuccess: () => changed('Phase ended'),
  })

  const deletePhase = useMutation({
    mutationFn: (phaseId: string) => deleteCoachingPhase(phaseId),
    meta: { title: 'Error', failed: 'Failed to delete the phase' },
    onSuccess: (_nothing, id) => {
      // Looked up before the refresh below, while the list still holds the phase. If it isn't
      // found, the toast goes without its description.
      const deleted = phases.find((phase) => phase.id === id)
      toastDeleted('Phase deleted', id, (deleted && staysText(deleted, basis)) ?? undefined)
      return coachingPhasesChanged(clientId)
    },
  })

  return {
    phases,
    currentPhase,
    isLoading: query.isLoading,
    /** The phases could not be loaded, and none are known from before. */
    isFailed: query.isError && !query.data,
    reload: query.refetch,
    startPhase,
    planPhase,
    activatePhase,
    endPhase,
    deletePhase,
  }
}

export type CoachingPhases = ReturnType<typeof useCoachingPhases>

function newPhase(
  orgId: string,
  input: PhaseInput,
  status: 'active' | 'projected',
  start_date: IsoDay,
): NewCoachingPhase {
  // Blank texts become null: a label of two spaces is trimmed to nothing and stored as null. Notes
  // are not trimmed, so spaces alone would stay. Zero planned weeks count as none given. `changes`
  // is left out altogether when there are none, because spreading `false` adds no key.
  return {
    org_id: orgId,
    phase_type: input.phaseType,
    custom_label: input.customLabel.trim() || null,
    notes: input.notes || null,
    goal: input.goal.trim() || null,
    planned_weeks: input.plannedWeeks || null,
    status,
    start_date,
    ...(hasChanges(input.changes) && { changes: input.changes }),
    replaces: input.replaces,
  }
}
