/*
 * Offers one search over fixed actions, pages and the clients of the current organisation, and
 * goes to the chosen entry's address. The search text is held in the content inside the dialog,
 * while the open flag belongs to the parent. Fixed entries are handed to the command list together
 * with their keywords, whereas clients are first narrowed by a function that gets the search text.
 * Both kinds end in the same step, which closes the palette and then navigates.
 */
import { useQuery } from '@tanstack/react-query'
import { UserRound } from 'lucide-react'
import { Fragment, type ReactNode, useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import {
  CommandDialog,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
  CommandSeparator,
} from '@/components/ui/Command'
import { useOrgId } from '@/hooks/core/useOrgId'
import { clientsQuery } from '@/lib/client/cache'
import { contactsOfNamesakes } from '@/lib/client/labels'
import { clientPath } from '@/lib/client/links'
import { findPaletteClients, PALETTE_ITEMS } from '@/lib/core/palette'
import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import { NavIcon } from './NavIcon'

interface CommandPaletteProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/**
 * Split once when the module loads, with the order of the source list kept inside each group. An
 * item with any other group value would appear in neither.
 */
const GROUPS = [
  { heading: 'Actions', items: PALETTE_ITEMS.filter((item) => item.group === 'actions') },
  { heading: 'Pages', items: PALETTE_ITEMS.filter((item) => item.group === 'pages') },
]

/**
 * The content gets only a way to close, not the open flag, so it cannot open the palette again.
 */
export function CommandPalette({ open, onOpenChange }: CommandPaletteProps) {
  return (
    <CommandDialog open={open} onOpenChange={onOpenChange}>
      <PaletteContent onDone={() => onOpenChange(false)} />
    </CommandDialog>
  )
}

/** Exists only while the palette is open, so every opening starts with an empty search. */
function PaletteContent({ onDone }: { onDone: () => void }) {
  const navigate = useNavigate()
  const orgId = useOrgId()
  const [search, setSearch] = useState('')
  // Until the clients have loaded, and also if loading fails, the list is empty and the fixed
  // entries still work. The error flag concerns a failed first load, so a failed refresh of
  // clients already present does not change the empty message.
  const { data: allClients = [], isLoadingError } = useQuery(clientsQuery(orgId || FALLBACK_ORG_ID))
  const clients = findPaletteClients(allClients, search)
  // Worked out from the full list and not from the matches, so a client's hint stays the same
  // while the user types, and typing does not compute it again once the list is there.
  const contacts = useMemo(() => contactsOfNamesakes(allClients), [allClients])

  const go = (path: string) => {
    // Closing comes first, so the palette is already asked to go before the route changes.
    onDone()
    navigate(path)
  }

  return (
    <>
      <CommandInput placeholder="Search pages, actions, clients..." value={search} onValueChange={setSearch} />
      {/* Always as high, so that the search field stands still while the list shrinks. */}
      <CommandList className="h-[min(26rem,calc(var(--dlg-vh,100dvh)-9rem))] max-h-none">
        <CommandEmpty>{isLoadingError ? 'Clients could not be loaded.' : 'No results found.'}</CommandEmpty>
        {GROUPS.map(({ heading, items }, at) => (
          <Fragment key={heading}>
            {at > 0 && <CommandSeparator />}
            <CommandGroup heading={heading}>
              {items.map(({ id, label, keywords, icon, hint, path }) => (
                <CommandItem key={id} value={id} keywords={[label, ...keywords]} onSelect={() => go(path)}>
                  <NavIcon name={icon} />
                  <EntryText label={label} hint={hint} />
                </CommandItem>
              ))}
            </CommandGroup>
          </Fragment>
        ))}
        {clients.length > 0 && (
          <>
            <CommandSeparator />
            <CommandGroup heading="Clients">
              {clients.map((client) => (
                <CommandItem
                  key={client.id}
                  value={`client-${client.id}`}
                  keywords={[client.full_name]}
                  onSelect={() => go(clientPath(client.id))}
                >
                  <UserRound aria-hidden />
                  <EntryText label={client.full_name} hint={contacts.get(client.id) ?? 'Client'} />
                </CommandItem>
              ))}
            </CommandGroup>
          </>
        )}
      </CommandList>
    </>
  )
}

/**
 * The label may shrink and be cut off, while the hint keeps its full width at the right edge. An
 * empty or missing hint leaves no gap.
 */
function EntryText({ label, hint }: { label: string; hint?: ReactNode }) {
  return (
    <>
      <span className="min-w-0 truncate">{label}</span>
      {hint && <span className="ml-auto shrink-0 pl-4 text-muted-foreground text-xs">{hint}</span>}
    </>
  )
}
