import { useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { useOrgMetrics } from '@/hooks/daily-data/useOrgMetrics'
import { queryGroup } from '@/hooks/queryGroup'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { nutritionFeelingsQuery } from '@/lib/nutrition-center/cache'
import { type FeelingEntry, feelingMetrics, feelingsInUse } from '@/lib/nutrition-center/feelings'
import { DAYS_BACK } from './useNutritionCenterData'

const NO_METRICS: OrgMetric[] = []
const NO_ENTRIES: FeelingEntry[] = []

/** How hungry and how full a client was: the metrics that tell it, at most one of each, and the answers of a year. */
export function useNutritionFeelings(clientId: string, orgId: string) {
  const [from] = useState(() => shiftIsoDate(toIsoDate(new Date()), -DAYS_BACK))
  const definitions = useOrgMetrics(orgId)
  const asked = useMemo(() => feelingMetrics(definitions.data ?? NO_METRICS), [definitions.data])
  const answers = useQuery(
    nutritionFeelingsQuery(
      clientId,
      asked.map(({ key }) => key),
      from,
    ),
  )

  const found = useMemo(() => {
    const entriesOf = (key: string) => answers.data?.[key] ?? NO_ENTRIES
    return { metrics: feelingsInUse(asked, entriesOf), entriesOf }
  }, [asked, answers.data])

  return {
    ...found,
    isLoading: definitions.isLoading || answers.isLoading,
    ...queryGroup({ definitions, answers }),
  }
}
