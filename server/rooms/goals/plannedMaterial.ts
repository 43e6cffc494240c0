import { z } from 'zod'
import type { PlannedPhase } from '@/lib/goals/phases'
import { phaseLabel, plannedChangesOf } from '@/lib/goals/phases'
import { reachable, visibleClients } from '../../access'
import { route } from '../../app'
import { invalid } from '../../errors'
import { organisationAsked } from '../../resource'
import { clientNutritionPlans } from '../client-nutrition'
import { dietStrategies } from '../client-nutrition/records'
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

/** The client's plan goes on in another, its new version: the phases and diet breaks that are to bring it bring that one. */
route('POST', '/client-nutrition-plans/:id/hand-over', 'can_edit_nutrition', (call) => {
  const { store } = call
  const { id, client_id } = reachable(call, clientNutritionPlans, call.params.id!)
  const { to } = z.object({ to: z.string().min(1).max(200) }).parse(call.body)
  if (store.get(clientNutritionPlans, to)?.client_id !== client_id) {
    throw invalid('to', 'This is no nutrition plan of the client.')
  }
  for (const phase of store.list(coachingPhases, { client_id })) {
    const changes = plannedChangesOf(phase)
    if (changes.nutrition_plan_id !== id) continue
    const planned_changes = { ...changes, nutrition_plan_id: to }
    store.update(coachingPhases, phase.id, { target_json: { ...phase.target_json, planned_changes } })
  }
  for (const strategy of store.list(dietStrategies, { client_id, override_plan_id: id, owns_plan_copy: false })) {
    store.update(dietStrategies, strategy.id, { override_plan_id: to })
  }
  return null
})
