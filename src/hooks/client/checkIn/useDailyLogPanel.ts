/*
 * Reads one client's daily log config, the organisation's templates and the coach library, and
 * works out from them what a panel shows: which template the list equals, how many questions it
 * asks, and the templates to choose from. Assigning turns a template into questions and saves them
 * over the stored list. The result fills a banner that holds both the list replaced and the list
 * given, and undo sends the first back with the second as its starting point. Undo therefore works
 * only while that banner is up.
 */
import { useMutation } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { useCoachLibrary } from '@/hooks/daily-data/useCoachLibrary'
import { useDailyLogTemplates, useSaveClientDailyLogConfig } from '@/hooks/daily-data/useDailyLog'
import { toast } from '@/hooks/toast'
import { useFreshQuery } from '@/hooks/useFreshQuery'
import { readAnew } from '@/lib/core/cache'
import { saveClientDailyLogConfig } from '@/lib/daily-data/api'
import { clientDailyLogChanged, clientDailyLogConfigQuery, dailyLogTemplatesQuery } from '@/lib/daily-data/cache'
import { collectLibraryKeys } from '@/lib/daily-data/coachLibrary'
import {
  activeDailyLogKeys,
  buildDailyLogItems,
  type DailyLogConfig,
  type DailyLogTemplate,
  findMatchingTemplate,
  isSleepAutoComputed,
  makeFieldFilter,
  questionsFromTemplate,
  templateQuestionSummary,
} from '@/lib/daily-data/dailyLog'

interface Banner {
  text: string
  /** The list that was replaced; null when there was none. */
  before: DailyLogConfig | null
  /**
   * What the save returned. Undo hands it over as `before`, the state that it expects to replace.
   */
  given: DailyLogConfig
}

/**
 * One shared array: a literal `[]` as the default would be a new value at each render and make the
 * memo of `current` run again while no templates are there.
 */
const NO_TEMPLATES: DailyLogTemplate[] = []

/** Which questions one client answers every day, and giving them another list. */
export function useDailyLogPanel(clientId: string, orgId: string) {
  const stored = useFreshQuery(clientDailyLogConfigQuery(clientId))
  const { data: templates = NO_TEMPLATES, ...templateQuery } = useDailyLogTemplates(orgId)
  const library = useCoachLibrary(orgId)
  const libraryKeys = useMemo(() => collectLibraryKeys(library.data), [library.data])
  const [banner, setBanner] = useState<Banner | null>(null)
  const undoing = useSaveClientDailyLogConfig({ failed: 'Failed to undo' })

  // Null here means either no list or one not read yet. `canAssign` can't go by it and asks
  // `stored.fresh`, where undefined blocks and null passes.
  const config = stored.data ?? null
  const current = useMemo(
    () => (config ? summaryOf(config, templates, libraryKeys) : null),
    [config, templates, libraryKeys],
  )
  // What is assigned replaces the client's list, and questions unknown to the library are dropped.
  const canAssign = stored.fresh !== undefined && library.isSuccess

  const assigning = useMutation({
    mutationFn: async (templateId: string) => {
      const template = await readAnew(dailyLogTemplatesQuery(orgId), templateId)
      const before = stored.fresh ?? null
      // The spread comes last, so whatever `questionsFromTemplate` returns wins over the sections
      // and column groups kept from the old list. Without an old list both start empty.
      const config = {
        org_id: orgId,
        client_id: clientId,
        sections_json: before?.sections_json ?? [],
        column_groups_json: before?.column_groups_json ?? [],
        ...questionsFromTemplate(template, libraryKeys, before),
      }
      // `before` travels with the result, so that the banner keeps the list as it was when the
      // save began, whatever the query holds by then.
      return { name: template.name, before, given: await saveClientDailyLogConfig(clientId, config, before) }
    },
    meta: { failed: 'Failed to assign the template' },
    onSuccess: ({ name, before, given }) => {
      const note = before
        ? "Replaces the client's list. Past days keep their answers."
        : 'Edit changes it for this client only.'
      toast.success(`${name} assigned`)
      setBanner({ text: `${name} assigned. ${note}`, before, given })
      // A promise returned here is awaited by the mutation: `isPending` lasts until it settles,
      // and so does the block on a second assignment.
      return clientDailyLogChanged(clientId)
    },
  })
  const assign = (templateId: string) => {
    // The template that the list already equals is not saved again. A custom list has no
    // `templateId`, so there each template can be picked.
    if (canAssign && !assigning.isPending && templateId !== current?.templateId) assigning.mutate(templateId)
  }

  function undo() {
    const before = banner?.before
    if (!before) return
    undoing.mutate(
      {
        before: banner.given,
        org_id: orgId,
        client_id: clientId,
        template_id: before.template_id ?? null,
        is_customized: before.is_customized ?? true,
        sections_json: before.sections_json ?? [],
        fields_json: before.fields_json ?? [],
        habits_json: before.habits_json ?? [],
        // Left out, the columns of the list that goes would stay.
        columns_json: before.columns_json ?? [],
        column_groups_json: before.column_groups_json ?? [],
        is_active: true,
      },
      {
        // The banner goes only after a success. When undoing fails, both lists are still in it and
        // undo can be pressed again.
        onSuccess: () => {
          toast.success('The previous daily log is back')
          setBanner(null)
        },
      },
    )
  }

  return {
    config,
    current,
    isLoading: stored.isLoading,
    isFailed: stored.isLoadingError || library.isLoadingError,
    reload: () => Promise.all([stored.refetch(), library.refetch()]),
    templates: {
      ...templateQuery,
      items: templates
        .toSorted((a, b) => (a.name ?? '').localeCompare(b.name ?? ''))
        .map((template) => ({
          id: template.id,
          name: template.name,
          summary: templateQuestionSummary(template, libraryKeys),
          isDefault: template.is_default,
          isCurrent: template.id === current?.templateId,
        })),
    },
    canAssign: canAssign && !assigning.isPending,
    assign,
    banner: banner && {
      text: banner.text,
      onUndo: banner.before ? undo : undefined,
      busy: undoing.isPending,
      onDismiss: () => setBanner(null),
    },
  }
}

/**
 * With 6 enabled items and sleep worked out, the count is 6 - 1 = 5, as `Number(true)` is 1.
 */
function summaryOf(config: DailyLogConfig, templates: DailyLogTemplate[], libraryKeys: ReadonlySet<string>) {
  const items = buildDailyLogItems(config, { libraryKeys })
  const enabled = items.filter((item) => item.enabled).length
  // The active questions decide, not the `template_id` in the config, which isn't passed on here.
  const template = findMatchingTemplate(activeDailyLogKeys(items), templates, makeFieldFilter(libraryKeys))
  return {
    label: template?.name ?? 'Custom for this client',
    templateId: template?.id,
    // The duration of sleep is then worked out, not asked.
    questionCount: enabled - Number(isSleepAutoComputed(items)),
  }
}
