/*
 * Offers the actions for one client and hands the chosen one to the callbacks in `tools`; viewing
 * the profile is the exception, as it navigates directly. The layout decides between a dropdown
 * menu and a phone sheet, and both take their status entries from `statusActions` and their tag
 * picker from `TagsOfClient`, so a change there reaches both. Nothing here changes a client: the
 * status and tags shown are read from the `client` prop on each render.
 */
import { Archive, ArchiveRestore, Ellipsis, MessageSquare, Pause, Play, Tags, Trash2, UserRound } from 'lucide-react'
import type { FocusEvent } from 'react'
import { useNavigate } from 'react-router'
import { ClientTagPicker } from '@/components/tags/ClientTagPicker'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { ItemActionsMenu } from '@/components/ui/ItemActions'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import type { ClientAction, RowTools } from '@/hooks/home/clients/useClientActions'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { clientPath } from '@/lib/client/links'
import type { Client } from '@/lib/client/records'

interface ClientActionsProps {
  client: Client
  tools: RowTools
}

/** Everything that can be done with one client: a menu on the desk, a sheet on a phone. */
export function ClientActions(props: ClientActionsProps) {
  // The two layouts are different components, so crossing the phone breakpoint unmounts one and
  // mounts the other. An open menu or tags sheet does not survive that.
  return usePhoneLayout() ? <PhoneActions {...props} /> : <DeskActions {...props} />
}

/**
 * One entry of the list that depends on the client's status. A paused client gets Resume, Archive
 * and Delete, an active one Pause, Archive and Delete, and an archived one just Restore and
 * Delete. `action` is also the React key on the desk, so it has to stay unique within the list.
 */
interface StatusAction {
  action: ClientAction
  label: string
  Icon: typeof Pause
  /**
   * Changes the look alone: the destructive variant on the desk, the `destructive` flag on a
   * phone. Asking for confirmation is not decided here.
   */
  isFinal?: boolean
}

/** A lead can be neither paused nor resumed. */
const statusActions = ({ status }: Client): StatusAction[] => [
  ...(status === 'paused' ? [{ action: 'resume' as const, label: 'Resume Client', Icon: Play }] : []),
  ...(status === 'active' ? [{ action: 'pause' as const, label: 'Pause Client', Icon: Pause }] : []),
  status === 'archived'
    ? { action: 'restore', label: 'Restore Client', Icon: ArchiveRestore }
    : { action: 'archive', label: 'Archive Client', Icon: Archive, isFinal: true },
  { action: 'delete', label: 'Delete Client', Icon: Trash2, isFinal: true },
]

/**
 * Binds the tag picker to a single client by sending a list of one id. A client without `tags`
 * counts as having none checked, and a newly created tag is put on the client right away. The
 * class names are passed through since the phone sheet needs the picker at full width, while the
 * submenu uses its defaults.
 */
function TagsOfClient({
  client,
  tools,
  ...classes
}: ClientActionsProps & Partial<Record<'className' | 'listClassName', string>>) {
  return (
    <ClientTagPicker
      orgId={tools.orgId}
      checked={(id) => client.tags?.some((tag) => tag.id === id) ?? false}
      onToggle={(tag, add) => tools.onTag({ clientIds: [client.id], tag, add })}
      onCreated={(tag) => tools.onTag({ clientIds: [client.id], tag, add: true })}
      {...classes}
    />
  )
}

/** The keyboard opens a submenu onto its frame; here the tags inside are what it wants. */
function focusFirstInside(event: FocusEvent<HTMLElement>) {
  // React's focus events bubble, so this also runs when a field inside gets focus. The comparison
  // lets through just the focus on the frame itself; without it, each move to a later field would
  // jump back to the first one.
  if (event.target === event.currentTarget) event.currentTarget.querySelector<HTMLElement>('button, input')?.focus()
}

function DeskActions({ client, tools }: ClientActionsProps) {
  const navigate = useNavigate()
  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger asChild>
        <Button variant="ghost" size="icon-sm" aria-label="Client actions">
          <Ellipsis className="text-muted-foreground" />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" className="w-48">
        <DropdownMenuItem onSelect={() => navigate(clientPath(client.id))}>
          <UserRound /> View Profile
        </DropdownMenuItem>
        <DropdownMenuItem onSelect={() => tools.onAction('message', client)}>
          <MessageSquare /> Message
        </DropdownMenuItem>
        <DropdownMenuSub>
          <DropdownMenuSubTrigger aria-haspopup="dialog">
            <Tags /> Tags
          </DropdownMenuSubTrigger>
          {/* To screen readers a menu holds menu items only, and this one has a text field. */}
          <DropdownMenuSubContent role="dialog" aria-orientation={undefined} onFocus={focusFirstInside}>
            <TagsOfClient client={client} tools={tools} />
          </DropdownMenuSubContent>
        </DropdownMenuSub>
        <DropdownMenuSeparator />
        {statusActions(client).map(({ action, label, Icon, isFinal }) => (
          <DropdownMenuItem
            key={action}
            variant={isFinal ? 'destructive' : 'default'}
            onSelect={() => tools.onAction(action, client)}
          >
            <Icon /> {label}
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function PhoneActions({ client, tools }: ClientActionsProps) {
  const navigate = useNavigate()
  // The sheet is rendered beside the actions menu, not inside it, and has its own open state, so
  // the Tags entry can open it whatever becomes of the menu.
  const tagsSheet = useDialog()
  return (
    <>
      <ItemActionsMenu
        itemName={client.full_name}
        triggerLabel="Client actions"
        actions={[
          { label: 'View Profile', icon: <UserRound />, onClick: () => navigate(clientPath(client.id)) },
          { label: 'Message', icon: <MessageSquare />, onClick: () => tools.onAction('message', client) },
          {
            label: 'Tags',
            sublabel: client.tags?.map((tag) => tag.name).join(', ') || 'No tags yet',
            icon: <Tags />,
            onClick: () => tagsSheet.show(),
          },
          ...statusActions(client).map(({ action, label, Icon, isFinal }) => ({
            label,
            icon: <Icon />,
            destructive: isFinal,
            onClick: () => tools.onAction(action, client),
          })),
        ]}
      />
      <BottomSheet {...tagsSheet.props} title="Tags" subtitle={client.full_name}>
        <TagsOfClient client={client} tools={tools} className="w-full" listClassName="max-h-none" />
      </BottomSheet>
    </>
  )
}
