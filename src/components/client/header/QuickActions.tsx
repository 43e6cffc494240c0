/*
 * Gathers what can be done for a client into one list of actions and shows it as a dropdown menu
 * or, in the phone frame, through `ItemActionsMenu`. The fixed entries report their key to the
 * parent, which does the rest; tags, invite and status are handled here. Which entries appear
 * depends on the width of the screen, the right to manage clients and the client's status. The
 * status change is kept apart from the list, because the two menus place it differently.
 */
import { useQuery } from '@tanstack/react-query'
import {
  ChevronDown,
  ClipboardCheck,
  ClipboardList,
  Dumbbell,
  Ellipsis,
  ListChecks,
  MailPlus,
  NotebookPen,
  Pause,
  Play,
  Tags,
  UtensilsCrossed,
} from 'lucide-react'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { type ItemAction, ItemActionsMenu } from '@/components/ui/ItemActions'
import { useChangeClient } from '@/hooks/client/useClientRecord'
import { useOrg } from '@/hooks/core/useOrg'
import { STATUS_CHANGES } from '@/hooks/home/clients/useClientChanges'
import { useMediaQuery, usePhoneFrame } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { clientFiguresChanged } from '@/lib/client/figures/cache'
import type { Client } from '@/lib/client/records'
import { invalidateFormQueries } from '@/lib/forms/cache'
import { clientTagsQuery } from '@/lib/tags/cache'
import { ClientTagsDialog } from './HeaderTags'
import { SendInviteDialog } from './SendInviteDialog'

/**
 * `as const` keeps the keys as literals, so `QuickActionKey` is the union of them. A new entry
 * here widens that type, and whoever handles the keys has to know it.
 */
const QUICK_ACTIONS = [
  { key: 'assign-workout', label: 'Assign workout/program', icon: <Dumbbell /> },
  { key: 'assign-meal', label: 'Assign meal plan', icon: <UtensilsCrossed /> },
  { key: 'assign-checkin', label: 'Assign check-in', icon: <ClipboardCheck /> },
  { key: 'assign-habit', label: 'Assign habit', icon: <ListChecks /> },
  { key: 'assign-daily-log', label: 'Assign daily log', icon: <ClipboardList /> },
  { key: 'add-note', label: 'Add note', icon: <NotebookPen /> },
] as const
export type QuickActionKey = (typeof QUICK_ACTIONS)[number]['key']

interface QuickActionsProps {
  client: Client
  onQuickAction: (key: QuickActionKey) => void
}

/** Everything that can be done for a client from every tab: a menu, and on a phone a sheet. */
export function QuickActions({ client, onQuickAction }: QuickActionsProps) {
  // Below 1024 pixels the trigger shrinks to an icon and needs a label of its own, and the tags
  // get an entry in the menu. The phone frame is a separate question, which decides between the
  // two kinds of menu.
  const isLarge = useMediaQuery('(min-width: 1024px)', true)
  const isPhone = usePhoneFrame()
  const canManage = useOrg().permissions.can_manage_clients
  // Undefined while the tags load. Then, as with a count of 0, the Tags entry shows no number.
  const tagCount = useQuery(clientTagsQuery(client.id)).data?.length
  // The state of both dialogs lives outside the menu, and they are rendered beside it, so they
  // stay when the menu closes on the click that opened them.
  const tags = useDialog()
  const invite = useDialog()
  const status = useChangeClient(client.id, {
    words: { failed: 'Failed to update status' },
    onChanged: (changed) => {
      // Goes by the status that was changed to, not by `isPaused` of the render: a change to
      // 'paused' takes the words for a pause, anything else those for resuming.
      const { done, note } = STATUS_CHANGES[changed.status === 'paused' ? 'pause' : 'resume']
      toast.success(`Client ${done}`, { description: note })
      // Check-ins and what the calendar asks for come and go with it, and who begins gets the usual forms.
      return Promise.all([clientFiguresChanged(client.id), invalidateFormQueries()])
    },
  })
  const isPaused = client.status === 'paused'

  // Makes a new array on each render, so the entries pushed below never end up in `QUICK_ACTIONS`.
  // The dropdown uses the labels as React keys, so no two may be the same.
  const actions: ItemAction[] = QUICK_ACTIONS.map((action) => ({ ...action, onClick: () => onQuickAction(action.key) }))
  if (!isLarge) {
    actions.push({
      label: 'Tags',
      sublabel: tagCount ? pluralize(tagCount, 'tag') : undefined,
      icon: <Tags />,
      // The arrow function keeps the menu's event from reaching `show` as an argument.
      onClick: () => tags.show(),
    })
  }
  // Pushed after Tags, so the invite comes last in the list, with the status change below it.
  if (canManage) actions.push({ label: 'Send onboarding invite', icon: <MailPlus />, onClick: () => invite.show() })
  // False without the right to manage, and for a client who is neither active nor paused. In the
  // dropdown it stands below a separator; on a phone it is the last action of the list.
  const statusAction = canManage &&
    (isPaused || client.status === 'active') && {
      label: isPaused ? 'Resume client' : 'Pause client',
      icon: isPaused ? <Play /> : <Pause />,
      // Sends the opposite status: an active client gets 'paused', a paused one 'active'. The
      // label and icon above follow the same flag, so they name what the click will do.
      onClick: () => status.mutate({ status: isPaused ? 'active' : 'paused' }),
    }

  return (
    <>
      {isPhone ? (
        <ItemActionsMenu
          itemName={client.full_name}
          triggerLabel="Quick Actions"
          triggerClassName="border border-border bg-card text-foreground shadow-hairline"
          actions={statusAction ? [...actions, statusAction] : actions}
        />
      ) : (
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
            {actions.map(({ label, sublabel, icon, onClick }) => (
              <DropdownMenuItem key={label} onSelect={onClick}>
                {icon}
                {label}
                {sublabel && <span className="ml-auto pl-3 text-muted-foreground text-xs">{sublabel}</span>}
              </DropdownMenuItem>
            ))}
            {statusAction && (
              <>
                <DropdownMenuSeparator />
                <DropdownMenuItem onSelect={statusAction.onClick}>
                  {statusAction.icon}
                  {statusAction.label}
                </DropdownMenuItem>
              </>
            )}
          </DropdownMenuContent>
        </DropdownMenu>
      )}
      <ClientTagsDialog {...tags.props} clientId={client.id} orgId={client.org_id} />
      <SendInviteDialog {...invite.props} client={client} />
    </>
  )
}
