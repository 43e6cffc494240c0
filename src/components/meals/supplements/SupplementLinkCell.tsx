/*
 * Shows a link in one of three forms: a field while it is edited, a placeholder when it is empty,
 * and otherwise a pill with the site's name. Pressing the placeholder or the pill opens the field;
 * Enter, Escape or losing the focus closes it. The text itself belongs to the parent, which hears
 * of it with each change, so closing the field has nothing left to hand over.
 */
import { ExternalLink } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { Input } from '@/components/ui/Input'
import { selectText } from '@/components/ui/selectText'
import { cn } from '@/lib/base/classes'
import { siteOf, webLink } from '@/lib/base/links'
import { QUIET_FIELD_CLASS, type SupplementFieldProps } from './SupplementTable'

const PILL_CLASS =
  'inline-flex min-w-0 max-w-full items-center rounded-full border border-border bg-muted text-foreground text-xs'

/** A link as a pill to open, which becomes a field when it is pressed. */
export function SupplementLinkCell({ label, value, onChange, disabled = false }: SupplementFieldProps) {
  const [isEditing, setIsEditing] = useState(false)
  // Trimmed for display and opening only; the field edits the untrimmed value. A value of spaces
  // counts as empty.
  const link = value.trim()
  // Only a complete URL leads anywhere: a typed "/iron" would open a page of this site.
  const target = /^https?:/i.test(link) ? webLink(link) : null

  function handleKeyDown(event: KeyboardEvent) {
    // Escape closes just as Enter does and doesn't bring back the earlier text, since the parent
    // already has what was typed. During composition both keys belong to the input method.
    if (event.nativeEvent.isComposing || (event.key !== 'Enter' && event.key !== 'Escape')) return
    event.preventDefault()
    setIsEditing(false)
  }

  // `disabled` outranks the editing state, so a cell that becomes read-only in the middle of an
  // edit falls back to the pill or the dash.
  if (isEditing && !disabled) {
    return (
      <Input
        autoFocus
        aria-label={label}
        placeholder="https://..."
        value={value}
        data-takes-escape="true"
        onFocus={selectText}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={handleKeyDown}
        onBlur={() => setIsEditing(false)}
        className={cn(QUIET_FIELD_CLASS, 'border-input bg-card')}
      />
    )
  }
  if (!link) {
    if (disabled) return <span className="px-2 text-dense text-muted-foreground">—</span>
    return (
      <button
        type="button"
        onClick={() => setIsEditing(true)}
        className="finger-margin relative whitespace-nowrap rounded-control px-2 py-1 text-muted-foreground text-xs hover:bg-accent hover:text-foreground"
      >
        + Add link
      </button>
    )
  }
  // Editing and opening are two controls side by side. A value such as "/iron" still gets a pill,
  // so that it can be corrected, but no icon to open it.
  return (
    <span className={PILL_CLASS} title={link}>
      {disabled ? (
        <span className="truncate py-1 pl-2.5 last:pr-2.5">{siteOf(link)}</span>
      ) : (
        <button
          type="button"
          aria-label={`${label}: ${siteOf(link)}`}
          onClick={() => setIsEditing(true)}
          className="truncate rounded-full py-1 pl-2.5 last:pr-2.5 touch:min-h-11"
        >
          {siteOf(link)}
        </button>
      )}
      {target && (
        <a
          href={target}
          target="_blank"
          rel="noopener noreferrer"
          title="Open link"
          aria-label="Open link"
          className="grid h-6 w-7 shrink-0 place-items-center rounded-full text-muted-foreground hover:text-foreground touch:size-11"
        >
          <ExternalLink className="size-3.5" aria-hidden />
        </a>
      )}
    </span>
  )
}
