/*
 * Gives components React Query hooks to list, create, rename and delete an organisation's saved
 * layouts. Each successful write tells the cache which organisation's list changed; a failed one
 * leaves the cache alone and has its words in `meta`.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import type { ChangeSince } from '@/lib/base/objects'
import {
  createSpreadsheetViewTemplate,
  deleteSpreadsheetViewTemplate,
  updateSpreadsheetViewTemplate,
} from '@/lib/daily-data/api'
import { spreadsheetViewTemplatesChanged, spreadsheetViewTemplatesQuery } from '@/lib/daily-data/cache'
import type { SpreadsheetViewTemplate } from '@/lib/daily-data/layout'

/** The organisation's saved Daily Data layouts, by name. */
export const useSpreadsheetViewTemplates = (orgId: string | null | undefined) =>
  useQuery(spreadsheetViewTemplatesQuery(orgId))

export const useCreateSpreadsheetViewTemplate = () =>
  useMutation({
    mutationFn: createSpreadsheetViewTemplate,
    meta: { failed: 'Could not save the template' },
    onSuccess: (template) => spreadsheetViewTemplatesChanged(template.org_id),
  })

export const useUpdateSpreadsheetViewTemplate = () =>
  useMutation({
    // `orgId` is taken off so that it isn't sent as a change. It stays in the variables, where
    // `onSuccess` finds it.
    mutationFn: ({ id, orgId: _, ...changes }: { id: string; orgId: string } & ChangeSince<SpreadsheetViewTemplate>) =>
      updateSpreadsheetViewTemplate(id, changes),
    meta: { failed: 'Could not rename the template' },
    onSuccess: (_template, { orgId }) => spreadsheetViewTemplatesChanged(orgId),
  })

export const useDeleteSpreadsheetViewTemplate = () =>
  useMutation({
    // The request needs only the id; `orgId` is required for the cache call that follows.
    mutationFn: ({ id }: { id: string; orgId: string }) => deleteSpreadsheetViewTemplate(id),
    meta: { failed: 'Could not delete the template' },
    onSuccess: (_nothing, { orgId }) => spreadsheetViewTemplatesChanged(orgId),
  })
