/*
 * Shows the built-in and the custom intensifiers as tick rows with an instruction text, and offers
 * a small entry for adding another by name. The list is controlled: what is enabled and every text
 * come from the parent, and changes go back through callbacks. The entry keeps only the name being
 * typed and leaves it to the parent to accept or refuse it.
 */
import { Plus, X } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import { Textarea } from '@/components/ui/Textarea'
import { TickRow } from '@/components/ui/TickRow'
import { usePendingText } from '@/hooks/editing/pendingText'
import { intensifierOptions } from '@/lib/settings/intensifiers'

interface IntensifierListProps {
  custom: readonly { value: string; label: string }[]
  /**
   * Values of built-in and custom intensifiers together; a row is ticked when its value is in
   * here.
   */
  enabled: readonly string[]
  /** The text of an intensifier, and what stands greyed in an empty one. */
  textOf: (value: string) => { text: string; placeholder: string }
  /**
   * Receives the complete new list, not the one value that was toggled.
   */
  onEnabledChange: (enabled: string[]) => void
  onTextChange: (value: string, text: string) => void
  onRemove: (value: string) => void
}

/** Which intensifiers there are, and how each is explained to the client. */
export function IntensifierList({ custom, enabled, textOf, ...on }: IntensifierListProps) {
  // Only the list of enabled values changes. The text of a row switched off isn't reported as
  // changed, so it can show again when the row is ticked.
  const toggle = (value: string) =>
    on.onEnabledChange(enabled.includes(value) ? enabled.filter((one) => one !== value) : [...enabled, value])
  // Built-in and custom rows share this. A remove button appears for custom ones only, and the
  // text field for enabled ones only.
  const row = ({ value, label }: { value: string; label: string }, isCustom: boolean) => {
    const isEnabled = enabled.includes(value)
    const { text, placeholder } = textOf(value)
    return (
      <li key={value} className="flex flex-col gap-1.5 py-1">
        <div className="flex items-center gap-1">
          <div className="wrap-anywhere min-w-0 flex-1">
            <TickRow checked={isEnabled} onToggle={() => toggle(value)}>
              {label}
            </TickRow>
          </div>
          {isCustom && (
            <Button
              variant="ghost"
              size="icon-sm"
              aria-label={`Remove ${label}`}
              className="text-muted-foreground"
              onClick={() => on.onRemove(value)}
            >
              <X />
            </Button>
          )}
        </div>
        {isEnabled && (
          <Textarea
            rows={2}
            aria-label={`Instructions for ${label}`}
            value={text}
            placeholder={placeholder}
            onChange={({ target }) => on.onTextChange(value, target.value)}
            grows
            className="ml-6.5 min-h-14 w-auto"
          />
        )}
      </li>
    )
  }
  return (
    <ul className="flex flex-col">
      {intensifierOptions.map((option) => row(option, false))}
      {custom.map((option) => row(option, true))}
    </ul>
  )
}

interface CustomIntensifierEntryProps {
  /** False when the name is taken or empty: then the entry stays. */
  onAdd: (name: string) => boolean
  /** In the settings the field takes the focus, and an empty name can't be added. */
  isEager?: boolean
}

export function CustomIntensifierEntry({ onAdd, isEager = false }: CustomIntensifierEntryProps) {
  // Null means the entry is closed and just the button shows. Any string, even an empty one, means
  // it is open.
  const [name, setName] = useState<string | null>(null)
  const close = () => setName(null)
  // Closes only when onAdd returns true, so a refused name stays in the field to be corrected.
  const add = () => name !== null && onAdd(name) && close()
  // Leaving the field goes through the same add as Enter and the Add button, so the parent's check
  // applies there too.
  const takeWhenLeft = usePendingText({ text: name ?? '', take: add })
  function handleKey(event: KeyboardEvent) {
    if (event.key === 'Enter') {
      // Keeps Enter from also submitting a form that may surround the input.
      event.preventDefault()
      add()
    }
    // Without isEager, Escape does nothing here, and Cancel is the way to drop the name.
    if (event.key === 'Escape' && isEager) close()
  }

  if (name === null) {
    return (
      <Button variant="outline" size="sm" className="self-start" onClick={() => setName('')}>
        <Plus />
        Add Custom Intensifier
      </Button>
    )
  }
  return (
    <div className="flex flex-wrap items-center gap-2">
      <UnsavedChangesGuard when={name.trim() !== ''} />
      <Input
        autoFocus={isEager}
        data-takes-escape
        aria-label="Intensifier name"
        placeholder="Intensifier name..."
        value={name}
        onChange={({ target }) => setName(target.value)}
        onKeyDown={handleKey}
        onBlur={takeWhenLeft}
        className="max-w-64 flex-1 basis-40"
      />
      <Button disabled={isEager && !name.trim()} onClick={add}>
        Add
      </Button>
      <Button variant="ghost" onClick={close}>
        Cancel
      </Button>
    </div>
  )
}
