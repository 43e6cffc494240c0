/*
 * Edits one supplement of a plan, found by its id in the list the caller holds. No field has local
 * state: each keystroke builds a changed copy of the item and sends it up through onChange, and
 * the new value comes back with the next items. Moving and removing are calls to the caller as
 * well, so nothing here is stored or needs confirming. The sheet shows only while the caller has
 * it open and the id is still in the list.
 */
import { ArrowDown, ArrowUp, Trash2 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { Textarea } from '@/components/ui/Textarea'
import { CHOSEN_CLASS } from '@/components/ui/tones'
import type { DialogProps } from '@/hooks/useDialog'
import { useLastGiven } from '@/hooks/useLastGiven'
import { cn } from '@/lib/base/classes'
import { SUPPLEMENT_TIMES, type SupplementItem, supplementDoseLine } from '@/lib/meals/supplements'

interface SupplementItemSheetProps extends DialogProps {
  items: SupplementItem[]
  /**
   * Undefined until an item has been picked. An id no longer in items keeps the sheet closed, even
   * if open is true.
   */
  itemId: string | undefined
  /**
   * Receives the whole item with its changes, not just the changed field.
   */
  onChange: (item: SupplementItem) => void
  /**
   * Receives the id of the item to move and the id of the neighbour whose place it takes.
   */
  onMove: (id: string, overId: string) => void
  onRemove: (id: string) => void
}

/** One supplement of the plan. Every key typed reaches the plan at once. */
export function SupplementItemSheet({
  items,
  itemId,
  onChange,
  onMove,
  onRemove,
  ...dialog
}: SupplementItemSheetProps) {
  // Gives -1 when the id is undefined or gone. items[-1] is then undefined, which is what
  // useLastGiven below is there to bridge.
  const index = items.findIndex(({ id }) => id === itemId)
  // What was removed stays in sight while the sheet slides away.
  const item = useLastGiven(items[index])
  // Reached as long as no item was ever given. The hook above must stay before this return, or the
  // order of hooks would change between renders.
  if (!item) return null
  // Reading past either end gives undefined, which disables the button on that side. In a list of
  // three, index 0 has no above and index 2 has no below.
  const [above, below] = [items[index - 1], items[index + 1]]
  // The changes are spread last so that they win over the old values, and the id is kept because
  // no field passes one. For example, set({ dosage: "5g" }) sends the same supplement with only
  // its dosage replaced.
  const set = (changes: Partial<SupplementItem>) => onChange({ ...item, ...changes })
  // Made comparable with the presets, which are lowercased too. A typed " morning " would
  // therefore mark a preset spelt "Morning", whereas "Morning, with breakfast" would not, because
  // the whole text has to match.
  const time = item.timeOfDay.trim().toLowerCase()

  return (
    <BottomSheet
      open={dialog.open && index >= 0}
      onOpenChange={dialog.onOpenChange}
      data-testid="supplement-sheet"
      showClose
      title={item.name.trim() || 'Supplement'}
      subtitle={supplementDoseLine(item) || 'Details'}
      footer={
        <Button
          variant="ghost"
          className="w-full text-destructive"
          data-testid="supplement-sheet-remove"
          onClick={() => {
            // Closes through the caller first, so its dialog state is not left open for an id that
            // is about to leave the list. The id comes from the item on display, not from items.
            dialog.onOpenChange(false)
            onRemove(item.id)
          }}
        >
          <Trash2 />
          Remove
        </Button>
      }
    >
      <div className="grid gap-4 px-2">
        <Field label="Name">
          {(field) => (
            <Input
              {...field}
              data-testid="supplement-sheet-name"
              placeholder="Creatine"
              value={item.name}
              onChange={(event) => set({ name: event.target.value })}
            />
          )}
        </Field>
        <Field label="Dosage">
          {(field) => (
            <Input
              {...field}
              data-testid="supplement-sheet-dosage"
              placeholder="200mg"
              value={item.dosage}
              onChange={(event) => set({ dosage: event.target.value })}
            />
          )}
        </Field>
        <div className="grid gap-2">
          <Field label="Time of day">
            {(field) => (
              <Input
                {...field}
                data-testid="supplement-sheet-time"
                placeholder="Morning, with breakfast"
                value={item.timeOfDay}
                onChange={(event) => set({ timeOfDay: event.target.value })}
              />
            )}
          </Field>
          <div className="scrollbar-none -mx-2 flex gap-2 overflow-x-auto px-2">
            {SUPPLEMENT_TIMES.map((preset) => {
              // The chips and the text field write the same timeOfDay. Tapping a chip replaces
              // whatever was typed, and typing something else unmarks the chip.
              const isChosen = preset.toLowerCase() === time
              return (
                <button
                  key={preset}
                  type="button"
                  aria-pressed={isChosen}
                  onClick={() => set({ timeOfDay: preset })}
                  className={cn(
                    'h-11 shrink-0 rounded-full border border-border px-3.5 text-sm',
                    isChosen && CHOSEN_CLASS,
                  )}
                >
                  {preset}
                </button>
              )
            })}
          </div>
        </div>
        <Field label="Notes">
          {(field) => (
            <Textarea
              {...field}
              rows={2}
              data-testid="supplement-sheet-notes"
              placeholder="With food, cycle 8 weeks on, 4 off..."
              value={item.notes}
              onChange={(event) => set({ notes: event.target.value })}
            />
          )}
        </Field>
        <Field label="Link">
          {(field) => (
            <Input
              {...field}
              type="url"
              autoCapitalize="none"
              autoCorrect="off"
              spellCheck={false}
              data-testid="supplement-sheet-link"
              placeholder="https://"
              value={item.link}
              onChange={(event) => set({ link: event.target.value })}
            />
          )}
        </Field>
        <div className="flex gap-2">
          <Button
            variant="outline"
            className="flex-1"
            data-testid="supplement-sheet-move-up"
            disabled={!above}
            onClick={() => above && onMove(item.id, above.id)}
          >
            <ArrowUp />
            Move up
          </Button>
          <Button
            variant="outline"
            className="flex-1"
            data-testid="supplement-sheet-move-down"
            disabled={!below}
            onClick={() => below && onMove(item.id, below.id)}
          >
            <ArrowDown />
            Move down
          </Button>
        </div>
      </div>
    </BottomSheet>
  )
}
