/*
 * Tracks a drag over one meal and turns the drop into a reorder or an insertion. The caller
 * spreads the handlers on the meal and reports through setDraggedLine which line is picked up and
 * when it is let go. That index decides between moving and copying, during the drag and at the
 * drop.
 */
import { type DragEvent, useCallback, useRef, useState } from 'react'
import type { OptionLabel } from '@/lib/nutrition/editorPlan'
import { carriesLibraryItem, dropPositionAt, INGREDIENT_MOVE_TYPE, readLibraryDrop } from '@/lib/nutrition/planDrag'
import type { CanvasTools } from './tools'

interface MealDropOptions {
  mealIndex: number
  mealId: string
  option: OptionLabel
  isCollapsed: boolean
  tools: Pick<CanvasTools, 'actions' | 'canvas'>
}

/**
 * Takes what is dropped on a meal: foods and recipes of the library, and the lines of the option shown, which only
 * move within it. `position` is the gap between the lines where it would land, null while nothing is over the meal.
 */
export function useMealDrops({ mealIndex, mealId, option, isCollapsed, tools }: MealDropOptions) {
  const [position, setPosition] = useState<number | null>(null)
  // A ref, since only the event handlers read it and a change needs no render.
  const draggedLine = useRef<number | null>(null)

  const setDraggedLine = useCallback((line: number | null) => {
    draggedLine.current = line
    if (line === null) setPosition(null)
  }, [])

  const positionOf = ({ currentTarget, clientY }: DragEvent<HTMLElement>) =>
    dropPositionAt(currentTarget.querySelectorAll('[data-line]'), clientY)

  // The index is checked too, so a line dragged from another meal doesn't pass as one of this
  // meal's.
  const isOwnLine = ({ dataTransfer }: DragEvent) =>
    draggedLine.current !== null && dataTransfer.types.includes(INGREDIENT_MOVE_TYPE)

  return {
    position,
    setDraggedLine,
    handlers: {
      onDragOver(event: DragEvent<HTMLElement>) {
        const movesLine = isOwnLine(event)
        if (!movesLine && !carriesLibraryItem(event.dataTransfer)) return
        // Without this, the browser would refuse the drop.
        event.preventDefault()
        event.dataTransfer.dropEffect = movesLine ? 'move' : 'copy'
        setPosition(positionOf(event))
      },
      onDragLeave({ currentTarget, relatedTarget }: DragEvent<HTMLElement>) {
        // Moving onto a child also fires this event, and the marker must survive that.
        if (!currentTarget.contains(relatedTarget as Node | null)) setPosition(null)
      },
      onDragEnd: () => setPosition(null),
      onDrop(event: DragEvent<HTMLElement>) {
        const slot = positionOf(event)
        const from = isOwnLine(event) ? draggedLine.current : null
        setPosition(null)
        if (from !== null) {
          event.preventDefault()
          event.stopPropagation()
          draggedLine.current = null
          // Taking the line out shifts later gaps down: from 1 to gap 3 lands at 2, from 3 to gap
          // 1 stays 1.
          tools.actions.reorderIngredients(mealIndex, option, from, slot > from ? slot - 1 : slot)
          return
        }
        const dropped = readLibraryDrop(event.dataTransfer)
        if (!dropped) return
        event.preventDefault()
        event.stopPropagation()
        // A folded meal is opened first and gets no slot.
        if (isCollapsed) tools.canvas.collapse([mealId], false)
        tools.canvas.dropOnMeal(mealIndex, dropped, isCollapsed ? undefined : slot)
      },
    },
  }
}
