import { type DragEvent, useEffect, useState } from 'react'
import type { WorkoutActions } from '@/hooks/workout/useWorkoutActions'
import { carriesLibraryExercise, carriesTemplate, readLibraryDrag, readTemplateDrag } from '@/lib/workout/dragPayloads'
import type { SectionTemplateView } from '../library/SectionTemplateList'

const EDGE_PX = 48
const STEP_PX = 14

/** Scrolls the canvas while something is dragged along its upper or lower edge, up to four times as fast at the rim. */
export function scrollAtEdges({ currentTarget, clientY }: DragEvent<HTMLElement>) {
  const { top, bottom } = currentTarget.getBoundingClientRect()
  const toEdge = Math.max(0, Math.min(clientY - top, bottom - clientY))
  if (toEdge >= EDGE_PX) return
  const step = STEP_PX * (4 - (3 * toEdge) / EDGE_PX)
  currentTarget.scrollTop += clientY - top < EDGE_PX ? -step : step
}

type Zone = 'empty' | 'new-section'

/** What happens when something of the library is dropped beside all sections, or where there is none yet. */
export function useCanvasDrops(actions: WorkoutActions, takesTemplates: boolean) {
  const [over, setOver] = useState<Zone | null>(null)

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
      if (!isTemplate && !carriesLibraryExercise(event.dataTransfer)) return
      event.preventDefault()
      event.dataTransfer.dropEffect = 'copy'
      setOver(zone)
    },
    onDragLeave: (event: DragEvent) => {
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
