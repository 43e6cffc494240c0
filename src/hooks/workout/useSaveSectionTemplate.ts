import { useRef } from 'react'
import { useOrg } from '@/hooks/core/useOrg'
import { toast } from '@/hooks/toast'
import { isSameValue } from '@/lib/base/sameValue'
import { apiErrorMessage } from '@/lib/core/request'
import { sectionTemplateBody } from '@/lib/workout/builderPage'
import { sectionTemplatesChanged } from '@/lib/workout/cache'
import type { NewSectionTemplate, WorkoutSection } from '@/lib/workout/records'
import {
  createSectionTemplate,
  setSectionTemplateTags,
  updateSectionTemplate,
} from '@/lib/workout/sectionTemplates/api'

/**
 * Keeps a section of a workout as a template. It rejects when that failed, and has said so. Asked again, it goes on
 * where it broke off: a template that was made but got no tags is not made twice.
 */
export function useSaveSectionTemplate() {
  const orgId = useOrg().currentOrg?.id
  const unfinished = useRef<{ id: string; sectionId: string; body: NewSectionTemplate } | null>(null)

  const fail = (error: unknown, description: string): never => {
    toast({ title: 'Error', description: apiErrorMessage(error, description), variant: 'destructive' })
    throw error
  }

  return async (section: WorkoutSection, name: string, instructions: string, tagIds: string[]) => {
    if (!orgId) return
    const body = sectionTemplateBody(section, { org_id: orgId, name, instructions })
    const known = unfinished.current?.sectionId === section.id ? unfinished.current : null
    let id = known?.id
    if (!known) id = (await createSectionTemplate(body).catch((error) => fail(error, 'Failed to save template'))).id
    else if (!isSameValue(known.body, body)) {
      await updateSectionTemplate(known.id, body).catch((error) => fail(error, 'Failed to save template'))
    }
    void sectionTemplatesChanged()
    if (id && tagIds.length > 0) {
      unfinished.current = { id, sectionId: section.id, body }
      const description = 'The template is saved, but its tags are not. Save again to add them.'
      await setSectionTemplateTags(id, tagIds).catch((error) => fail(error, description))
      void sectionTemplatesChanged()
    }
    unfinished.current = null
    toast({ title: 'Template saved', description: `${name} has been saved to your templates` })
  }
}
