/*
 * Finds which of an organisation's metrics ask about hunger and fullness, and collects the
 * client's answers to them. The definitions come first, since the query for answers takes its keys
 * from them. The client's log settings are read last, and only when a choice metric has answers.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgMetrics } from '@/hooks/daily-data/useOrgMetrics'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { queryGroup } from '@/hooks/queryGroup'
import { shiftIsoDate } from '@/lib/base/dates'
import { clientDailyLogConfigQuery } from '@/lib/daily-data/cache'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { isChoice, withAnswerLabels } from '@/lib/metrics/answerLabels'
import { nutritionFeelingsQuery } from '@/lib/nutrition-center/cache'
import { type FeelingEntry, feelingMetrics, feelingsInUse } from '@/lib/nutrition-center/feelings'
import { DAYS_BACK } from './useNutritionCenterData'

/**
 * Shared fallbacks: a new array at each render would run the memos that depend on `metrics` again.
 */
const NO_METRICS: OrgMetric[] = []
const NO_ENTRIES: FeelingEntry[] = []

/** How hungry and how full a client was: the metrics that tell it, at most one of each, and the answers of a year. */
export function useNutritionFeelings(clientId: string, orgId: string) {
  const from = shiftIsoDate(useClientToday(clientId), -DAYS_BACK)
  const definitions = useOrgMetrics(orgId)
  const metrics = definitions.data ?? NO_METRICS
  const asked = useMemo(() => feelingMetrics(metrics), [metrics])
  const answers = useQuery(
    nutritionFeelingsQuery(
      clientId,
      asked.map(({ key }) => key),
      from,
    ),
  )
  // The log settings serve only to label answers, so they aren't fetched without a choice metric
  // that has some.
  const hasChoices = metrics.some((metric) => isChoice(metric) && answers.data?.get(metric.key)?.length)
  const log = useQuery({ ...clientDailyLogConfigQuery(clientId), enabled: hasChoices })

  const found = useMemo(() => {
    const entries = new Map(
      metrics.flatMap((metric) => {
        const recorded = answers.data?.get(metric.key)
        if (!recorded) return []
        // Undefined until the log settings have come; the memo then runs again with the client's
        // own options.
        const options = log.data?.fields_json?.find(({ key }) => key === metric.key)?.config?.options
        // An answer of 0 is kept, as is one with text alone; one with neither number nor text is
        // dropped.
        const told = withAnswerLabels(metric, recorded, options)
          .filter(({ value, text_value }) => value !== null || text_value)
          .map(({ recorded_date, value, text_value }) => ({ date: recorded_date, value, text: text_value }))
        return [[metric.key, told] as const]
      }),
    )
    const entriesOf = (key: string) => entries.get(key) ?? NO_ENTRIES
    return { metrics: feelingsInUse(asked, entriesOf), entriesOf }
  }, [metrics, asked, answers.data, log.data])

  // The log settings are left out of the group, so their failure isn't reported, but loading does
  // wait for them.
  const group = queryGroup({ definitions, answers })
  return { ...found, ...group, isLoading: group.isLoading || log.isLoading }
}
