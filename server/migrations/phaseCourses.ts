/*
 * Notes on stored phases which planned end a later phase cut short and whether they switched
 * something, and on target versions the day they were set. Only clients with a phase that is not
 * projected are taken, so the targets of others stay untouched. Targets are compared within one
 * client and one kind.
 */
import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { hasChanges } from '@/lib/goals/phaseChanges'
import { plannedChangesOf } from '@/lib/goals/phases'
import { clients } from '../accounts'
import { type CoachingPhaseRow, coachingPhases } from '../rooms/goals/phases'
import { type TargetRow, targetVersions } from '../rooms/goals/targets'
import type { Store } from '../store'

/** What a phase had ended or replaced didn't say for which phase, so it couldn't come back when that one was corrected. */
export function noteWhatPhasesReplaced(store: Store) {
  // notePhase takes the first later phase it finds as the next one, which is right only in this
  // order.
  const phases = store.list(coachingPhases, {}, { order: 'start_date' }).filter(({ status }) => status !== 'projected')
  for (const [clientId, own] of groupBy(phases, (phase) => phase.client_id)) {
    for (const phase of own) notePhase(store, phase, own)
    const versions = store.list(targetVersions, { client_id: clientId })
    for (const ofKind of groupBy(versions, ({ kind }) => kind).values()) {
      noteTargets(store, ofKind, store.get(clients, clientId)?.timezone)
    }
  }
}

function notePhase(store: Store, phase: CoachingPhaseRow & { planned_end?: IsoDay | null }, all: CoachingPhaseRow[]) {
  const { id, start_date, end_date, planned_end, is_due } = phase
  const wasCut = phase.status === 'completed' && planned_end !== undefined
  const next = wasCut ? all.find((one) => one.id !== id && one.start_date > start_date) : undefined
  // A phase cut by one that starts on 2026-03-09 ends on 2026-03-08. With an end that is neither
  // this day nor the planned one, no set_end is noted.
  const isItsEnd = next && (end_date === planned_end || end_date === shiftIsoDate(next.start_date, -1))
  store.update(coachingPhases, id, {
    ...(isItsEnd && { set_end: planned_end }),
    // The client has its plan and program already.
    ...(!is_due && hasChanges(plannedChangesOf(phase)) && { switch_id: id }),
    updated_at: phase.updated_at,
  })
}

function noteTargets(store: Store, versions: TargetRow[], timezone: string | null | undefined) {
  const dated = versions.map((version) => {
    const day = clientLocalDate(timezone, new Date(version.created_at))
    const isOfPhase = version.source === 'phase_activation'
    // A phase's version counts as set on the day it was written, even if it is in force from
    // earlier; any other on the earlier of the two days.
    return { ...version, set_on: isOfPhase || day < version.effective_date ? day : version.effective_date }
  })
  for (const version of dated.filter(({ source }) => source !== 'initial')) {
    const { id, created_at, updated_at, effective_date: day, set_on } = version
    // A phase's version written on 10 March for 4 March covers a target of 6 March: 4 < 6 <= 10.
    // Such a target loses its 'past' mark; other marks stay.
    const isOutdone = dated.some(
      (one) => one.created_at > created_at && one.effective_date < day && day <= one.set_on && one.phase_id,
    )
    const overruled = version.overruled === 'past' && isOutdone ? null : version.overruled
    store.update(targetVersions, id, { set_on, overruled, updated_at })
  }
}
