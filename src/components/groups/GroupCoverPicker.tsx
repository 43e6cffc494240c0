/*
 * Lets the user set a group's cover inside a form and previews the choice at once. The cover
 * belongs to the parent, which passes it in as value and hears of changes through onChange; kept
 * here are just the text being typed and whether it was refused. Presets and Reset report straight
 * to the parent, while typed text goes through apply, which checks it first. Enter, the Apply
 * button and the pending-text hook all lead to apply, so the three accept and refuse the same
 * things.
 */
import { Check, Link as LinkIcon } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { usePendingText } from '@/hooks/editing/pendingText'
import { cn } from '@/lib/base/classes'
import { webLink } from '@/lib/base/links'
import { Refusal } from '@/lib/core/failures'
import { GRADIENT, GROUP_COVER_PRESETS, resolveGroupCover } from '@/lib/groups/covers'
import { GroupCover } from './GroupCover'

/**
 * Shared by the message under the field and the Refusal thrown to the pending-text hook, so both
 * tell the user the same.
 */
const REFUSED = 'Please paste a web address that begins with https://, or a gradient.'

interface GroupCoverPickerProps {
  value: string | null
  groupName: string
  groupId?: string
  /**
   * Receives null for the automatic cover, otherwise a gradient or an address that has passed
   * apply or comes from the presets.
   */
  onChange: (cover: string | null) => void
}

/** Chooses a group's cover: the automatic gradient, one of six others, or a picture from the web. */
export function GroupCoverPicker({ value, groupName, groupId, onChange }: GroupCoverPickerProps) {
  const [url, setUrl] = useState('')
  const [isRefused, setIsRefused] = useState(false)
  // Shaped like a group record, so the preview and the Image badge resolve the unsaved value just
  // as GroupHeader resolves a stored one.
  const cover = { id: groupId, name: groupName, cover_image_url: value }

  // Returns false when the text was refused. An empty field returns true, because there is nothing
  // to refuse and a save must not be stopped by it.
  function apply() {
    const text = url.trim()
    if (!text) return true
    // A gradient is stored as it stands, a picture by its address.
    const chosen = GRADIENT.test(text) ? text : webLink(text)
    // Set on success too, so a good address clears the message that an earlier bad one left
    // behind.
    setIsRefused(!chosen)
    if (!chosen) return false
    onChange(chosen)
    // Once the text is taken the field is emptied, so a later blur or save finds nothing left to
    // apply. After a refusal the text stays, ready to be corrected.
    setUrl('')
    return true
  }

  // Whoever pastes an address and saves means it, also without "Apply".
  const takeWhenLeft = usePendingText({
    text: url,
    // The hook wants a throw rather than a boolean, so the false from apply is turned into a
    // Refusal here.
    take: () => {
      if (!apply()) throw new Refusal(REFUSED)
    },
  })

  return (
    <fieldset className="min-w-0 space-y-3">
      <legend className="mb-1.5 font-medium text-sm">Cover</legend>
      <GroupCover group={cover} className="h-28 w-full rounded-card" data-testid="group-cover-preview">
        <span className="absolute inset-0 bg-linear-to-t from-black/45 to-transparent" />
        {value && (
          <Button
            variant="secondary"
            size="sm"
            className="absolute top-2 right-2 shadow-hairline"
            onClick={() => onChange(null)}
          >
            Reset
          </Button>
        )}
        {resolveGroupCover(cover).isImage && (
          <span className="absolute right-2 bottom-2 rounded-full bg-black/60 px-2 py-0.5 text-caption text-white">
            Image
          </span>
        )}
      </GroupCover>
      <div>
        <p className="mb-1.5 text-muted-foreground text-xs">Preset covers</p>
        <div className="grid grid-cols-6 gap-2">
          {GROUP_COVER_PRESETS.map((preset) => (
            <button
              key={preset}
              type="button"
              aria-label="Cover preset"
              aria-pressed={preset === value}
              onClick={() => onChange(preset)}
              className={cn(
                'flex h-9 items-center justify-center rounded-control text-white touch:h-11',
                preset === value && 'ring-2 ring-ring ring-offset-2 ring-offset-card',
              )}
              style={{ backgroundImage: preset }}
            >
              {preset === value && <Check className="size-4" />}
            </button>
          ))}
        </div>
      </div>
      <Field
        label="Or paste an image URL"
        error={isRefused && REFUSED}
        note="A cover can't be uploaded from your device."
      >
        {(field) => (
          <div className="flex gap-2">
            <div className="relative min-w-0 flex-1">
              <LinkIcon
                aria-hidden
                className="pointer-events-none absolute top-1/2 left-3 size-4 -translate-y-1/2 text-muted-foreground"
              />
              <Input
                {...field}
                className="pl-9"
                inputMode="url"
                placeholder="https://example.com/cover.jpg"
                value={url}
                onChange={(event) => setUrl(event.target.value)}
                onBlur={takeWhenLeft}
                onKeyDown={(event) => {
                  if (event.key !== 'Enter') return
                  // Enter takes the picture; it must not save the form around it.
                  event.preventDefault()
                  // The result can be ignored here: apply has already set isRefused, which puts
                  // the message under the field.
                  apply()
                }}
              />
            </div>
            <Button variant="outline" disabled={!url.trim()} onClick={apply}>
              Apply
            </Button>
          </div>
        )}
      </Field>
    </fieldset>
  )
}
