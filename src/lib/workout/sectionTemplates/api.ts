/*
 * Wraps the server's section template endpoints in typed functions that hand callers the `data` of
 * the reply instead of its envelope. Each call is independent and keeps no state here; errors from
 * the request helpers pass through to the caller. Names in camel case become the snake case fields
 * of the request where a body is built here.
 */
import type { NextRevision } from '@/lib/base/revisions'
import { apiDelete, apiGet, apiPatch, apiPost, apiPut, path } from '@/lib/core/request'
import type { NewSectionTemplate, SectionTemplate } from '../records'

export async function fetchSectionTemplates(orgId: string, signal?: AbortSignal): Promise<SectionTemplate[]> {
  // A null list becomes an empty one, so callers can iterate at once. The signal lets them abandon
  // a request that is no longer wanted.
  return (await apiGet<SectionTemplate[] | null>('/section-templates', { org_id: orgId }, { signal })).data ?? []
}

export async function fetchSectionTemplate(templateId: string): Promise<SectionTemplate> {
  return (await apiGet<SectionTemplate>(path`/section-templates/${templateId}`)).data
}

export async function createSectionTemplate(template: NewSectionTemplate): Promise<SectionTemplate> {
  return (await apiPost<SectionTemplate>('/section-templates', template)).data
}

/**
 * Only the given fields are sent, but `NextRevision` is a required part of the type, so a caller
 * cannot leave it out.
 */
export async function updateSectionTemplate(
  templateId: string,
  template: Partial<NewSectionTemplate> & NextRevision,
): Promise<SectionTemplate> {
  return (await apiPatch<SectionTemplate>(path`/section-templates/${templateId}`, template)).data
}

export async function deleteSectionTemplate(templateId: string): Promise<void> {
  await apiDelete(path`/section-templates/${templateId}`)
}

export async function duplicateSectionTemplate(templateId: string): Promise<SectionTemplate> {
  return (await apiPost<SectionTemplate>(path`/section-templates/${templateId}/duplicate`)).data
}

export async function bulkDeleteSectionTemplates(ids: string[]): Promise<{ deleted: number; ids: string[] }> {
  // The count and ids stand beside `data` in the reply, hence the second type argument. Either may
  // be missing, which reads as nothing deleted.
  const reply = await apiPost<unknown, { deleted?: number; ids?: string[] }>('/section-templates/bulk-delete', { ids })
  return { deleted: reply.deleted ?? 0, ids: reply.ids ?? [] }
}

export async function bulkTagSectionTemplates(
  ids: string[],
  { addTagIds = [], removeTagIds = [] }: { addTagIds?: string[]; removeTagIds?: string[] },
): Promise<void> {
  // Both lists are sent even when one is empty, so the request states both sides of the change.
  await apiPost('/section-templates/bulk-tags', { ids, add_tag_ids: addTagIds, remove_tag_ids: removeTagIds })
}

/** The ids of the template's tags. */
export async function fetchSectionTemplateTags(templateId: string): Promise<string[]> {
  return (await apiGet<string[]>(path`/section-templates/${templateId}/tags`)).data
}

/** The template's tags become these; what a colleague has changed in the ones that were `seen` stays. */
export async function setSectionTemplateTags(templateId: string, tagIds: string[], seen: string[] = []): Promise<void> {
  await apiPut(path`/section-templates/${templateId}/tags`, { tag_ids: tagIds, seen_tag_ids: seen })
}
