import type { PlannedPhase } from '@/lib/goals/phases'
import { phaseLabel, plannedChangesOf } from '@/lib/goals/phases'
import { visibleClients } from '../../access'
import { route } from '../../app'
import { organisationAsked } from '../../resource'
import { coachingPhases } from './phases'

/** The phases to come that are to bring one of these programs or nutrition plans. */
route('GET', '/planned-phases', (call): PlannedPhase[] => {
  const wanted = new Set(call.query.brings?.split(','))
  const org_id = organisationAsked(call)
  const seen = new Map(visibleClients(call, org_id).map((client) => [client.id, client.full_name]))
  return call.store.list(coachingPhases, { org_id }, { order: 'start_date' }).flatMap((phase) => {
    const { nutrition_plan_id, program_template_id, client_plan_id } = plannedChangesOf(phase)
    const isToCome = phase.is_due || phase.status === 'projected'
    if (!isToCome || ![nutrition_plan_id, program_template_id, client_plan_id].some((id) => id && wanted.has(id)))
      return []
    const { id, start_date, client_id } = phase
    // That a colleague's client is concerned must be known, not who they are.
    return { id, start_date, label: phaseLabel(phase), client_name: seen.get(client_id) ?? null }
  })
})
