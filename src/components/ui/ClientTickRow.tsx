import type { ReactNode } from 'react'
import { initialsOf } from '@/lib/base/names'
import { Avatar } from './Avatar'
import { Checkbox } from './Checkbox'

interface ClientTickRowProps {
  client: { full_name: string; email?: string | null; avatar_url?: string | null }
  checked: boolean
  onToggle: () => void
  /** At the end of the row. */
  children?: ReactNode
}

/** A client to tick, anywhere on the row. */
export const ClientTickRow = ({ client, checked, onToggle, children }: ClientTickRowProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the check box inside
  <label className="flex min-h-12 cursor-pointer items-center gap-3 rounded-control px-2 py-1.5 hover:bg-accent">
    <Checkbox checked={checked} onCheckedChange={onToggle} />
    <Avatar src={client.avatar_url} name={client.full_name} initials={initialsOf(client.full_name)} aria-hidden />
    <span className="wrap-anywhere min-w-0 flex-1">
      <span className="block font-medium text-sm">{client.full_name}</span>
      {client.email && <span className="block text-muted-foreground text-xs">{client.email}</span>}
    </span>
    {children}
  </label>
)
