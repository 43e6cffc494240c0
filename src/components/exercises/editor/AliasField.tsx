import type { KeyboardEvent } from 'react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { RemovableChip } from '@/components/ui/RemovableChip'

/** More names under which searching finds the exercise. */
export function AliasField({
  aliases,
  text,
  onTextChange,
  onAdd,
  onRemove,
}: {
  aliases: string[]
  /** The next alias, as far as it is typed. */
  text: string
  onTextChange: (text: string) => void
  onAdd: () => void
  onRemove: (alias: string) => void
}) {
  function handleKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
    event.preventDefault()
    onAdd()
  }

  return (
    <div className="flex flex-col gap-1.5">
      <Label htmlFor="alias-input">Also Known As (Aliases)</Label>
      <p className="text-muted-foreground text-xs">
        Alternative names for this exercise. Searching any of them will find it (e.g. "Chest Press" for "Bench Press").
      </p>
      <div className="flex gap-2">
        <Input
          id="alias-input"
          value={text}
          placeholder="Type an alias and press Enter..."
          onChange={(event) => onTextChange(event.target.value)}
          onKeyDown={handleKeyDown}
        />
        <Button variant="outline" disabled={!text.trim()} onClick={onAdd}>
          Add
        </Button>
      </div>
      {aliases.length > 0 && (
        <div className="flex flex-wrap gap-1.5 pt-1">
          {aliases.map((alias) => (
            <RemovableChip key={alias} label={alias} onRemove={() => onRemove(alias)} />
          ))}
        </div>
      )}
    </div>
  )
}
