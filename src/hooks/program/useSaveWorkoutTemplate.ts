import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { flushWorkoutSave } from '@/hooks/workout/useWorkoutEditor'
import { escapeHtml, toEditorHtml } from '@/lib/base/html'
import { copyWorkoutSession } from '@/lib/workout/api'
import { libraryWorkoutsChanged } from '@/lib/workout/cache'

interface TemplateRequest {
  workoutId: string
  name: string
  /** Becomes the first paragraph of the template's notes. */
  description: string
  tagIds: string[]
}

/** Keeps a copy of a phase's workout in the library. */
export const useSaveWorkoutTemplate = () =>
  useMutation({
    meta: { title: 'Error', failed: 'Failed to save as template' },
    mutationFn: async ({ workoutId, name, description, tagIds }: TemplateRequest) => {
      await flushWorkoutSave(workoutId)
      return copyWorkoutSession(workoutId, {
        name,
        tags_json: tagIds,
        program_phase_id: null,
        notes: (notes) => (description ? `<p>${escapeHtml(description)}</p>${toEditorHtml(notes)}` : notes),
      })
    },
    onSuccess: (_, { name }) => {
      toast.success('Template created', { description: `${name} saved to workout library` })
      void libraryWorkoutsChanged()
    },
  })
