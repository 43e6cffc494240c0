/*
 * Edits the list of an exercise's aliases: a text field to type one, and a removable chip for each
 * one present. The list belongs to the parent, and only the unfinished text is handled here.
 * Enter, the button and the hook behind leaving the field share one function that hands the text
 * over and empties the field.
 */
import type { KeyboardEvent } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { RemovableChip } from '@/components/ui/RemovableChip'
import { useTypedState } from '@/hooks/editing/keptForm'
import { usePendingText } from '@/hooks/editing/pendingText'

interface AliasFieldProps {
  /**
   * Each alias is the key of its chip and what `onRemove` is called with, so the list must not
   * hold the same one twice. Nothing here checks for that before `onAdd`.
   */
  aliases: string[]
  onAdd: (alias: string) => void
  onRemove: (alias: string) => void
}

/** More names under which searching finds the exercise. */
export function AliasField({ aliases, onAdd, onRemove }: AliasFieldProps) {
  const [text, setText] = useTypedState('alias', '')
  const handleBlur = usePendingText({ text, take })

  function take() {
    // Spaces around the text are dropped: "  Chest Press " is added as "Chest Press". Text of
    // spaces alone adds nothing.
    if (text.trim()) onAdd(text.trim())
    // Clears in both cases, so the same text can't be taken a second time by a later blur.
    setText('')
  }

  function handleKeyDown(event: KeyboardEvent) {
    // While an input method is composing, Enter confirms the characters and must not add a
    // half-written alias.
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
    // Keeps Enter from submitting a form around the field.
    event.preventDefault()
    take()
  }

  return (
    <div className="flex flex-col gap-2">
      <Field
        id="alias-input"
        label="Also Known As (Aliases)"
        note='Alternative names for this exercise. Searching any of them will find it (e.g. "Chest Press" for "Bench Press").'
      >
        {(field) => (
          <div className="flex gap-2">
            <Input
              {...field}
              value={text}
              placeholder="Type an alias and press Enter..."
              onChange={(event) => setText(event.target.value)}
              onKeyDown={handleKeyDown}
              onBlur={handleBlur}
            />
            {/* No tab stop: leaving the field adds the alias, which disables this button. */}
            <Button variant="outline" tabIndex={-1} disabled={!text.trim()} onClick={take}>
              Add
            </Button>
          </div>
        )}
      </Field>
      {aliases.length > 0 && (
        <div className="flex flex-wrap gap-1.5">
          {aliases.map((alias) => (
            <RemovableChip key={alias} label={alias} onRemove={() => onRemove(alias)} />
          ))}
        </div>
      )}
    </div>
  )
}
