/*
 * Gives components React Query hooks for an organisation's daily log templates and for one
 * client's daily log config. Reads use the query descriptions of the cache module. Writes go
 * through the API module, and each is followed by a call that tells the cache whose data changed,
 * with an organisation or client id from the result, the variables or the hook's argument. The
 * words for a failure travel in `meta`.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import type { ChangeSince } from '@/lib/base/objects'
import { readAnew } from '@/lib/core/cache'
import type { FailureWords } from '@/lib/core/failures'
import {
  createDailyLogTemplate,
  deleteDailyLogTemplate,
  saveClientDailyLogConfig,
  updateDailyLogTemplate,
  writeDailyLogTemplate,
} from '@/lib/daily-data/api'
import {
  clientDailyLogChanged,
  clientDailyLogConfigQuery,
  dailyLogTemplatesChanged,
  dailyLogTemplatesQuery,
} from '@/lib/daily-data/cache'
import type { DailyLogConfig, DailyLogConfigToSave, DailyLogTemplate } from '@/lib/daily-data/dailyLog'

interface TemplateRef {
  id: string
  orgId: string
}

export const useDailyLogTemplates = (orgId: string | null | undefined) => useQuery(dailyLogTemplatesQuery(orgId))

export const useCreateDailyLogTemplate = (failed = 'Failed to create the template') =>
  useMutation({
    mutationFn: createDailyLogTemplate,
    meta: { failed },
    // Also after a failure: when only the response was lost, the list shows that it is there.
    onSettled: (_template, _error, { org_id }) => dailyLogTemplatesChanged(org_id),
  })

/** Makes a copy of the template with this id, as it is stored. */
export const useDuplicateDailyLogTemplate = (org_id: string) =>
  useMutation({
    mutationFn: async (id: string) => {
      // The stored id is taken off, and the overrides come after the spread so that they win: a
      // default template "Basics" becomes "Basics (Copy)", which is not a default.
      const { id: _, ...stored } = await readAnew(dailyLogTemplatesQuery(org_id), id)
      return createDailyLogTemplate({ ...stored, org_id, name: `${stored.name} (Copy)`, is_default: false })
    },
    meta: { failed: 'Failed to create the template' },
    // The variables are a bare id here, so the organisation comes from the hook's argument.
    onSettled: () => dailyLogTemplatesChanged(org_id),
  })

export const useUpdateDailyLogTemplate = () =>
  useMutation({
    mutationFn: ({ template, updates }: { template: DailyLogTemplate; updates: ChangeSince<DailyLogTemplate> }) =>
      writeDailyLogTemplate(template, updates),
    meta: { failed: 'Failed to save the template' },
    onSuccess: ({ org_id }) => dailyLogTemplatesChanged(org_id),
  })

export const useDeleteDailyLogTemplate = () =>
  useMutation({
    mutationFn: ({ id }: TemplateRef) => deleteDailyLogTemplate(id),
    meta: { failed: 'Failed to delete the template' },
    // The result of a deletion is not used, which is why callers pass `orgId` although the request
    // needs only the id.
    onSuccess: (_nothing, { orgId }) => dailyLogTemplatesChanged(orgId),
  })

export const useToggleDefaultDailyLogTemplate = () =>
  useMutation({
    // Sends the opposite of what the caller passes: `currentlyDefault: true` writes `is_default:
    // false`. Nothing is read first, so an outdated value would write what is already stored.
    mutationFn: ({ id, currentlyDefault }: TemplateRef & { currentlyDefault: boolean }) =>
      updateDailyLogTemplate(id, { is_default: !currentlyDefault }),
    meta: { failed: 'Failed to change the default template' },
    onSuccess: (_template, { orgId }) => dailyLogTemplatesChanged(orgId),
  })

/** What the client is asked every day; null for a client without a daily log. */
export const useClientDailyLogConfig = (clientId: string | null | undefined) =>
  useQuery(clientDailyLogConfigQuery(clientId))

export const useSaveClientDailyLogConfig = (words: FailureWords = { failed: 'Could not save' }) =>
  useMutation({
    // `before` is split off so that it doesn't end up in the saved config. It is handed over
    // separately as the state the edit started from, null when there was none.
    mutationFn: ({ before, ...config }: DailyLogConfigToSave & { before: DailyLogConfig | null }) =>
      saveClientDailyLogConfig(config.client_id, config, before),
    meta: { ...words },
    onSuccess: (config) => clientDailyLogChanged(config.client_id),
  })
