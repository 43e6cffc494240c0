/*
 * Loads the organisation's section templates and gives them to the shared library view, with their
 * tag ids turned into tag records.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { SECTION_TEMPLATES } from '@/components/exercises/templates/sectionTemplates'
import { tagOption } from '@/components/ui/library/columns'
import { TemplateLibrary } from '@/components/ui/library/TemplateLibrary'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useTags } from '@/hooks/tags/useTags'
import type { Tag } from '@/lib/tags/records'
import { sectionTemplatesQuery } from '@/lib/workout/cache'

/**
 * One array for all renders: a fresh default each time would make the memo below run again while
 * tags are missing.
 */
const NO_TAGS: Tag[] = []

export default function SectionTemplates() {
  const { data, error, refetch } = useQuery(sectionTemplatesQuery(useOrgId()))
  const { data: tags = NO_TAGS } = useTags('section')
  // Undefined until the templates load; ids without a loaded tag drop out.
  const templates = useMemo(
    () => data?.map((one) => ({ ...one, tags: tags.filter((tag) => one.tag_ids?.includes(tag.id)) })),
    [data, tags],
  )
  return (
    <TemplateLibrary
      settings={SECTION_TEMPLATES}
      items={templates}
      error={error}
      onRetry={refetch}
      filterOptions={{ tags: tags.map(tagOption) }}
    />
  )
}
