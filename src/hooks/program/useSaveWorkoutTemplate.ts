/*
 * Copies a workout into the library with a name, a description and tags of its own. It runs in a
 * fixed order: store pending edits, copy, then check for weekly loads, whose answer only changes
 * the words of the toast.
 */
import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { flushWorkoutSave } from '@/hooks/workout/useWorkoutEditor'
import { escapeHtml, toEditorHtml } from '@/lib/base/html'
import type { FatigueOwner } from '@/lib/program/fatigue'
import { copyWorkoutSession } from '@/lib/workout/api'
import { libraryWorkoutsChanged } from '@/lib/workout/cache'
import { hasWeeklyLoads } from './leftOut'

interface TemplateRequest {
  workoutId: string
  name: string
  /** Becomes the first paragraph of the template's notes. */
  description: string
  tagIds: string[]
}

/** Keeps a copy of a phase's workout in the library, which knows no weeks. */
export const useSaveWorkoutTemplate = (owner: FatigueOwner) =>
  useMutation({
    meta: { title: 'Error', failed: 'Failed to save as template' },
    mutationFn: async ({ workoutId, name, description, tagIds }: TemplateRequest) => {
      // The copy is made from the stored workout, so edits still waiting for their autosave would
      // be missing without this.
      await flushWorkoutSave(workoutId)
      await copyWorkoutSession(workoutId, {
        name,
        tags_json: tagIds,
        program_phase_id: null,
        // The description is plain text and is escaped before it joins the notes as HTML. Without
        // one the notes go over unchanged.
        notes: (notes) => (description ? `<p>${escapeHtml(description)}</p>${toEditorHtml(notes)}` : notes),
      })
      // Gives false when the loads can't be read, so a copy already made is not reported as
      // failed.
      return hasWeeklyLoads(owner, workoutId)
    },
    onSuccess: (isWithoutLoads, { name }) => {
      const leftOut = isWithoutLoads ? '. Its weekly loads and sets stay in the program.' : ''
      toast.success('Template created', { description: `${name} saved to workout library${leftOut}` })
      void libraryWorkoutsChanged()
    },
  })
