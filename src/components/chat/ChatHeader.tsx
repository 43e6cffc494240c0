/*
 * Draws the bar above a conversation: who it is with, a search toggle, extra actions from the
 * caller, and buttons for going back, opening the profile, folding away and closing. The optional
 * props decide which of these appear, and the layout and the viewer's role decide how. Opening the
 * profile goes through useOpenProfile, which picks the target and stores the way back in the
 * router state.
 */
import { ArrowLeft, PanelLeftClose, Search, SquareUser, Users, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { Avatar } from '@/components/ui/Avatar'
import { Button } from '@/components/ui/Button'
import { useOrg } from '@/hooks/core/useOrg'
import { useIsWideScreen, usePhoneLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'
import { pluralize } from '@/lib/base/text'
import type { ConversationRow } from '@/lib/chat/records'
import { clientPath } from '@/lib/client/links'
import { profileChatLink } from '@/lib/core/splitChat'

export interface ChatHeaderProps {
  conversation: ConversationRow
  /**
   * Stands in when the conversation has no members_count of its own, or a count of 0.
   */
  memberCount: number
  /**
   * Leaves extra room at the right edge of the bar.
   */
  inDialog?: boolean
  /**
   * Changes where the profile opens and lets it lead back to this conversation.
   */
  fromInbox?: boolean
  /**
   * Makes the buttons compact and drops the one for the profile.
   */
  inSplit?: boolean
  /**
   * Without a handler there is no back button, and even with one it is hidden from the lg width
   * up.
   */
  onBack?: () => void
  backLabel?: string
  onCollapse?: () => void
  onClose?: () => void
  isSearchOpen: boolean
  onToggleSearch: () => void
  /** What else can be done here; stands before the last buttons. */
  children?: ReactNode
}

/** Who is written to, and what can be done with the conversation. */
export function ChatHeader({ conversation, memberCount, children, ...props }: ChatHeaderProps) {
  const { inDialog, inSplit, onBack, backLabel = 'Back to conversations', onCollapse, onClose } = props
  const { isClient } = useOrg()
  const isPhone = usePhoneLayout()
  const openProfile = useOpenProfile(conversation, props.fromInbox)
  const isGroup = conversation.type === 'group'
  // Groups have no single profile, and clients don't get the button at all. The check for
  // client_id is also what permits the non-null assertions in useOpenProfile, so openProfile must
  // not be offered without it.
  const canOpenProfile = !isGroup && !isClient && !inSplit && Boolean(conversation.client_id)
  const isCompact = inSplit || isPhone

  // An unnamed or empty group name becomes 'Group Chat'. A direct conversation without a client
  // name stays an empty string, and '?' is passed along for the avatar's initials.
  const name = isGroup ? conversation.name || 'Group Chat' : (conversation.client?.full_name ?? '')
  // A members_count of 0 falls through to memberCount, so 0 and 3 give a count of 3. An empty
  // detail, as for a client without an email, leaves out the second line altogether.
  const detail = isGroup
    ? pluralize(conversation.members_count || memberCount, 'member')
    : (conversation.client?.email ?? '')
  const people = (
    <>
      {isGroup ? (
        <span className="grid size-8 shrink-0 place-items-center rounded-full bg-muted text-muted-foreground">
          <Users className="size-4" aria-hidden />
        </span>
      ) : (
        <Avatar name={name} initials={initialsOf(name, '?')} src={conversation.client?.avatar_url} />
      )}
      <span className="min-w-0 text-left">
        <span title={name} className="wrap-anywhere line-clamp-2 font-semibold text-sm leading-4.5">
          {name}
        </span>
        {detail && <span className="block truncate text-muted-foreground text-xs">{detail}</span>}
      </span>
    </>
  )
  // Beside a narrow chat with buttons for fingers, those get a line of their own.
  const peopleClass = 'flex min-w-26 flex-1 items-center gap-2.5'

  return (
    <header
      className={cn(
        '@container flex min-h-14 shrink-0 flex-wrap items-center gap-1 border-b py-1.5 pr-2 pl-4',
        inDialog && 'pr-12',
      )}
    >
      {onBack && (
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label={backLabel}
          title={backLabel}
          onClick={onBack}
          className="-ml-2 lg:hidden"
        >
          <ArrowLeft />
        </Button>
      )}
      {canOpenProfile && isPhone ? (
        <button type="button" aria-label="Open Profile" onClick={openProfile} className={cn(peopleClass, 'min-h-11')}>
          {people}
        </button>
      ) : (
        <div className={peopleClass}>{people}</div>
      )}
      <div className="ml-auto flex shrink-0 items-center gap-1">
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label="Search this chat"
          title="Search this chat, voice notes included"
          aria-pressed={props.isSearchOpen}
          onClick={props.onToggleSearch}
          className="aria-pressed:bg-accent"
        >
          <Search />
        </Button>
        {children}
        {canOpenProfile && !isPhone && (
          <Button
            variant="ghost"
            size={isCompact ? 'icon-sm' : 'sm'}
            aria-label="Open Profile"
            title="Open Profile"
            onClick={openProfile}
          >
            <SquareUser />
            {!isCompact && <span className="@max-lg:hidden">Open Profile</span>}
          </Button>
        )}
        {onCollapse && <CollapseButton onClick={onCollapse} />}
        {onClose && <CloseChatButton onClick={onClose} />}
      </div>
    </header>
  )
}

export const CollapseButton = ({ onClick }: { onClick: () => void }) => (
  <Button
    variant="ghost"
    size="icon-sm"
    aria-label="Fold the chat away"
    title="Fold the chat away (reopen it from the strip on the left)"
    onClick={onClick}
  >
    <PanelLeftClose />
  </Button>
)

export const CloseChatButton = ({ onClick }: { onClick: () => void }) => (
  <Button variant="ghost" size="icon-sm" aria-label="Close chat" title="Close chat" onClick={onClick}>
    <X />
  </Button>
)

/** From the Messages page the conversation comes along beside the profile, and the way back leads to it. */
function useOpenProfile({ id, client_id }: ConversationRow, fromInbox = false) {
  const navigate = useNavigate()
  const isWide = useIsWideScreen()
  // Travels in the router state and names the conversation to return to.
  const backTo = { type: 'messages', conversationId: id }
  return () => {
    // Needs both the inbox and a wide screen, since the chat then stays beside the profile. From
    // the inbox on a narrower screen the plain profile opens, still with the way back; from
    // anywhere else it opens without state.
    if (fromInbox && isWide) return navigate(profileChatLink(client_id!), { state: { backTo, splitFrom: 'messages' } })
    return navigate(clientPath(client_id!), { state: fromInbox ? { backTo } : undefined })
  }
}
