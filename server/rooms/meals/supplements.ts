/*
 * Keeps supplement plans and a library of single supplements, and declares the routes that read
 * and write them. Templates and clients' plans share one collection, and only client_id tells them
 * apart: null means a template. Both are written through the same path, while each has a list
 * route of its own.
 */
import { z } from 'zod'
import type { SupplementLibraryItem, SupplementPlan } from '@/lib/meals/supplements'
import { route } from '../../app'
import { freeForm } from '../../fields'
import { organisationAsked, resource } from '../../resource'
import { collection, type Stored } from '../../store'

export type SupplementPlanRow = Stored<SupplementPlan>

/** Templates, and the copies of clients. */
export const supplementPlans = collection<SupplementPlanRow>('supplement_plans', {
  org: 'org_id',
  client: 'client_id',
  label: 'Supplement plan',
})

// Listing is left out because the GET below answers the same path with templates alone. The name
// is trimmed before its length is checked, so one made of blanks is refused.
resource<SupplementPlanRow>({
  path: '/supplement-plans',
  of: supplementPlans,
  only: ['create', 'update', 'remove'],
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the plan a name.').max(300),
    description: z.string().max(10_000).nullish(),
    notes: z.string().max(50_000).nullish(),
    supplements_json: freeForm(200, z.array(z.looseObject({})).max(500)).default([]),
    client_id: z.string().max(200).nullish(),
    source_template_id: z.string().max(200).nullish(),
    is_active: z.boolean().default(true),
  }),
  // Only the content is picked here; is_active, client_id and source_template_id are left out.
  revisions: ({ name, description, notes, supplements_json }) => [name, description, notes, supplements_json],
  undoable: true,
  write: 'can_edit_supplements',
})

// Without the null client_id, every client's copy would show up among the templates.
route('GET', '/supplement-plans', (call) =>
  call.store.list(supplementPlans, { org_id: organisationAsked(call), client_id: null }, { order: 'name' }),
)

resource<SupplementPlanRow>({
  path: '/clients/:client_id/supplement-plans',
  of: supplementPlans,
  only: ['list'],
  order: '-created_at',
  write: 'can_edit_supplements',
})

export type SupplementLibraryRow = Stored<SupplementLibraryItem>

export const supplementLibrary = collection<SupplementLibraryRow>('supplement_library', {
  org: 'org_id',
  label: 'Supplement',
})

/**
 * Shared by the four optional defaults: each may be missing or null.
 */
const preset = z.string().max(10_000).nullish()

/** Oldest first, so that a row keeps its place while it is renamed. */
resource<SupplementLibraryRow>({
  path: '/supplement-library',
  of: supplementLibrary,
  only: ['list', 'create', 'update', 'remove'],
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the supplement a name.').max(300),
    default_dosage: preset,
    default_time_of_day: preset,
    default_notes: preset,
    default_link: preset,
  }),
  write: 'can_edit_supplements',
  undoable: true,
})
