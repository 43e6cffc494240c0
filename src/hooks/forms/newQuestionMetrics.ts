import { createQuestionMetric } from '@/lib/daily-data/api'
import { orgMetricsChanged } from '@/lib/daily-data/cache'
import type { FormStructure } from '@/lib/forms/structure'

/**
 * Makes the metrics that questions marked for a new one need, and returns the structure as it is stored: without the
 * marks. Questions that share a key share the metric. What was made before a failure stays made; the next try skips it.
 */
export async function createMetricsForNewQuestions(structure: FormStructure, orgId: string): Promise<FormStructure> {
  const wanted = structure.fields.filter((field) => field._newMetric && field.metricId)
  if (wanted.length === 0) return structure
  if (!orgId) throw new Error('No organisation to create the metric in')

  for (const { metricId, _newMetric } of wanted) {
    await createQuestionMetric({ ..._newMetric!, org_id: orgId, key: metricId!, category: 'custom' })
  }
  void orgMetricsChanged(orgId)
  return {
    ...structure,
    fields: structure.fields.map((field) => {
      if (!field._newMetric) return field
      const { _newMetric: _, ...stored } = field
      return stored
    }),
  }
}
