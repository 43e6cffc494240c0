/*
 * Shows one name from the imported file with its row count, how well it was matched, and a select
 * that decides what becomes of it. The decision belongs to the parent: the row turns the
 * resolution it is given into a select value, and turns a picked value back into a resolution that
 * it reports together with the label. The one piece of local state is whether the select has been
 * touched, which decides how many client options are rendered.
 */
import { ArrowRight, CircleCheck, CircleHelp } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { FIELD_CLASS } from '@/components/ui/Input'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { clientLabel, type contactsOfNamesakes } from '@/lib/client/labels'
import type { Client } from '@/lib/client/records'
import {
  RESOLUTION_CREATE,
  RESOLUTION_SKIP,
  resolutionFromSelect,
  resolutionSelectValue,
} from '@/lib/import/jobs/mapping'
import type { FoundClient, ImportClientResolution } from '@/lib/import/jobs/records'

/**
 * There is no entry for the kind 'none', so the badge has to test for it before it looks a word up
 * here.
 */
const MATCH_WORDS = { exact: 'Matched', fuzzy: 'Possible match' }

interface ClientResolutionRowProps {
  found: FoundClient
  resolution: ImportClientResolution | undefined
  clients: Client[]
  contacts: ReturnType<typeof contactsOfNamesakes>
  onChange: (label: string, resolution: ImportClientResolution) => void
}

/** What happens to the rows of somebody whom the file names. */
export function ClientResolutionRow({ found, resolution, clients, contacts, onChange }: ClientResolutionRowProps) {
  const { label, rows, match_kind: kind, suggestions = [] } = found
  const [isOpen, setIsOpen] = useState(false)
  const value = resolutionSelectValue(resolution)
  const isExact = kind === 'exact'
  // These are offered by name, as new:Anna Berg, while existing clients are offered by id, as
  // id:anna. Suggestions without from_file get no option here.
  const added = suggestions.filter(({ from_file }) => from_file)
  // Keeps the picked client among the options while the select is still closed, so that its label
  // can be shown without rendering all the others.
  const chosen = clients.filter(({ id }) => value === `id:${id}`)
  // A file can name 300 clients of a practice that has 300: only the list that is opened shows them all.
  const shown = isOpen ? clients : chosen
  // False when the value belongs to no option, as with id:anna while clients is still empty. The
  // hidden option then carries the value.
  const isListed =
    [RESOLUTION_CREATE, RESOLUTION_SKIP, ...added.map(({ full_name }) => `new:${full_name}`)].includes(value) ||
    chosen.length > 0
  // Called on pointer down and on focus, so mouse, touch and keyboard all get the full list.
  // Nothing sets the flag back, so a row once opened keeps all its options while it stays mounted.
  const open = () => setIsOpen(true)
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1.5 border-border border-b py-2 last:border-b-0">
      <span className="wrap-anywhere min-w-36 flex-1 font-medium text-sm">{label}</span>
      <span className="text-muted-foreground text-xs">{pluralize(rows, 'row')}</span>
      <Badge variant={isExact ? 'success' : 'warning'}>
        {isExact ? <CircleCheck /> : <CircleHelp />}
        {kind === 'none' ? 'Not found' : MATCH_WORDS[kind]}
      </Badge>
      <ArrowRight className="size-4 text-muted-foreground phone:hidden" aria-hidden />
      <select
        aria-label={`What happens to ${label}`}
        value={value}
        onPointerDown={open}
        onFocus={open}
        onChange={(event) => onChange(label, resolutionFromSelect(event.target.value))}
        className={cn(FIELD_CLASS, 'h-9 w-72 max-w-full px-2 text-sm touch:h-11 phone:w-full phone:text-base')}
      >
        {/* Until the clients have loaded, the first option would stand there as if it were chosen. */}
        {!isListed && <option value={value} hidden />}
        {added.map(({ full_name }) => (
          <option key={full_name} value={`new:${full_name}`}>
            {full_name} (new, from this file)
          </option>
        ))}
        <option value={RESOLUTION_CREATE}>Create new client "{label}"</option>
        <option value={RESOLUTION_SKIP}>Skip this client's data</option>
        {shown.length > 0 && (
          <optgroup label="Existing clients">
            {shown.map((client) => (
              <option key={client.id} value={`id:${client.id}`}>
                {clientLabel(client, contacts)}
              </option>
            ))}
          </optgroup>
        )}
      </select>
    </div>
  )
}
