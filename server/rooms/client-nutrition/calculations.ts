/*
 * Lets a client's energy estimates be listed and added through one resource over one collection.
 * The figures are checked for their range and kept as they were sent; no code here works one out
 * from another.
 */
import { z } from 'zod'
import type { BmrCalculation } from '@/lib/client-nutrition/bmr'
import { freeForm } from '../../fields'
import { resource } from '../../resource'
import { collection, type Stored } from '../../store'

type CalculationRow = Stored<BmrCalculation>

/**
 * Both bounds are allowed, so 0 passes and -1 is refused. The goal's adjustment has a range of its
 * own because it may lower the need and is then negative.
 */
const kcal = z.number().min(0).max(100_000)

/** Estimates of a client's energy need that were worth keeping. */
export const bmrCalculations = collection<CalculationRow>('bmr_calculations', {
  org: 'org_id',
  client: 'client_id',
  label: 'Calculation',
})

/** Newest first. */
resource<CalculationRow>({
  path: '/clients/:client_id/bmr-calculations',
  of: bmrCalculations,
  only: ['list', 'create'],
  fields: z.object({
    formula: z.string().min(1).max(40),
    inputs_json: freeForm(10, z.looseObject({})),
    bmr: kcal,
    activity_level: z.string().max(40),
    activity_multiplier: z.number().min(0).max(10),
    tdee: kcal,
    goal_type: z.string().max(40),
    goal_adjustment: z.number().min(-100_000).max(100_000).nullable().default(null),
    adjusted_tdee: kcal,
    notes: z.string().max(5000).nullable().default(null),
  }),
  order: '-created_at',
  write: 'member',
})
