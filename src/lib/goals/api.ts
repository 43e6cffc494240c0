/*
 * Sends the requests for a client's phases, milestones, goals and roadmap, and hands back the
 * `data` of the answer; the deletes and the two PUT saves return nothing. Nothing is kept or
 * caught here, so a request that rejects makes its function reject too. The query options of the
 * goals cache call the fetch functions. After a write the caller has to have the matching queries
 * read anew, since no function here does so.
 */
import type { ChangeSince } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPatch, apiPost, apiPut, path } from '@/lib/core/request'
import type { ClientGoal, NewClientGoal } from './clientGoals'
import type { Milestone, NewMilestone } from './milestones'
import type { ClientOverviewGoal, NewClientOverviewGoal } from './overviewGoals'
import type { PhaseChanges } from './phaseChanges'
import type { CoachingPhase, PhaseEdit, PlannedPhase } from './phases'
import type { RoadmapColumnConfig, RoadmapWeekNote } from './roadmap/records'

/** The phases to come that are to bring one of these programs or nutrition plans, of whatever client. */
export const fetchPlannedPhases = async (orgId: string, brings: string[]): Promise<PlannedPhase[]> =>
  (await apiGet<PlannedPhase[]>('/planned-phases', { org_id: orgId, brings: brings.join() })).data

/** A client's phases; the planned ones only when asked for. */
export async function fetchCoachingPhases(
  clientId: string,
  includeProjected = false,
  signal?: AbortSignal,
): Promise<CoachingPhase[]> {
  // Without the flag there is no query at all, rather than a `0`: the parameter is either there or
  // missing.
  const query = includeProjected ? { include_projected: '1' } : undefined
  // The signal comes from the query that reads the phases, so that a read nobody waits for can be
  // aborted.
  return (await apiGet<CoachingPhase[]>(path`/clients/${clientId}/coaching-phases`, query, { signal })).data
}

/**
 * `id` is taken out as a required field and put back as an optional one. `end_date`, `target_json`
 * and `stays` can't be given for a new phase.
 */
export type NewCoachingPhase = Omit<CoachingPhase, 'id' | 'end_date' | 'target_json' | 'stays'> & {
  /** Given by the browser, so that a second try finds what the first one stored. */
  id?: string
  /**
   * Holds a key only for what the phase changes, as `buildPhaseChanges` makes it.
   */
  changes?: PhaseChanges
  replaces?: (string | null)[]
}

/** Starts a phase, which ends the running one, or plans one for later. */
export async function createCoachingPhase(clientId: string, phase: NewCoachingPhase): Promise<CoachingPhase> {
  return (await apiPost<CoachingPhase>(path`/clients/${clientId}/coaching-phases`, phase)).data
}

export async function updateCoachingPhase(phaseId: string, changes: PhaseEdit): Promise<CoachingPhase> {
  return (await apiPatch<CoachingPhase>(path`/coaching-phases/${phaseId}`, changes)).data
}

export async function deleteCoachingPhase(phaseId: string): Promise<void> {
  await apiDelete(path`/coaching-phases/${phaseId}`)
}

/** Starts a planned phase. Without `changes` the planned ones apply, with an empty record none. */
export async function activateCoachingPhase(
  phaseId: string,
  startDate?: string,
  changes?: PhaseChanges,
  replaces?: (string | null)[],
): Promise<CoachingPhase> {
  // An empty or missing start date adds no key. An empty `changes` is still an object and so
  // truthy: `{}` goes out as `changes: {}`, while `undefined` leaves the key out. A test for
  // emptiness would make the two mean the same.
  const body = { ...(startDate && { start_date: startDate }), ...(changes && { changes }), replaces }
  return (await apiPost<CoachingPhase>(path`/coaching-phases/${phaseId}/activate`, body)).data
}

export async function fetchMilestones(clientId: string): Promise<Milestone[]> {
  return (await apiGet<Milestone[]>(path`/clients/${clientId}/milestones`)).data
}

/**
 * An `id` chosen beforehand goes along in the body, as with a new phase.
 */
export async function createMilestone(clientId: string, milestone: NewMilestone & { id?: string }): Promise<Milestone> {
  return (await apiPost<Milestone>(path`/clients/${clientId}/milestones`, milestone)).data
}

export async function deleteMilestone(milestoneId: string): Promise<void> {
  await apiDelete(path`/milestones/${milestoneId}`)
}

export async function fetchClientGoals(clientId: string): Promise<ClientGoal[]> {
  return (await apiGet<ClientGoal[]>(path`/clients/${clientId}/goals`)).data
}

/**
 * The path names no client: `client_id` and `org_id` are fields of the goal itself, for the caller
 * to fill in.
 */
export async function createClientGoal(goal: NewClientGoal & { id?: string }): Promise<ClientGoal> {
  return (await apiPost<ClientGoal>('/client-goals', goal)).data
}

export async function deleteClientGoal(goalId: string): Promise<void> {
  await apiDelete(path`/client-goals/${goalId}`)
}

/** The columns that the coaches chose for a client's weeks; null when nobody has chosen. */
export async function fetchRoadmapColumnConfig(clientId: string, orgId: string): Promise<RoadmapColumnConfig | null> {
  const query = { org_id: orgId }
  return (await apiGet<RoadmapColumnConfig | null>(path`/clients/${clientId}/roadmap-column-config`, query)).data
}

/**
 * The config goes as a whole, and its path names no client, unlike the path it is read from.
 */
export async function saveRoadmapColumnConfig(config: RoadmapColumnConfig): Promise<void> {
  await apiPut('/roadmap-column-config', config)
}

export async function fetchRoadmapWeekNotes(clientId: string): Promise<RoadmapWeekNote[]> {
  return (await apiGet<RoadmapWeekNote[]>(path`/clients/${clientId}/roadmap-week-notes`)).data
}

/** Replaces the note of the same client, week and column. */
export async function saveRoadmapWeekNote(
  note: RoadmapWeekNote & { client_id: string; org_id: string; was: Pick<RoadmapWeekNote, 'value'> },
): Promise<void> {
  // `was` travels inside the note and holds a `value` alone, next to the `value` that is to be
  // stored.
  await apiPut('/roadmap-week-notes', note)
}

export async function fetchClientOverviewGoals(clientId: string): Promise<ClientOverviewGoal[]> {
  return (await apiGet<ClientOverviewGoal[]>(path`/clients/${clientId}/overview-goals`)).data
}

export async function createClientOverviewGoal(
  clientId: string,
  goal: NewClientOverviewGoal,
): Promise<ClientOverviewGoal> {
  return (await apiPost<ClientOverviewGoal>(path`/clients/${clientId}/overview-goals`, goal)).data
}

/**
 * Takes the client as well as the goal, since overview goals lie under their client's path; a
 * `ClientGoal` is deleted by its own id alone.
 */
export async function updateClientOverviewGoal(
  clientId: string,
  goalId: string,
  changes: ChangeSince<ClientOverviewGoal>,
): Promise<ClientOverviewGoal> {
  return (await apiPatch<ClientOverviewGoal>(path`/clients/${clientId}/overview-goals/${goalId}`, changes)).data
}

export async function deleteClientOverviewGoal(clientId: string, goalId: string): Promise<void> {
  await apiDelete(path`/clients/${clientId}/overview-goals/${goalId}`)
}
