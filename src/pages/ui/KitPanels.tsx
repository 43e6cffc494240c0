/*
 * Keeps a short list of meals whose order changes by dragging, inside a panel whose width comes
 * from a hook and stays between 200 and 400. The sortable list reports a move by two ids, and the
 * new order flows back to it through state.
 */
import { useState } from 'react'
import { DragHandle } from '@/components/ui/lists/DragHandle'
import { SortableRows } from '@/components/ui/lists/SortableRows'
import { useSortableRow } from '@/components/ui/lists/useSortableRow'
import { PanelResizeHandle } from '@/components/ui/PanelResizeHandle'
import { usePanelWidth } from '@/hooks/screen/usePanelWidth'

/** Rows to put in order, in a panel whose left edge can be dragged. */
export function KitPanel() {
  const [meals, setMeals] = useState([{ id: 'Breakfast' }, { id: 'Lunch' }, { id: 'Dinner' }])
  const { width, isResizing, startResize } = usePanelWidth({
    storageKey: 'kitPanelWidth',
    min: 200,
    max: 400,
    defaultWidth: 280,
  })
  // The target place is read before the dragged meal is taken out. Dragging Breakfast over Dinner
  // gives place 2, so the result is Lunch, Dinner, Breakfast; Dinner over Breakfast gives place 0
  // and comes first.
  const move = (id: string, overId: string) => {
    const to = meals.findIndex((meal) => meal.id === overId)
    setMeals(meals.filter((meal) => meal.id !== id).toSpliced(to, 0, { id }))
  }
  return (
    <aside className="relative ml-auto max-w-full border bg-card p-3" style={{ width }}>
      <PanelResizeHandle label="Resize panel" isResizing={isResizing} onPointerDown={startResize} />
      <SortableRows items={meals} onMove={move}>
        {meals.map(({ id }) => (
          <MealRow key={id} id={id} />
        ))}
      </SortableRows>
    </aside>
  )
}

function MealRow({ id }: { id: string }) {
  // The id must equal the one in the list's items, as moves are reported by it.
  const { row, handle } = useSortableRow(id)
  return (
    <div {...row} className="flex items-center gap-2 bg-card">
      <DragHandle {...handle} aria-label={`Drag ${id} to reorder`} />
      {id}
    </div>
  )
}
