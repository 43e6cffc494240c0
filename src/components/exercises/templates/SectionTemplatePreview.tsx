import { useMemo } from 'react'
import type { PreviewProps } from '@/components/ui/library/settings'
import { WorkoutPreviewDialog } from '@/components/workout/WorkoutPreviewDialog'
import { sectionFromTemplate } from '@/lib/workout/sections'
import type { TaggedSectionTemplate } from './sectionTemplates'

export default function SectionTemplatePreview({ item: template, ...dialog }: PreviewProps<TaggedSectionTemplate>) {
  // Everything in a section made from a template has new ids: once for each template opened.
  const sections = useMemo(() => [{ ...sectionFromTemplate(template, 0), id: template.id }], [template])
  return <WorkoutPreviewDialog {...dialog} name={template.name} sections={sections} tags={template.tags} />
}
