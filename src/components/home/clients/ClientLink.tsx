import { PanelLeftOpen } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { Avatar, type AvatarProps } from '@/components/ui/Avatar'
import type { RowTools } from '@/hooks/home/clients/useClientActions'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'
import { clientPath } from '@/lib/client/links'
import type { Client } from '@/lib/client/records'

interface ClientLinkProps {
  client: Client
  onAction: RowTools['onAction']
  className?: string
  children: ReactNode
}

/** Leads to the client's page. With Ctrl or Cmd held the coach stays here and the client becomes a tab. */
export function ClientLink({ client, onAction, className, children }: ClientLinkProps) {
  return (
    <Link
      to={clientPath(client.id)}
      className={className}
      onClick={(event) => {
        if (!event.ctrlKey && !event.metaKey) return
        event.preventDefault()
        onAction('tab', client)
      }}
    >
      {children}
    </Link>
  )
}

/** The client's picture, with a dot when the client is open as a tab. */
export function ClientAvatar({
  client,
  isOpen,
  size,
}: {
  client: Client
  isOpen: boolean
  size?: AvatarProps['size']
}) {
  return (
    <span className="relative flex h-fit shrink-0">
      <Avatar
        initials={initialsOf(client.full_name, '?')}
        name={client.full_name}
        src={client.avatar_url}
        size={size}
      />
      {isOpen && (
        <span
          title="Open in a tab"
          className="absolute -top-0.5 -right-0.5 size-2.5 rounded-full border-2 border-card bg-primary"
        />
      )}
    </span>
  )
}

/** Shows while the pointer is over the row or card. */
export function OpenInTabButton({ client, onAction, className }: Omit<ClientLinkProps, 'children'>) {
  return (
    <button
      type="button"
      title="Open in tab"
      aria-label={`Open ${client.full_name} in tab`}
      onClick={() => onAction('tab', client)}
      className={cn(
        'grid size-7 shrink-0 place-items-center rounded-control text-muted-foreground opacity-0 transition-opacity hover:bg-accent hover:text-foreground focus-visible:opacity-100 group-hover:opacity-100 touch:hidden',
        className,
      )}
    >
      <PanelLeftOpen className="size-4" aria-hidden />
    </button>
  )
}
