import { useEffect, useRef } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { reportFailure } from '@/lib/core/failures'
import { StoredRecord } from '@/lib/core/storedRecord'
import type { BuilderDraft } from '@/lib/workout/builderPage'
import { newWorkout } from '@/lib/workout/factories'
import type { WorkoutSection } from '@/lib/workout/records'
import { templateSource } from './builderSource'

/**
 * Keeps a section of a workout as a template. It rejects when that failed, and has said so. Asked again, it goes on
 * where it broke off, so that no template is made twice. `isOpen`: whether the dialog is that asks for the name.
 */
export function useSaveSectionTemplate(isOpen: boolean) {
  const orgId = useOrgId()
  const unfinished = useRef<{ sectionId: string; record: StoredRecord<BuilderDraft> } | null>(null)
  useEffect(() => {
    const record = unfinished.current?.record
    if (isOpen) record?.recall(record.memory())
  }, [isOpen])

  return async (section: WorkoutSection, name: string, instructionsText: string, tagIds: string[]) => {
    if (!orgId) return
    if (unfinished.current?.sectionId !== section.id) {
      unfinished.current = { sectionId: section.id, record: new StoredRecord() }
    }
    const { record } = unfinished.current
    const workout = { ...newWorkout(), name, sections: [{ ...section, instructionsText }] }
    try {
      await record.save({ workout, tagIds }, templateSource(orgId))
    } catch (error) {
      const lacksOnlyTags = record.memory().stored?.workout.name === name
      const failed = lacksOnlyTags
        ? 'The template is saved, but its tags are not. Save again to add them.'
        : 'Failed to save template'
      reportFailure(error, { title: 'Error', failed })
      throw error
    }
    unfinished.current = null
    toast.success('Template saved', { description: `${name} has been saved to your templates` })
  }
}
