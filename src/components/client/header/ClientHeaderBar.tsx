import { format, formatDistanceToNow, parseISO } from 'date-fns'
import { ArrowLeft, MessageSquare, NotebookPen, X } from 'lucide-react'
import { Link } from 'react-router'
import { Avatar } from '@/components/ui/Avatar'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { useBackLink } from '@/hooks/useBackLink'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'
import type { Client } from '@/lib/client/records'
import { CHECK_INS_INBOX_PATH } from '@/lib/forms/replyLinks'
import { ClientStatusPill } from '../ClientStatusPill'
import { HeaderPhase } from './HeaderPhase'
import { HeaderTags } from './HeaderTags'
import { type QuickActionKey, QuickActions } from './QuickActions'

/** Letters of a name's part that fit beside the picture and the buttons of a phone. */
const LONG_PART = 13

interface ClientHeaderBarProps {
  client: Client
  /** The conversation that the coach came from. */
  backToMessages?: { conversationId: string }
  backToCheckins: boolean
  /** The client's chat stands beside the page. */
  chatOpen: boolean
  onCloseProfile?: () => void
  onSendMessage: () => void
  onAddNote: () => void
  onQuickAction: (key: QuickActionKey) => void
}

/** Who the client is, the way back, and what can be done from every tab. Stays in view. */
export function ClientHeaderBar({ client, chatOpen, onCloseProfile, ...props }: ClientHeaderBarProps) {
  const name = client.full_name
  const messageLabel = chatOpen ? 'Close chat' : 'Send Message'
  const person = { clientId: client.id, orgId: client.org_id }
  // On a phone a surname of many letters takes the picture's place, to stay in one piece.
  const isLong = name.split(/[\s-]/).some((part) => part.length > LONG_PART)
  return (
    <header
      ref={publishHeight}
      className="@container sticky -top-2 z-20 flex min-h-14 items-center gap-3 bg-background py-2 phone:gap-2"
    >
      <BackLinks {...props} />
      <Avatar
        name={name}
        initials={initialsOf(name, '?')}
        src={client.avatar_url}
        className={cn('size-9', isLong && 'phone:hidden')}
      />
      {/* What doesn't fit beside the name stands below it. */}
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3 gap-y-0.5 touch:gap-y-2">
        <h1
          title={name}
          className={cn(
            'wrap-anywhere font-semibold text-subtitle leading-5 tracking-tight md:py-1 phone:text-roomy',
            isLong && 'phone:text-sm',
          )}
        >
          {name}
        </h1>
        <ClientStatusPill status={client.status} size="sm" className="max-lg:hidden" />
        <HeaderPhase {...person} />
        {/* A row of its own, so that nothing moves when the tags arrive. */}
        <div className="flex h-6 basis-full items-center gap-3 max-lg:hidden">
          <HeaderTags {...person} />
          {client.updated_at && <UpdatedBadge moment={client.updated_at} />}
        </div>
      </div>
      <div className="flex shrink-0 items-center gap-2">
        <Button
          variant="outline"
          size="icon"
          title={messageLabel}
          aria-label={messageLabel}
          aria-pressed={chatOpen}
          onClick={props.onSendMessage}
          className="aria-pressed:bg-accent"
        >
          <MessageSquare />
        </Button>
        <Button
          variant="outline"
          aria-label="Add note"
          onClick={props.onAddNote}
          className="@max-3xl:w-9 touch:@max-3xl:w-11"
        >
          <NotebookPen />
          <span className="@max-3xl:hidden">Add note</span>
        </Button>
        <QuickActions client={client} onQuickAction={props.onQuickAction} />
        {onCloseProfile && (
          <Button
            variant="ghost"
            size="icon"
            title="Close profile, back to Messages"
            aria-label="Close profile, back to Messages"
            onClick={onCloseProfile}
          >
            <X />
          </Button>
        )}
      </div>
    </header>
  )
}

/** What sticks to the top inside a tab stands below this bar. */
function publishHeight(bar: HTMLElement | null) {
  const page = bar?.parentElement
  if (!bar || !page) return
  const observer = new ResizeObserver(() => page.style.setProperty('--client-bar-h', `${bar.offsetHeight}px`))
  observer.observe(bar)
  return () => {
    observer.disconnect()
    page.style.removeProperty('--client-bar-h')
  }
}

const UpdatedBadge = ({ moment }: { moment: string }) => (
  <Badge
    title={`Profile last updated ${format(parseISO(moment), 'd MMM yyyy, HH:mm')}`}
    className="@max-4xl:hidden touch:@max-5xl:hidden"
  >
    Updated {formatDistanceToNow(parseISO(moment), { addSuffix: true })}
  </Badge>
)

type Origin = Pick<ClientHeaderBarProps, 'backToMessages' | 'backToCheckins'>

/** Back to where the coach came from, and always to the list. */
function BackLinks({ backToMessages, backToCheckins }: Origin) {
  return (
    <nav aria-label="Back" className="flex shrink-0 items-center gap-1.5 text-dense text-muted-foreground phone:-ml-3">
      {backToMessages && <BackLink to="/messages" state={backToMessages} label="Messages" />}
      {!backToMessages && backToCheckins && <BackLink to={CHECK_INS_INBOX_PATH} label="Check-ins" />}
      {(backToMessages || backToCheckins) && <span aria-hidden className="h-4 w-px bg-border" />}
      <BackLink to="/clients" label="Clients" />
    </nav>
  )
}

function BackLink({ label, ...props }: { label: string; to: string; state?: unknown }) {
  return (
    <Link
      {...props}
      onClick={useBackLink(props.to)}
      aria-label={label}
      title={`Back to ${label}`}
      className="flex min-h-9 items-center gap-1 rounded-control px-1 hover:text-foreground touch:min-h-11 phone:min-w-11 phone:justify-center"
    >
      <ArrowLeft className="size-4" aria-hidden />
      <span className="max-sm:hidden">{label}</span>
    </Link>
  )
}
