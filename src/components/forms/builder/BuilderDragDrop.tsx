import {
  type CollisionDetection,
  DndContext,
  DragOverlay,
  type DragStartEvent,
  type Modifier,
  MouseSensor,
  PointerSensor,
  TouchSensor,
  useDraggable,
  useDroppable,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import { getEventCoordinates } from '@dnd-kit/utilities'
import { GripVertical } from 'lucide-react'
import { type ReactNode, type RefObject, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { SILENT_DRAG } from '@/components/ui/lists/silentDrag'
import type { FormStructureEdits } from '@/hooks/forms/builder/useFormStructureEditor'
import { isTouchDevice, TOUCH_HOLD_DELAY_MS } from '@/hooks/screen/touchDragDrop'
import { useLatest } from '@/hooks/useLatest'
import {
  type BuilderDragData,
  type BuilderDrop,
  type BuilderDropTarget,
  type DropIndicator,
  dropTargetKey,
  dropTargetOfKey,
  pickDropTarget,
  resolveDropPlacement,
} from '@/lib/forms/builder/dropPlacement'
import type { NewGroupInfo } from '@/lib/forms/builder/itemEdits'
import type { NewFormField } from '@/lib/forms/questionKinds'
import type { FormItemPosition } from '@/lib/forms/structure'
import { DropIndicatorContext } from './builderContext'

export type AddQuestionsAt = (items: NewFormField[], place?: FormItemPosition, group?: NewGroupInfo) => void

// One object each: with a new one every draggable would render again.
/** Far enough that no click becomes a drag. */
const PULLED = { activationConstraint: { distance: 6 } }
const HELD = { activationConstraint: { delay: TOUCH_HOLD_DELAY_MS, tolerance: 8 } }

/** The canvas is one drop area for the drag-and-drop kit, which scrolls it at its edges. What lies under the pointer is ours. */
const CANVAS_ID = 'form-canvas'

interface Point {
  x: number
  y: number
}

/** The targets under a point, the innermost first. */
function targetsAt({ x, y }: Point): { element: Element; target: BuilderDropTarget }[] {
  return document.elementsFromPoint(x, y).flatMap((element) => {
    const target = element instanceof HTMLElement && dropTargetOfKey(element.dataset.dropKey ?? '')
    return target ? { element, target } : []
  })
}

interface BuilderDragDropProps {
  edits: FormStructureEdits
  onAdd: AddQuestionsAt
  children: ReactNode
}

/**
 * Makes what is inside draggable: questions of the palette onto the canvas, and the canvas's own items about.
 * Its children follow the form by themselves: the kit's contexts change with each of its renders, and React would then
 * look through all questions for their readers with every key.
 */
export function BuilderDragDrop({ edits, onAdd, children }: BuilderDragDropProps) {
  const [dragged, setDragged] = useState<BuilderDragData | null>(null)
  const [indicator, setIndicator] = useState<DropIndicator | null>(null)
  const pointer = useRef<Point | null>(null)
  const add = useLatest(onAdd)

  const hold = useSensor(TouchSensor, HELD)
  const mouse = useSensor(MouseSensor, PULLED)
  const anyPointer = useSensor(PointerSensor, PULLED)
  const touchSensors = useSensors(mouse, hold)
  const pointerSensors = useSensors(anyPointer)
  const [hasTouch] = useState(isTouchDevice)

  /** Where a release at this moment would put what is dragged. */
  function currentDrop(drag: BuilderDragData): BuilderDrop | undefined {
    const at = pointer.current
    if (!at) return undefined
    const structure = edits.current()
    const found = targetsAt(at)
    const target = pickDropTarget(
      structure,
      drag,
      found.map((one) => one.target),
    )
    const box = found.find((one) => one.target === target)?.element.getBoundingClientRect()
    if (!target || !box) return undefined
    const half = at.y < box.top + box.height / 2 ? 'top' : 'bottom'
    return resolveDropPlacement(structure, drag.drag, target, half, drag.source === 'form' ? drag.id : undefined)
  }

  function handleStart({ active }: DragStartEvent) {
    navigator.vibrate?.(10)
    setDragged(active.data.current as BuilderDragData)
  }

  function handleMove() {
    const drop = dragged && currentDrop(dragged)
    setIndicator((last) => {
      if (!drop) return null
      return last?.key === drop.lineOn && last.side === drop.side ? last : { key: drop.lineOn, side: drop.side }
    })
  }

  function stop() {
    setDragged(null)
    setIndicator(null)
    pointer.current = null
  }

  function handleEnd() {
    const drop = dragged && currentDrop(dragged)
    stop()
    if (!drop) return
    if (dragged.source === 'palette') insert(dragged, drop)
    else if (drop.type === 'place') edits.moveItem(dragged.id, drop.placement)
    else if (drop.type === 'step') edits.moveItemToStep(dragged.id, drop.stepIndex)
    else edits.moveSection(dragged.id, drop.beforeSectionId, drop.stepId)
  }

  function insert({ items, asGroup }: BuilderDragData & { source: 'palette' }, drop: BuilderDrop) {
    if (drop.type === 'place') return add.current(items, drop.placement, asGroup)
    if (drop.type !== 'step') return
    edits.setCurrentStepIndex(drop.stepIndex)
    edits.setSelectedFieldId(null)
    add.current(items, undefined, asGroup)
  }

  return (
    <DndContext
      sensors={hasTouch ? touchSensors : pointerSensors}
      collisionDetection={collisionsFor(pointer)}
      accessibility={SILENT_DRAG}
      onDragStart={handleStart}
      onDragMove={handleMove}
      onDragEnd={handleEnd}
      onDragCancel={stop}
    >
      <DropIndicatorContext value={indicator}>{children}</DropIndicatorContext>
      {/* Outside, because a dialog around the builder would shift what is fixed to the window. */}
      {createPortal(
        <DragOverlay dropAnimation={null} modifiers={[besidePointer]}>
          {dragged && <DragChip dragged={dragged} />}
        </DragOverlay>,
        document.body,
      )}
    </DndContext>
  )
}

/** Remembers where the pointer is, and tells the kit when that is above the canvas. */
const collisionsFor =
  (pointer: RefObject<Point | null>): CollisionDetection =>
  ({ pointerCoordinates, droppableRects }) => {
    pointer.current = pointerCoordinates
    const canvas = droppableRects.get(CANVAS_ID)
    const isAbove =
      pointerCoordinates && canvas && pointerCoordinates.x > canvas.left && pointerCoordinates.x < canvas.right
    return isAbove ? [{ id: CANVAS_ID }] : []
  }

/** For the element that holds the canvas. */
export const useCanvasDropArea = () => useDroppable({ id: CANVAS_ID }).setNodeRef

/** What is dragged can be large and held at any spot: its chip hangs from the pointer, and leaves the target in sight. */
const besidePointer: Modifier = ({ activatorEvent, activeNodeRect: node, transform }) => {
  const press = activatorEvent && getEventCoordinates(activatorEvent)
  if (!press || !node) return transform
  return { ...transform, x: transform.x + press.x - node.left + 12, y: transform.y + press.y - node.top + 12 }
}

const DragChip = ({ dragged }: { dragged: BuilderDragData }) => (
  <div className="flex w-fit max-w-72 items-center gap-2 rounded-control border border-primary bg-card px-3 py-2 font-medium text-dense shadow-float">
    {dragged.drag !== 'question' && <GripVertical aria-hidden className="size-4 shrink-0 text-muted-foreground" />}
    <span className="line-clamp-2">{dragged.label || 'Question'}</span>
  </div>
)

/** One element of the canvas: dragged by its handle, and a place to drop on. */
export function useCanvasItemDnd(id: string, data: BuilderDragData, target: BuilderDropTarget) {
  const { setNodeRef, setActivatorNodeRef, listeners, isDragging } = useDraggable({ id: `drag-${id}`, data })
  return {
    isDragging,
    itemProps: { ref: setNodeRef, 'data-drop-key': dropTargetKey(target) },
    handleProps: { ref: setActivatorNodeRef, ...listeners },
  }
}

/** One entry of the palette. The kit itself swallows the click that ends a drag. */
export function usePaletteDrag(id: string, data: BuilderDragData, disabled = false) {
  const { setNodeRef, listeners, isDragging } = useDraggable({ id, data, disabled })
  return { dragProps: { ref: setNodeRef, ...listeners }, isDragging }
}
