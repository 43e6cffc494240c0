/*
 * Shows a client as one label around a check box, so a click on the picture or the name ticks it
 * too. The row keeps no state: `checked` comes from the caller.
 */
import type { ReactNode } from 'react'
import { initialsOf } from '@/lib/base/names'
import { contactOf } from '@/lib/client/labels'
import { Avatar } from './Avatar'
import { Checkbox } from './Checkbox'

interface ClientTickRowProps {
  client: { full_name: string; email?: string | null; phone?: string | null; avatar_url?: string | null }
  checked: boolean
  /**
   * Called without the new value, so the caller must flip the state it holds.
   */
  onToggle: () => void
  /** At the end of the row. */
  children?: ReactNode
}

/** A client to tick, anywhere on the row. */
export function ClientTickRow({ client, checked, onToggle, children }: ClientTickRowProps) {
  // When this comes out empty, the second line is left out and the name stands alone.
  const contact = contactOf(client)
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the check box inside
    <label className="flex min-h-12 cursor-pointer items-center gap-3 rounded-control px-2 py-1.5 hover:bg-accent">
      <Checkbox checked={checked} onCheckedChange={onToggle} />
      <Avatar src={client.avatar_url} name={client.full_name} initials={initialsOf(client.full_name)} aria-hidden />
      <span className="wrap-anywhere min-w-0 flex-1">
        <span className="block font-medium text-sm">{client.full_name}</span>
        {contact && <span className="block text-muted-foreground text-xs">{contact}</span>}
      </span>
      {children}
    </label>
  )
}
