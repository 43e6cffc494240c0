/*
 * Makes the task rows sortable by pointer or keyboard and keeps track of which one is open. A drag
 * closes the open row, moves along the vertical axis only, and on a drop over another row sends
 * the new order of ids to the server hook. The order drawn is the one in the tasks passed in; no
 * copy of it is kept here.
 */
import {
  type Announcements,
  closestCenter,
  DndContext,
  type DragEndEvent,
  KeyboardSensor,
  type Modifier,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import { arrayMove, SortableContext, sortableKeyboardCoordinates, verticalListSortingStrategy } from '@dnd-kit/sortable'
import { useCallback, useState } from 'react'
import { useReorderCoachTasks, useToggleCoachTask } from '@/hooks/home/useCoachTasks'
import type { CoachTask } from '@/lib/home/tasks/records'
import { CoachTaskRow } from './CoachTaskRow'

interface SortableTasksProps {
  tasks: CoachTask[]
  onEdit: (task: CoachTask) => void
  onDelete: (task: CoachTask) => void
}

/**
 * Drops the sideways part of the movement, so a row can't be pulled out of its column.
 */
const upAndDown: Modifier = ({ transform }) => ({ ...transform, x: 0 })

/** What a screen reader says while a task is moved with the keyboard. */
function announcementsFor(tasks: CoachTask[]): Announcements {
  const titleOf = (id: unknown) => `"${tasks.find((task) => task.id === id)?.title}"`
  // Places are counted from 1 for the listener: the first of four rows is "place 1 of 4".
  const placeOf = (id: unknown) => `place ${tasks.findIndex((task) => task.id === id) + 1} of ${tasks.length}`
  return {
    onDragStart: ({ active }) => `Picked up ${titleOf(active.id)}.`,
    onDragOver: ({ active, over }) => (over ? `${titleOf(active.id)} is over ${placeOf(over.id)}.` : undefined),
    onDragEnd: ({ active, over }) => `${titleOf(active.id)} was dropped${over ? ` at ${placeOf(over.id)}` : ''}.`,
    onDragCancel: ({ active }) => `${titleOf(active.id)} is back in its place.`,
  }
}

/** The rows of a task list: dragged by their handles, one of them open. */
export function SortableTasks({ tasks, onEdit, onDelete }: SortableTasksProps) {
  // A single id, so opening one row closes another.
  const [expandedId, setExpandedId] = useState<string | null>(null)
  const { mutate: toggle } = useToggleCoachTask()
  const { mutate: reorder } = useReorderCoachTasks()
  // The pointer has to travel 5 pixels before a drag begins, which lets a plain press on the
  // handle pass without one.
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 5 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates }),
  )
  const ids = tasks.map((task) => task.id)

  const handleDragEnd = ({ active, over }: DragEndEvent) => {
    // Dropped outside any row or back on itself: the order is unchanged, so nothing is sent.
    if (!over || over.id === active.id) return
    // With a, b, c, d, dropping a on c gives b, c, a, d. The ids are those of the rows listed
    // here, so tasks hidden by a filter are not among them.
    reorder(arrayMove(ids, ids.indexOf(String(active.id)), ids.indexOf(String(over.id))))
  }
  // Kept stable, like the next one, so that the memoized rows are not all drawn again when one of
  // them opens.
  const handleToggle = useCallback((id: string, completed: boolean) => toggle({ id, completed }), [toggle])
  // Works from the previous state, so it needs no dependency on the open id; choosing the open row
  // again closes it.
  const handleExpand = useCallback((id: string) => setExpandedId((open) => (open === id ? null : id)), [])

  return (
    <DndContext
      sensors={sensors}
      collisionDetection={closestCenter}
      modifiers={[upAndDown]}
      accessibility={{ announcements: announcementsFor(tasks) }}
      onDragStart={() => setExpandedId(null)}
      onDragEnd={handleDragEnd}
    >
      <SortableContext items={ids} strategy={verticalListSortingStrategy}>
        <ul aria-label="Tasks" className="min-h-0 flex-1 divide-y divide-border overflow-y-auto border-border border-t">
          {tasks.map((task) => (
            <CoachTaskRow
              key={task.id}
              task={task}
              onToggle={handleToggle}
              onEdit={onEdit}
              onDelete={onDelete}
              isExpanded={task.id === expandedId}
              onToggleExpand={handleExpand}
            />
          ))}
        </ul>
      </SortableContext>
    </DndContext>
  )
}
