import { useQuery } from '@tanstack/react-query'
import { ChevronDown, Ellipsis } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { useChangeClient } from '@/hooks/client/useClientRecord'
import { useOrg } from '@/hooks/core/useOrg'
import { useMediaQuery } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { clientChanged } from '@/lib/client/cache'
import type { Client } from '@/lib/client/records'
import { clientTagsQuery } from '@/lib/tags/cache'
import { ClientTagsDialog } from './HeaderTags'
import { SendInviteDialog } from './SendInviteDialog'

export const QUICK_ACTIONS = [
  { key: 'assign-workout', label: 'Assign workout/program' },
  { key: 'assign-meal', label: 'Assign meal plan' },
  { key: 'assign-checkin', label: 'Assign check-in' },
  { key: 'assign-habit', label: 'Assign habit' },
  { key: 'assign-daily-log', label: 'Assign daily log' },
  { key: 'add-note', label: 'Add note' },
] as const
export type QuickActionKey = (typeof QUICK_ACTIONS)[number]['key']

interface QuickActionsProps {
  client: Client
  onQuickAction: (key: QuickActionKey) => void
}

/** Everything that can be done for a client from every tab. */
export function QuickActions({ client, onQuickAction }: QuickActionsProps) {
  const isLarge = useMediaQuery('(min-width: 1024px)')
  const canManage = useOrg().permissions.can_manage_clients
  const tagCount = useQuery(clientTagsQuery(client.id)).data?.length
  const tags = useDialog()
  const invite = useDialog()
  const status = useChangeClient(client.id, {
    words: { failed: 'Failed to update status' },
    onChanged: (changed) => {
      toast.success(changed.status === 'paused' ? 'Client paused' : 'Client resumed')
      return clientChanged(client.id)
    },
  })
  const isPaused = client.status === 'paused'

  return (
    <>
      <DropdownMenu>
        <DropdownMenuTrigger asChild>
          <Button
            variant="outline"
            size={isLarge ? 'default' : 'icon'}
            aria-label={isLarge ? undefined : 'Quick Actions'}
            title={isLarge ? undefined : 'Quick Actions'}
          >
            {isLarge ? (
              <>
                Quick Actions
                <ChevronDown />
              </>
            ) : (
              <Ellipsis />
            )}
          </Button>
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end">
          {QUICK_ACTIONS.map(({ key, label }) => (
            <DropdownMenuItem key={key} onSelect={() => onQuickAction(key)}>
              {label}
            </DropdownMenuItem>
          ))}
          {!isLarge && (
            <DropdownMenuItem onSelect={() => tags.show()}>
              Tags
              {Boolean(tagCount) && <span className="ml-auto text-muted-foreground tabular-nums">{tagCount}</span>}
            </DropdownMenuItem>
          )}
          {canManage && <DropdownMenuItem onSelect={() => invite.show()}>Send onboarding invite</DropdownMenuItem>}
          {canManage && (isPaused || client.status === 'active') && (
            <>
              <DropdownMenuSeparator />
              <DropdownMenuItem onSelect={() => status.mutate({ status: isPaused ? 'active' : 'paused' })}>
                {isPaused ? 'Resume client' : 'Pause client'}
              </DropdownMenuItem>
            </>
          )}
        </DropdownMenuContent>
      </DropdownMenu>
      <ClientTagsDialog {...tags.props} clientId={client.id} orgId={client.org_id} />
      <SendInviteDialog {...invite.props} client={client} />
    </>
  )
}
