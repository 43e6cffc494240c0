/*
 * Edits one saved supplement in a draft and stores it without a separate form. The cells write to
 * the draft from `useSavedSupplementDraft`; Enter in an input, focus leaving the row and the save
 * button all lead to the same `save`. A row that was just created also takes the focus, with its
 * name selected. Duplicating and deleting are left to the parent.
 */
import { Copy, Save, Trash2 } from 'lucide-react'
import { type KeyboardEvent, useEffect, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { useSavedSupplementDraft } from '@/hooks/meals/useSavedSupplementDraft'
import type { ChangeSince } from '@/lib/base/objects'
import type { SupplementLibraryItem } from '@/lib/meals/supplements'
import { SupplementLinkCell } from './SupplementLinkCell'
import { SupplementNotesCell } from './SupplementNotesCell'
import { SupplementCell, SupplementTableRow, SupplementTextCell } from './SupplementTable'

interface SupplementLibraryRowProps {
  item: SupplementLibraryItem
  /** Just added: its name is there to be typed over. */
  isNew: boolean
  /** Rejects when it failed. */
  onSave: (changes: ChangeSince<SupplementLibraryItem> & { id: string }) => Promise<unknown>
  onDuplicate: () => void
  onDelete: () => void
}

/** A saved supplement. It is stored on Enter and when the row is left. */
export function SupplementLibraryRow({ item, isNew, onSave, onDuplicate, onDelete }: SupplementLibraryRowProps) {
  // `isChanged` just decides whether the save button shows. Enter and leaving the row call `save`
  // without looking at it.
  const { draft, set, isChanged, save } = useSavedSupplementDraft(item, onSave)
  const nameField = useRef<HTMLInputElement>(null)

  // It may lie below the screen. Whoever types elsewhere by now isn't interrupted.
  useEffect(() => {
    // The effect runs on mount and when `isNew` changes. If an input or textarea already has the
    // focus, it gives up for good rather than trying again later.
    if (!isNew || document.activeElement?.matches('input, textarea')) return
    nameField.current?.focus()
    nameField.current?.select()
  }, [isNew])

  function handleKeyDown(event: KeyboardEvent) {
    // Limited to input elements: Enter in the notes, a textarea, still makes a new line, and on a
    // button it still presses the button. An Enter that confirms a composed character, as in
    // Japanese typing, isn't a save either. The link field closes on Enter without stopping the
    // event, so one press there both closes the field and saves the row.
    if (event.key !== 'Enter' || event.nativeEvent.isComposing || !(event.target instanceof HTMLInputElement)) return
    event.preventDefault()
    void save()
  }

  // React's `onBlur` bubbles, so the row hears of focus leaving any field in it, and
  // `relatedTarget` is the element that gets the focus next.
  return (
    <SupplementTableRow
      variant="library"
      onKeyDown={handleKeyDown}
      onBlur={({ currentTarget, relatedTarget }) => {
        // Tabbing from Name to Dosage stays inside and saves nothing; going to another row saves.
        // When the focus goes nowhere, `relatedTarget` is null, which counts as outside and saves
        // too.
        if (!currentTarget.contains(relatedTarget)) void save()
      }}
    >
      <span />
      <SupplementCell rowName={draft.name}>
        <SupplementTextCell
          ref={nameField}
          label="Name"
          placeholder="Supplement name"
          value={draft.name}
          onChange={(name) => set({ name })}
          className="font-medium"
        />
      </SupplementCell>
      <SupplementCell>
        <SupplementTextCell
          label="Dosage"
          value={draft.default_dosage}
          onChange={(default_dosage) => set({ default_dosage })}
        />
      </SupplementCell>
      <SupplementCell>
        <SupplementTextCell
          label="Time of day"
          value={draft.default_time_of_day}
          onChange={(default_time_of_day) => set({ default_time_of_day })}
        />
      </SupplementCell>
      <SupplementCell>
        <SupplementNotesCell
          label="Notes"
          value={draft.default_notes}
          onChange={(default_notes) => set({ default_notes })}
        />
      </SupplementCell>
      <SupplementCell>
        <SupplementLinkCell
          label="Link"
          value={draft.default_link}
          onChange={(default_link) => set({ default_link })}
        />
      </SupplementCell>
      <div role="cell" className="flex items-center justify-end gap-1 pr-2 text-muted-foreground max-md:gap-0">
        {isChanged && (
          <Button
            variant="ghost"
            size="icon-sm"
            title="Save changes"
            aria-label="Save changes"
            onClick={save}
            className="text-primary max-md:size-11"
          >
            <Save />
          </Button>
        )}
        <Button
          variant="ghost"
          size="icon-sm"
          title="Duplicate"
          aria-label={`Duplicate ${item.name}`}
          onClick={onDuplicate}
          className="max-md:size-11"
        >
          <Copy />
        </Button>
        <Button
          variant="ghost"
          size="icon-sm"
          title="Delete"
          aria-label={`Delete ${item.name}`}
          onClick={onDelete}
          className="max-md:size-11"
        >
          <Trash2 />
        </Button>
      </div>
    </SupplementTableRow>
  )
}
