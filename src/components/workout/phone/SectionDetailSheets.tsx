/*
 * Two bottom sheets for one section, one for its instructions and one for its clock settings. Both
 * write through onUpdate while the user edits, so closing has nothing left to save.
 */
import { Button } from '@/components/ui/Button'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { Textarea } from '@/components/ui/Textarea'
import { useLastGiven } from '@/hooks/useLastGiven'
import type { WorkoutSection } from '@/lib/workout/records'
import { TimedSectionSettings } from '../TimedSectionSettings'
import type { SectionPlace } from './phoneEditor'

interface SectionSheetProps {
  /**
   * Null closes the sheet; a place opens it on that section.
   */
  place: SectionPlace | null
  /**
   * Called both by the sheet's own dismissal and by "Done", which therefore mean the same.
   */
  onClose: () => void
  onUpdate: (patch: Partial<WorkoutSection>) => void
}

/**
 * Exported so that other sheets can end with the same full-width button.
 */
export const DoneButton = ({ onClick }: { onClick: () => void }) => (
  <Button className="h-11 w-full" onClick={onClick}>
    Done
  </Button>
)

export function SectionInstructionsSheet({ place, onClose, onUpdate }: SectionSheetProps) {
  // Rendering from `shown` instead of `place` lets the sheet keep its title and text while `open`
  // is already false.
  const shown = useLastGiven(place)
  if (!shown) return null
  return (
    <BottomSheet
      open={place !== null}
      onOpenChange={onClose}
      autoFocusSearch
      data-testid="section-instructions-sheet"
      title="Instructions"
      subtitle={shown.section.name}
      footer={<DoneButton onClick={onClose} />}
      bodyClassName="px-5 pt-1"
    >
      <Textarea
        data-autofocus
        aria-label="Section instructions"
        placeholder="e.g. 2 rounds, warm-up sets, rest as needed"
        rows={4}
        value={shown.section.instructionsText}
        onChange={(event) => onUpdate({ instructionsText: event.target.value })}
      />
    </BottomSheet>
  )
}

export function TimedSettingsSheet({ place, onClose, onUpdate }: SectionSheetProps) {
  // Returns nothing until there has been a section to show.
  const shown = useLastGiven(place)
  if (!shown) return null
  return (
    <BottomSheet
      open={place !== null}
      onOpenChange={onClose}
      data-testid="timed-settings-sheet"
      title="Timed section"
      subtitle={shown.section.name}
      footer={<DoneButton onClick={onClose} />}
    >
      <TimedSectionSettings section={shown.section} onUpdate={onUpdate} />
    </BottomSheet>
  )
}
