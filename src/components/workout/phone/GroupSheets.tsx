/*
 * Two bottom sheets of the phone editor, one for the actions on a group of exercises and one for
 * the seconds of a rest row. Both are controlled by place: a value opens the sheet and null closes
 * it. The sheets change nothing themselves but report through callbacks, and the actions that end
 * a sheet call onClose before the action.
 */
import { Plus, Trash2, Ungroup } from 'lucide-react'
import { Chip } from '@/components/ui/Chip'
import { NumberStepper } from '@/components/ui/NumberStepper'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetFieldRow } from '@/components/ui/phone/SheetCard'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { useLastGiven } from '@/hooks/useLastGiven'
import { pluralize } from '@/lib/base/text'
import { toIntOrUndefined } from '@/lib/workout/numbers'
import { mobileGroupLabel } from '@/lib/workout/phoneTexts'
import { supersetLetters } from '@/lib/workout/prescription'
import type { GroupPlace } from './phoneEditor'

interface GroupSheetProps {
  /**
   * Null closes the sheet.
   */
  place: GroupPlace | null
  onClose: () => void
  onDelete: () => void
}

export function SupersetSheet({
  place,
  onClose,
  onAddExercise,
  onUngroup,
  onDelete,
}: GroupSheetProps & { onAddExercise: () => void; onUngroup: () => void }) {
  // Whether the sheet is open follows place, while its contents follow this value, so the texts
  // needn't vanish while it closes.
  const shown = useLastGiven(place)
  if (!shown) return null
  const { section, group } = shown
  // Makes a click handler that closes first and acts second, so that an action which opens
  // something else comes after the close.
  const closing = (act: () => void) => () => {
    onClose()
    act()
  }
  // Deleting asks first, and on Cancel neither onClose nor onDelete runs, so the sheet stays open.
  // The extra pair of parentheses there is needed because closing returns a handler instead of
  // running it.
  return (
    <BottomSheet
      open={place !== null}
      onOpenChange={onClose}
      data-testid="superset-actions-sheet"
      title={mobileGroupLabel(section, supersetLetters(section.groups).get(group.id))}
      subtitle={pluralize(group.exercises.length, 'exercise')}
    >
      <SheetRow icon={<Plus />} tone="primary" label="Add exercise to it" onClick={closing(onAddExercise)} />
      <SheetRow
        icon={<Ungroup />}
        label="Ungroup"
        sublabel="The exercises stay, as separate rows"
        onClick={closing(onUngroup)}
      />
      <SheetRow
        icon={<Trash2 />}
        label={section.isTimed ? 'Delete group' : 'Delete superset'}
        sublabel="With its exercises"
        destructive
        onClick={() => window.confirm('Delete this group and its exercises?') && closing(onDelete)()}
      />
    </BottomSheet>
  )
}

/**
 * In seconds. All are multiples of the stepper's 15, so stepping from 0 also lands on them.
 */
const REST_ROW_PRESETS = [30, 60, 90, 120]

/**
 * Stepper and chips report each change at once and leave the sheet open; deleting closes it.
 */
export function RestSheet({
  place,
  onClose,
  onChange,
  onDelete,
}: GroupSheetProps & { onChange: (restSeconds: number) => void }) {
  const shown = useLastGiven(place)
  if (!shown) return null
  // A rest that doesn't convert to a whole number shows as 0, and then no preset is marked.
  const seconds = toIntOrUndefined(shown.group.restSeconds) ?? 0
  return (
    <BottomSheet
      open={place !== null}
      onOpenChange={onClose}
      data-testid="rest-sheet"
      title="Rest"
      subtitle={shown.section.name}
    >
      <div className="px-2">
        <SheetFieldRow label="Seconds">
          <NumberStepper
            label="rest seconds"
            value={seconds}
            min={0}
            max={900}
            step={15}
            unit="s"
            onChange={onChange}
          />
        </SheetFieldRow>
        <div className="flex flex-wrap justify-end gap-2 pt-1 pb-2">
          {REST_ROW_PRESETS.map((preset) => (
            <Chip
              key={preset}
              noChevron
              variant={preset === seconds ? 'primary' : 'picker'}
              aria-pressed={preset === seconds}
              onClick={() => onChange(preset)}
            >
              {preset}s
            </Chip>
          ))}
        </div>
      </div>
      <SheetRow
        icon={<Trash2 />}
        label="Delete rest row"
        destructive
        onClick={() => {
          // Same order as in the superset sheet: close, then delete. No question is asked here.
          onClose()
          onDelete()
        }}
      />
    </BottomSheet>
  )
}
