/*
 * Joins two cached lists, the organisation's metrics and the ready-made questions, into one
 * function that callers can ask about a question.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { orgMetricsQuery } from '@/lib/daily-data/cache'
import type { MetricDirection } from '@/lib/daily-data/directions'
import { directionOfQuestion } from '@/lib/forms/directions'
import { smartFieldsQuery } from '@/lib/forms/library/cache'
import type { FormField } from '@/lib/forms/structure'

/** Tells of any question which answers are the better ones, as far as that is known. */
export function useQuestionDirection(): (question: FormField) => MetricDirection {
  const { data: metrics } = useQuery(orgMetricsQuery(useOrgId()))
  const { data: shelves } = useQuery(smartFieldsQuery())
  // A list that hasn't loaded gives an empty map, so the function can be called at once. It is a
  // new function when either list changes, which makes memos that depend on it compute again.
  return useMemo(() => {
    const known = {
      metrics: new Map(metrics?.map((metric) => [metric.key, metric])),
      library: new Map(
        shelves?.flatMap(({ definitions }) => definitions.map(({ slug, direction }) => [slug, direction] as const)),
      ),
    }
    return (question) => directionOfQuestion(question, known)
  }, [metrics, shelves])
}
