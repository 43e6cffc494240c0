import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useFormTemplates } from '@/hooks/client/checkIn/useFormTemplates'
import { useCoachLibrary } from '@/hooks/daily-data/useCoachLibrary'
import { useDailyLogTemplates } from '@/hooks/daily-data/useDailyLog'
import { useNutritionPlans } from '@/hooks/nutrition/useNutritionPlans'
import { collectLibraryKeys } from '@/lib/daily-data/coachLibrary'
import { templateQuestionSummary } from '@/lib/daily-data/dailyLog'
import { whyUnfinished } from '@/lib/forms/builder/publishBlocker'
import { groupsQuery } from '@/lib/groups/cache'
import { programsQuery } from '@/lib/program/cache'

interface SetupChoice {
  value: string
  label: string
  detail?: string
  disabled?: boolean
}

const named = (records: { id: string; name: string }[] = []): SetupChoice[] =>
  records.map(({ id, name }) => ({ value: id, label: name }))

/** What new clients can be given: forms, daily logs, plans, programs and groups. */
export function useSetupChoices(orgId: string) {
  const lists = [
    useFormTemplates(orgId, 'check_in'),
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
      forms: (forms ?? []).map((form) => {
        const unfinished = whyUnfinished(form)
        return { value: form.id, label: form.name, detail: unfinished, disabled: Boolean(unfinished) }
      }),
      dailyLogs,
      plans: named(plans),
      programs: programs ?? [],
      groups: named(groups),
    }
  }, [forms, templates, library, plans, programs, groups])

  return { choices, failed: lists.filter((list) => list.isLoadingError) }
}

export type SetupChoices = ReturnType<typeof useSetupChoices>['choices']
