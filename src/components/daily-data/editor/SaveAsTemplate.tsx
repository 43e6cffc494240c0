/*
 * Asks for a name in a popover and saves the current list under it through
 * `editing.saveAsTemplate`. The button and the Enter key both go through `save`, which closes the
 * popover and empties the name only after success. The trigger is disabled until the editor is
 * ready and while the daily log itself is being saved.
 */
import { type KeyboardEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import type { ClientDailyLogEditing } from '@/hooks/daily-data/useClientDailyLogEditor'

/** Keeps the list for other clients, under a name. */
export function SaveAsTemplate({ editing }: { editing: ClientDailyLogEditing }) {
  const { ready, isSaving, isSavingTemplate, saveAsTemplate } = editing
  const [open, setOpen] = useState(false)
  const [name, setName] = useState('')
  const canSave = name.trim() !== '' && !isSavingTemplate

  async function save() {
    // Enter does not pass through the disabled button, so blank names and a second save during a
    // running one have to be stopped here as well.
    if (!canSave) return
    try {
      await saveAsTemplate(name.trim())
      // A rejected save skips both of these lines, so the popover is not closed from here.
      setOpen(false)
      setName('')
    } catch {
      // The failure has been reported; the name stays for another try.
    }
  }

  function handleKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter') return
    event.preventDefault()
    // The promise can be dropped because `save` catches a failed call itself.
    void save()
  }

  return (
    <Popover open={open} onOpenChange={setOpen}>
      <PopoverTrigger asChild>
        <Button variant="outline" disabled={!ready || isSaving} className="phone:px-3 phone:text-dense">
          Save as template…
        </Button>
      </PopoverTrigger>
      <PopoverContent align="start" side="top" className="flex w-80 flex-col gap-3">
        <p className="text-dense text-muted-foreground">
          A new template with this list (without the older-setup questions). This client keeps their own.
        </p>
        <Input
          data-autofocus
          aria-label="Template name"
          placeholder="Template name"
          maxLength={200}
          value={name}
          onChange={(event) => setName(event.target.value)}
          onKeyDown={handleKeyDown}
        />
        <Button disabled={!canSave} busy={isSavingTemplate} onClick={save}>
          Save template
        </Button>
      </PopoverContent>
    </Popover>
  )
}
