import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useCoachLibrary } from '@/hooks/daily-data/useCoachLibrary'
import { useDailyLogTemplates } from '@/hooks/daily-data/useDailyLog'
import { useForms } from '@/hooks/forms/useForms'
import { useNutritionPlans } from '@/hooks/nutrition/useNutritionPlans'
import { collectLibraryKeys } from '@/lib/daily-data/coachLibrary'
import { templateQuestionSummary } from '@/lib/daily-data/dailyLog'
import { groupsQuery } from '@/lib/groups/cache'
import { programsQuery } from '@/lib/program/cache'

interface SetupChoice {
  value: string
  label: string
  detail?: string
}

const named = (records: { id: string; name: string }[] = []): SetupChoice[] =>
  records.map(({ id, name }) => ({ value: id, label: name }))

/** What new clients can be given: forms, daily logs, plans, programs and groups. */
export function useSetupChoices(orgId: string) {
  const lists = [
    useForms('check_in'),
    useDailyLogTemplates(orgId),
    useCoachLibrary(orgId),
    useNutritionPlans(),
    useQuery(programsQuery(orgId)),
    useQuery(groupsQuery(orgId)),
  ] as const
  const [
    { data: forms },
    { data: templates },
    { data: library },
    { data: plans },
    { data: programs },
    { data: groups },
  ] = lists

  const choices = useMemo(() => {
    const libraryKeys = collectLibraryKeys(library)
    const dailyLogs = (templates ?? []).map((template) => ({
      value: template.id,
      label: template.is_default ? `${template.name} ★` : template.name,
      detail: templateQuestionSummary(template, libraryKeys),
    }))
    return {
      forms: named(forms),
      dailyLogs,
      plans: named(plans),
      programs: programs ?? [],
      groups: named(groups),
    }
  }, [forms, templates, library, plans, programs, groups])

  return { choices, failed: lists.filter((list) => list.isLoadingError) }
}

export type SetupChoices = ReturnType<typeof useSetupChoices>['choices']
