/*
 * Turns the requests about programs, their phases, activities, tags, progressions and fatigue into
 * typed functions. They keep no state and catch nothing, so a failed request rejects towards the
 * caller. The payload mostly comes under `data`, but some replies carry fields beside it, such as
 * `phases` or `results`; those are named in the second type argument and get a default when
 * missing. The fatigue functions serve programs and client plans alike, with the owner deciding
 * the path.
 */
import type { ChangeSince } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPatch, apiPost, apiPut, path } from '@/lib/core/request'
import { type Weeks, weeksIn } from './deletedPhases'
import type {
  FatigueEdit,
  FatigueOwner,
  FatiguePlan,
  FatigueSchedule,
  FatigueScheduleRequest,
  FatigueTarget,
} from './fatigue'
import type {
  NewProgram,
  NewProgramActivity,
  NewProgramPhase,
  Program,
  ProgramActivity,
  ProgramPhase,
  ProgressionTable,
  ProgressionValues,
} from './records'
import type { ProgramRun } from './run'

/**
 * Of the functions here, this one alone takes a signal, with which the caller can abort the
 * request.
 */
export async function fetchPrograms(orgId: string, signal?: AbortSignal): Promise<Program[]> {
  return (await apiGet<Program[]>('/programs', { org_id: orgId }, { signal })).data
}

export interface ProgramWithPhases {
  program: Program
  phases: ProgramPhase[]
}

/**
 * The phases stand beside `data` in the reply. When they are missing the list is empty, so a
 * caller can't tell that from a program without phases.
 */
export async function fetchProgram(programId: string): Promise<ProgramWithPhases> {
  const reply = await apiGet<Program, { phases?: ProgramPhase[] }>(path`/programs/${programId}`)
  return { program: reply.data, phases: reply.phases ?? [] }
}

export async function createProgram(program: NewProgram): Promise<Program> {
  return (await apiPost<Program>('/programs', program)).data
}

/**
 * What comes back is the program from the reply, not the caller's copy with the changes merged in;
 * use it to replace the old one.
 */
export async function updateProgram(programId: string, changes: ChangeSince<Program>): Promise<Program> {
  return (await apiPatch<Program>(path`/programs/${programId}`, changes)).data
}

export async function deleteProgram(programId: string): Promise<void> {
  await apiDelete(path`/programs/${programId}`)
}

/**
 * The copy arrives with its phases in the shape that `fetchProgram` returns, so it can be shown
 * without another request.
 */
export async function duplicateProgram(programId: string): Promise<ProgramWithPhases> {
  const reply = await apiPost<Program, { phases?: ProgramPhase[] }>(path`/programs/${programId}/duplicate`)
  return { program: reply.data, phases: reply.phases ?? [] }
}

/**
 * `ids` are those that the reply names, not those that were asked for. Take only these off a list
 * on screen; a reply without them counts as nothing deleted.
 */
export async function bulkDeletePrograms(ids: string[]): Promise<{ deleted: number; ids: string[] }> {
  const reply = await apiPost<unknown, { deleted?: number; ids?: string[] }>('/programs/bulk-delete', { ids })
  return { deleted: reply.deleted ?? 0, ids: reply.ids ?? [] }
}

/** The ids of the program's tags. */
export async function fetchProgramTags(programId: string): Promise<string[]> {
  return (await apiGet<string[]>(path`/programs/${programId}/tags`)).data
}

/** The program's tags become these; what a colleague has changed in the ones that were `seen` stays. */
export async function saveProgramTags(programId: string, tagIds: string[], seen: string[] = []): Promise<void> {
  // Without `seen` an empty list is sent, not a missing key.
  await apiPut(path`/programs/${programId}/tags`, { tag_ids: tagIds, seen_tag_ids: seen })
}

export async function fetchProgramPhases(programId: string): Promise<ProgramPhase[]> {
  return (await apiGet<ProgramPhase[]>(path`/programs/${programId}/phases`)).data
}

export async function createProgramPhase(programId: string, phase: NewProgramPhase): Promise<ProgramPhase> {
  return (await apiPost<ProgramPhase>(path`/programs/${programId}/phases`, phase)).data
}

export async function updateProgramPhase(
  programId: string,
  phaseId: string,
  changes: ChangeSince<ProgramPhase>,
): Promise<ProgramPhase> {
  return (await apiPatch<ProgramPhase>(path`/programs/${programId}/phases/${phaseId}`, changes)).data
}

/** `taken` are the weeks that go with it; without them, those that its length comes to. */
export async function deleteProgramPhase(programId: string, phaseId: string, taken?: Weeks): Promise<void> {
  // Both parameters go together or not at all: without `taken` the query is empty and the path
  // goes out bare.
  const query = taken ? `?first_week=${taken.firstWeek}&weeks=${weeksIn(taken)}` : ''
  await apiDelete(path`/programs/${programId}/phases/${phaseId}` + query)
}

export async function fetchProgramActivities(programId: string): Promise<ProgramActivity[]> {
  return (await apiGet<ProgramActivity[]>(path`/programs/${programId}/activities`)).data
}

export async function createProgramActivity(programId: string, activity: NewProgramActivity): Promise<ProgramActivity> {
  return (await apiPost<ProgramActivity>(path`/programs/${programId}/activities`, activity)).data
}

