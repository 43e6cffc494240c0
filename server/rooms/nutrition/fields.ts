import { z } from 'zod'
import { allowBody } from '../../body'
import { freeForm } from '../../fields'

const amount = z.number().min(0).max(1_000_000).nullish()

/** What a day of a plan holds on average. */
export const macroFields = { calories: amount, protein: amount, carbs: amount, fats: amount, fiber: amount }

/**
 * A plan's body belongs to the editors; the server only holds that days are a list of days. A plan with
 * a hundred kilobytes is a long one, but one that is a PDF file of 3 MB has it inside, as text.
 */
export const planContent = freeForm(4500, z.looseObject({ days: z.array(z.looseObject({})).max(500).optional() }))

/** For lists: a PDF plan holds its file, up to 4 MB as text. */
export const PLAN_FILE = 'content_json.pdfSource.documentUrl'

// Four weeks with six meals a day, three options for each and swaps for their foods have some 60,000 values.
const savePlans = [
  '/nutrition-plans',
  '/nutrition-plans/:id',
  '/clients/:client_id/nutrition-plans',
  '/client-nutrition-plans/:id',
  '/client-nutrition-plans/:id/new-version',
  '/nutrition-plan-snapshots',
]
for (const path of savePlans) allowBody(path, { values: 200_000 })
