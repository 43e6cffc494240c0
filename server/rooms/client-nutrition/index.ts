import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { macrosOfContent } from '@/lib/client-nutrition/planDraft'
import { clientNutritionPlanBody, copyOfPlan } from '@/lib/client-nutrition/plans'
import type { NutritionPlanContent } from '@/lib/nutrition/planContent'
import { reachable } from '../../access'
import { clients } from '../../accounts'
import { route } from '../../app'
import { conflict, invalid } from '../../errors'
import { isoDay } from '../../fields'
import { resource } from '../../resource'
import type { Store } from '../../store'
import { doneAnew, whenPutBack } from '../../undo'
import { within } from '../../within'
import { macroFields, PLAN_FILE, planContent } from '../nutrition/fields'
import './calculations'
import { leavePlan } from './planRemoval'
import { type ClientNutritionPlanRow, clientNutritionPlans, type SnapshotRow, snapshots } from './records'
import './shoppingList'
import './strategies'

export { type ClientNutritionPlanRow, clientNutritionPlans } from './records'

resource<ClientNutritionPlanRow>({
  path: '/clients/:client_id/nutrition-plans',
  itemPath: '/client-nutrition-plans/:id',
  of: clientNutritionPlans,
  only: ['list', 'create', 'update', 'remove'],
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the plan a name.').max(300),
    plan_type: z.string().min(1).max(40),
    mode: z.string().max(40).default('copy'),
    source_nutrition_plan_id: z.string().max(200).nullish(),
    plan_category: z.string().max(40).nullish(),
    status: z.string().max(40).default('active'),
    description: z.string().max(10_000).nullish(),
    content_json: planContent.default({}),
    ...macroFields,
    start_date: isoDay.nullish(),
    end_date: isoDay.nullish(),
  }),
  notStored: ['is_main', 'was_main'],
  // A single plan, asked for by its id, comes whole.
  filters: ['id'],
  without: [PLAN_FILE],
  order: '-created_at',
  write: 'can_edit_nutrition',
  revisions: ({ content_json }) => content_json,
  // Only one plan can be the main one, so it is set by its own request. One that is put aside is none until it comes back.
  beforeWrite: (changes, { store }, before) => {
    const isInUse = canBeMain({ ...before, ...changes })
    const comesBack =
      before?.was_main && !store.count(clientNutritionPlans, { client_id: before.client_id, is_main: true })
    const isMain = Boolean(before?.is_main || comesBack)
    return { ...changes, is_main: isMain && isInUse, was_main: isMain && !isInUse }
  },
  beforeRemove: (plan, call) => leavePlan(call, plan),
  undoable: true,
})
whenPutBack(clientNutritionPlans, (plan, { store }) => ({
  ...plan,
  is_main: plan.is_main && !store.count(clientNutritionPlans, { client_id: plan.client_id, is_main: true }),
}))

/** An earlier plan is no longer followed, and a diet strategy's copy only on its days. */
export const canBeMain = ({ status, plan_category }: Partial<ClientNutritionPlanRow>) =>
  status === 'active' && plan_category !== 'override'

route('POST', '/client-nutrition-plans/:id/set-main', 'can_edit_nutrition', (call) => {
  const plan = reachable(call, clientNutritionPlans, call.params.id!)
  if (!canBeMain(plan)) throw invalid('id', 'Only a plan in use can be the main plan. Reactivate it first.')
  return makeMainPlan(call.store, plan)
})

/** The client follows this plan from now on, and no other. */
export function makeMainPlan(store: Store, plan: ClientNutritionPlanRow): ClientNutritionPlanRow {
  for (const marked of [{ is_main: true }, { was_main: true }]) {
    const others = store.list(
      clientNutritionPlans,
      { client_id: plan.client_id, ...marked },
      { without: ['content_json'] },
    )
    for (const { id, updated_at } of others) {
      // That another one is followed is no change to a plan.
      if (id !== plan.id) store.update(clientNutritionPlans, id, { is_main: false, was_main: false, updated_at })
    }
  }
  return store.update(clientNutritionPlans, plan.id, { is_main: true, was_main: false })
}

/**
 * A plan goes on in a new one from today, with the content that is sent, or else its own. The phases and diet breaks that
 * are to bring it bring the new one. All of it happens, or nothing.
 */
route('POST', '/client-nutrition-plans/:id/new-version', 'can_edit_nutrition', (call) => {
  const { id, client_id, org_id } = reachable(call, clientNutritionPlans, call.params.id!)
  const sent = z.object({ content_json: planContent.optional() }).parse(call.body)
  return doneAnew(call, { client_id, org_id }, () => {
    const plan = call.store.must(clientNutritionPlans, id)
    // Two versions would go on side by side, and the client follow only theirs.
    if (plan.status !== 'active') throw conflict('Somebody else has put this plan aside meanwhile.')
    const content_json = (sent.content_json ?? plan.content_json ?? {}) as NutritionPlanContent
    const today = clientLocalDate(call.store.must(clients, client_id).timezone, call.now)
    const copy = { ...copyOfPlan(plan), ...macrosOfContent(plan, content_json), content_json }
    const made = within<ClientNutritionPlanRow>(
      call,
      'POST',
      `/clients/${client_id}/nutrition-plans`,
      clientNutritionPlanBody(copy, today),
    )
    if (plan.is_main) makeMainPlan(call.store, made)
    within(call, 'POST', `/client-nutrition-plans/${id}/hand-over`, { to: made.id })
    const old = within(call, 'PATCH', `/client-nutrition-plans/${id}`, { status: 'archived', end_date: today })
    return { old, next: call.store.must(clientNutritionPlans, made.id) }
  })
})

/** So many versions that were kept by themselves; those that a coach kept stay. */
const AUTOMATIC_VERSIONS = 10

/** Keeps a plan as it is, before something else than its editor changes it. */
export function keepVersion(store: Store, plan: ClientNutritionPlanRow, label: string) {
  const { id: plan_id, client_id, org_id, content_json, calories, protein, carbs, fats, fiber } = plan
  const macros = { calories, protein, carbs, fats, fiber }
  store.insert(snapshots, {
    plan_id,
    client_id,
    org_id,
    content_json,
    ...macros,
    snapshot_type: 'auto',
    label,
  })
  const automatic = store
    .list(snapshots, { plan_id }, { order: '-created_at' })
    .filter((version) => version.snapshot_type === 'auto')
  for (const { id } of automatic.slice(AUTOMATIC_VERSIONS)) store.remove(snapshots, id)
}

route('GET', '/client-nutrition-plans/:id/snapshots', (call) => {
  const plan = reachable(call, clientNutritionPlans, call.params.id!)
  return call.store.list(snapshots, { plan_id: plan.id }, { order: '-created_at' })
})

resource<SnapshotRow>({
  path: '/nutrition-plan-snapshots',
  of: snapshots,
  only: ['create', 'remove'],
  fields: z.object({
    plan_id: z.string().max(200),
    content_json: planContent,
    ...macroFields,
    snapshot_type: z.enum(['auto', 'manual']).default('auto'),
    label: z.string().max(200).nullish(),
  }),
  // A version belongs to the client of its plan, whatever else the request says.
  notStored: ['client_id'],
  beforeWrite: (snapshot, call) => {
    const { client_id, org_id } = reachable(call, clientNutritionPlans, snapshot.plan_id!, 'can_edit_nutrition')
    return { ...snapshot, client_id, org_id }
  },
  write: 'can_edit_nutrition',
})