export async function updateProgramActivity(
  programId: string,
  activityId: string,
  changes: ChangeSince<ProgramActivity>,
): Promise<ProgramActivity> {
  return (await apiPatch<ProgramActivity>(path`/programs/${programId}/activities/${activityId}`, changes)).data
}

/** Moves what is stored for the weeks from one on: activities, and the values of single weeks. */
export async function moveProgramWeeks(programId: string, from_week: number, weeks: number): Promise<void> {
  // The parameters are named as the request's keys, which the shorthand relies on; renaming one
  // here would change what is sent.
  await apiPost(path`/programs/${programId}/move-weeks`, { from_week, weeks })
}

export async function deleteProgramActivity(programId: string, activityId: string): Promise<void> {
  await apiDelete(path`/programs/${programId}/activities/${activityId}`)
}

/**
 * The table belongs to one workout within the program, so both ids are needed to load or save it.
 */
export async function fetchProgramProgressions(programId: string, workoutId: string): Promise<ProgressionTable> {
  const query = { workout_session_id: workoutId }
  return (await apiGet<ProgressionTable>(path`/programs/${programId}/progressions`, query)).data
}

/**
 * The reply may hold just part of the table, as its type says. Merge it into the table at hand;
 * putting it in place of the old one could lose fields.
 */
export async function saveProgramProgressions(
  programId: string,
  workoutId: string,
  values: ProgressionValues,
): Promise<Partial<ProgressionTable>> {
  const body = { workout_session_id: workoutId, values }
  return (await apiPut<Partial<ProgressionTable>>(path`/programs/${programId}/progressions`, body)).data
}

/** A program and a client's plan answer the same requests below their own path. */
const fatiguePath = ({ kind, id }: FatigueOwner) =>
  kind === 'program' ? path`/programs/${id}/fatigue` : path`/client-plans/${id}/fatigue`

export async function fetchFatigue(owner: FatigueOwner): Promise<FatigueSchedule> {
  return (await apiGet<FatigueSchedule>(fatiguePath(owner))).data
}

/** The weeks or cycles that a request would mark. */
export async function previewFatigue(owner: FatigueOwner, plan: FatiguePlan): Promise<FatigueTarget[]> {
  // Here `targets` lies inside `data`, unlike `phases` and `results`, which stand beside it.
  return (await apiPost<{ targets?: FatigueTarget[] }>(`${fatiguePath(owner)}/preview`, plan)).data.targets ?? []
}

/**
 * Posts to the path that `fetchFatigue` reads. The reply is two counts, not the new schedule, so a
 * caller that shows the schedule has to fetch it again.
 */
export async function scheduleFatigue(
  owner: FatigueOwner,
  request: FatigueScheduleRequest,
): Promise<{ written: number; skipped: number }> {
  return (await apiPost<{ written: number; skipped: number }>(fatiguePath(owner), request)).data
}

export async function updateFatigueGroup(owner: FatigueOwner, items: unknown, change: FatigueEdit): Promise<void> {
  // The fields of `change` are spread beside `items` at the top level of the body. They come last,
  // so a field called `items` among them would replace the list.
  await apiPut(`${fatiguePath(owner)}/group`, { items, ...change })
}

/**
 * A POST to a path of its own, so that the items can travel in the body.
 */
export async function deleteFatigueGroup(owner: FatigueOwner, items: unknown): Promise<void> {
  await apiPost(`${fatiguePath(owner)}/group/delete`, { items })
}

/**
 * A failure for one client is told in its own entry, by `success` and `error`. A promise that
 * resolves therefore doesn't mean that every client got the program; look at each result.
 */
export interface ProgramAssignmentResult {
  client_id?: string
  success: boolean
  client_plan_id?: string
  error?: string
  /** Why the program's progressions do not count for this client yet. */
  progressions_note?: string
}

/** Gives clients a copy of the program each. One result for each client, in the order sent. */
export async function requestProgramAssignment(
  programId: string,
  clientIds: string[],
  { planIds, startDate, run = {} }: { planIds?: string[]; startDate?: string; run?: Partial<ProgramRun> } = {},
): Promise<ProgramAssignmentResult[]> {
  // Settings of the run are sent only where they fit its mode: with `run_mode` 'calendar', a
  // `sessions_per_week` of 3 is left out even when given, and with 'in_order' the days are. An
  // empty list of days, 0 sessions and an empty start date are left out too, whereas an empty
  // `planIds` is still sent, because an empty array is truthy.
  const { run_mode, days, sessions_per_week, progression_basis } = run
  const reply = await apiPost<unknown, { results?: ProgramAssignmentResult[] }>(path`/programs/${programId}/assign`, {
    client_ids: clientIds,
    ...(planIds && { client_plan_ids: planIds }),
    ...(startDate && { start_date: startDate }),
    ...(run_mode && { run_mode }),
    ...(run_mode === 'calendar' && days?.length && { days }),
    ...(run_mode === 'in_order' && sessions_per_week && { sessions_per_week }),
    ...(progression_basis && { progression_basis }),
  })
  // Compare the number of results with the number of clients where it matters: a reply without
  // results gives an empty list, not an error.
  return reply.results ?? []
}
