import {
  closestCenter,
  DndContext,
  type DragEndEvent,
  type Modifier,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import { SortableContext, useSortable, verticalListSortingStrategy } from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import { type PointerEvent, useCallback, useMemo } from 'react'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import type { WorkoutSection } from '@/lib/workout/records'
import { WorkoutSectionCard, type WorkoutSectionCardProps } from '../WorkoutSectionCard'

type SharedCardProps = Omit<
  WorkoutSectionCardProps,
  'section' | 'dragControls' | 'canMoveSectionUp' | 'canMoveSectionDown' | 'hideSectionHeader'
>

interface SectionListProps extends SharedCardProps {
  sections: WorkoutSection[]
}

const upAndDown: Modifier = ({ transform }) => ({ ...transform, x: 0 })

/** The sections of a workout, reordered by the grips of their cards. */
export function SectionList({ sections, ...card }: SectionListProps) {
  const sensors = useSensors(useSensor(PointerSensor, { activationConstraint: { distance: 5 } }))
  const idText = sections.map((section) => section.id).join()
  // The same list while a section is only edited, so that the other cards aren't drawn again.
  const ids = useMemo(() => idText.split(','), [idText])

  function handleDragEnd({ active, over }: DragEndEvent) {
    if (!over || over.id === active.id) return
    const from = sections.findIndex((section) => section.id === active.id)
    const to = sections.findIndex((section) => section.id === over.id)
    if (from < 0 || to < 0) return
    card.actions.handleReorderSections(sections.toSpliced(from, 1).toSpliced(to, 0, sections[from]!))
  }

  return (
    <DndContext sensors={sensors} collisionDetection={closestCenter} modifiers={[upAndDown]} onDragEnd={handleDragEnd}>
      <SortableContext items={ids} strategy={verticalListSortingStrategy}>
        {sections.map((section, index) => (
          <SortableSectionCard
            key={section.id}
            {...card}
            section={section}
            canMoveSectionUp={index > 0}
            canMoveSectionDown={index < sections.length - 1}
          />
        ))}
      </SortableContext>
    </DndContext>
  )
}

function SortableSectionCard({ section, ...card }: Omit<WorkoutSectionCardProps, 'dragControls'>) {
  const { setNodeRef, listeners, transform, transition, isDragging } = useSortable({ id: section.id })
  const latest = useLatest(listeners)
  const dragControls = useCallback((event: PointerEvent) => latest.current?.onPointerDown?.(event), [latest])
  return (
    <div
      ref={setNodeRef}
      className={cn(isDragging && 'relative z-30 opacity-90 shadow-float')}
      style={{ transform: CSS.Translate.toString(transform), transition }}
    >
      <WorkoutSectionCard {...card} section={section} dragControls={dragControls} />
    </div>
  )
}
