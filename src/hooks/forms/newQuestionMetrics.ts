import { createOrgMetric, fetchOrgMetrics } from '@/lib/daily-data/api'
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

  const taken = new Set((await fetchOrgMetrics(orgId)).map(({ key }) => key))
  for (const { metricId, _newMetric } of wanted) {
    const { name, unit, input_type, min_value, max_value } = _newMetric!
    if (taken.has(metricId!)) continue
    taken.add(metricId!)
    await createOrgMetric({
      org_id: orgId,
      key: metricId!,
      name,
      unit,
      input_type,
      category: 'custom',
      ...(min_value !== undefined && { min_value }),
      ...(max_value !== undefined && { max_value }),
    })
    void orgMetricsChanged(orgId)
  }
  return {
    ...structure,
    fields: structure.fields.map((field) => {
      if (!field._newMetric) return field
      const { _newMetric: _, ...stored } = field
      return stored
    }),
  }
}
