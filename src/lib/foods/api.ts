import { type ApiEnvelope, apiPost } from '@/lib/core/request'

/** One batch of a public food composition file. */
export interface FoodImportBatch {
  org_id: string
  foods: unknown[]
  /** Where the foods come from, such as "usda_foundation". */
  source_type: string
  force_insert: boolean
}

/** What became of a batch. */
export interface FoodImportReply {
  error?: unknown
  summary?: Partial<Record<'inserted' | 'replaced' | 'merged' | 'skipped' | 'errors', number>>
  categoryBreakdown?: Record<string, number>
  macroGroupBreakdown?: Record<string, number>
}

export const importFoods = (batch: FoodImportBatch): Promise<ApiEnvelope & FoodImportReply> =>
  apiPost<unknown, FoodImportReply>('/import-foods', batch)
