/*
 * Renders one card per section and turns a drag by a card's grip into a reordered array for
 * `actions`. It keeps no order of its own: the cards move once the new `sections` come back.
 */
import { moveWithin } from '@/lib/base/lists'
import type { WorkoutSection } from '@/lib/workout/records'
import { WorkoutSectionCard, type WorkoutSectionCardProps } from '../WorkoutSectionCard'
import { useCardReorder } from './useCardReorder'

/**
 * The props left out are set here for each card, or, like `hideSectionHeader`, not offered at all.
 */
type SharedCardProps = Omit<
  WorkoutSectionCardProps,
  'section' | 'dragControls' | 'canMoveSectionUp' | 'canMoveSectionDown' | 'hideSectionHeader'
>

/** The sections of a workout, reordered by the grips of their cards. */
export function SectionList({ sections, ...card }: SharedCardProps & { sections: WorkoutSection[] }) {
  // When `moveWithin` gives no list, the present sections are passed on unchanged.
  const { listRef, dragControls } = useCardReorder((from, to) =>
    card.actions.handleReorderSections(moveWithin(sections, from, to) ?? sections),
  )
  // Keyed by id, so a card keeps its state when it moves. Of three sections, index 0 can't move up
  // and index 2 can't move down.
  return (
    <div ref={listRef} className="flex flex-col gap-3">
      {sections.map((section, index) => (
        <WorkoutSectionCard
          key={section.id}
          {...card}
          section={section}
          dragControls={dragControls}
          canMoveSectionUp={index > 0}
          canMoveSectionDown={index < sections.length - 1}
        />
      ))}
    </div>
  )
}
