/*
 * Lists the section cards and turns a drag into a reordered array for handleReorderSections.
 * Shared callbacks pass through untouched, while the section and the rename flag are set per card.
 */
import { memo } from 'react'
import { moveWithin } from '@/lib/base/lists'
import type { WorkoutSection } from '@/lib/workout/records'
import { HoldToMoveItem, HoldToMoveList } from './HoldToMove'
import { MobileSectionCard, type MobileSectionCardProps } from './MobileSectionCard'

interface MobileSectionListProps
  extends Pick<MobileSectionCardProps, 'cardio' | 'onRenaming' | 'edits' | 'onOpen' | 'onAddExercise'> {
  sections: WorkoutSection[]
  hideNames: boolean
  /**
   * Null while no name is being edited.
   */
  renamingId: string | null
}

/** The cards of all sections. Press and hold moves one. */
export const MobileSectionList = memo(function MobileSectionList({
  sections,
  hideNames,
  renamingId,
  ...card
}: MobileSectionListProps) {
  // If moveWithin returns nothing for a move, the present array is handed over, so the handler
  // still gets a full list. An empty list is hidden by its class and takes no space.
  return (
    <HoldToMoveList
      ids={sections.map((section) => section.id)}
      onMove={(from, to) => card.edits.handleReorderSections(moveWithin(sections, from, to) ?? sections)}
    >
      <ul className="flex flex-col gap-3 empty:hidden">
        {sections.map((section) => (
          <HoldToMoveItem key={section.id} id={section.id}>
            <MobileSectionCard
              section={section}
              hideName={hideNames}
              isRenaming={section.id === renamingId}
              {...card}
            />
          </HoldToMoveItem>
        ))}
      </ul>
    </HoldToMoveList>
  )
})
