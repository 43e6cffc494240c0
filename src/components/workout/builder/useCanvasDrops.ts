/*
 * Supplies drag and drop handlers for the two zones of the canvas that belong to no section. The
 * function it returns is called with a zone, and both zones share one state, so at most one is
 * highlighted. A drag is accepted by its kind alone; its content is read at the drop and goes to
 * the workout actions, a template before an exercise.
 */
import { type DragEvent, useEffect, useState } from 'react'
import type { WorkoutActions } from '@/hooks/workout/useWorkoutActions'
import { carriesLibraryExercise, carriesTemplate, readLibraryDrag, readTemplateDrag } from '@/lib/workout/dragPayloads'
import type { SectionTemplateView } from '../library/SectionTemplateList'

type Zone = 'empty' | 'new-section'

/** What happens when something of the library is dropped beside all sections, or where there is none yet. */
export function useCanvasDrops(actions: WorkoutActions, takesTemplates: boolean) {
  const [over, setOver] = useState<Zone | null>(null)

  // A drag can end away from the zones, as with Escape, and no handler of theirs would then clear
  // the highlight.
  useEffect(() => {
    const clear = () => setOver(null)
    window.addEventListener('dragend', clear)
    window.addEventListener('drop', clear)
    return () => {
      window.removeEventListener('dragend', clear)
      window.removeEventListener('drop', clear)
    }
  }, [])

  return (zone: Zone) => ({
    isDraggingOver: over === zone,
    onDragOver: (event: DragEvent) => {
      const isTemplate = takesTemplates && carriesTemplate(event.dataTransfer)
      // Without preventDefault the browser refuses the drop.
      if (!isTemplate && !carriesLibraryExercise(event.dataTransfer)) return
      event.preventDefault()
      event.dataTransfer.dropEffect = 'copy'
      setOver(zone)
    },
    onDragLeave: (event: DragEvent) => {
      // Moving onto a child also fires dragleave.
      if (!event.currentTarget.contains(event.relatedTarget as Node | null)) setOver(null)
    },
    onDrop: (event: DragEvent) => {
      event.preventDefault()
      setOver(null)
      const template = takesTemplates && readTemplateDrag<SectionTemplateView>(event.dataTransfer)
      if (template) return actions.addSectionFromTemplate(template)
      const exercise = readLibraryDrag(event.dataTransfer)
      if (!exercise) return
      if (zone === 'empty') actions.dropOnEmptyCanvas(exercise)
      else actions.addSectionWithExercise(exercise)
    },
  })
}
